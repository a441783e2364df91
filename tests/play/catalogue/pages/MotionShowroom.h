#pragma once
#include "engine/motion/SimpleAnimationController.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

// Moves what stands on the page "--scene Motion", until somebody uses its buttons.
class MotionShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Show() { UseByHand(true); }
    void Hide() { UseByHand(false); }
    void Play();

private:
    Routine Parade();
    void UseByHand(bool shown);
    void SetAll(bool shown);
    std::vector<Ref<KivoFillableImage>> bars;
    Ref<SimpleAnimationController> play;
};

}
