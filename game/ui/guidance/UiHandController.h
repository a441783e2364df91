#pragma once
#include "engine/ui/Canvas.h"
#include "game/ui/guidance/PointingHand.h"

namespace kivo {

// A hand that belongs to one screen and is drawn on its canvas.
class UiHandController : public PointingHand {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    void PlayClick(Vec3 screenPointSource, Vec3 screenPointTarget, float delay);
    void PlayDragDrop(const std::vector<ScreenDrag>& screenPoints);
    void Stop();
    void triggerClickRing() { PlayRings(); }

protected:
    void PlayRings() override { PlayRing(ringImage, 1, 0.3f, 0.3f, 0); }

private:
    void Enable(bool on);
    Ref<Canvas> canvasEnable; // on only while the hand plays; may be none
    Ref<Image> ringImage;
};

}
