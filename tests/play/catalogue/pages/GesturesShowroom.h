#pragma once
#include "game/ui/dialogs/DialogPages.h"
#include "game/ui/input/Gestures.h"
#include "game/ui/motion/Appearances.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/tooltips/TooltipTriggers.h"
#include "game/ui/widgets/IntSlider.h"

namespace kivo {

// For whoever makes screens: tabs, pages, things to pull, hold and choose, and things that never stand still.
//   kivo --scene Gestures --language de
class GesturesShowroom : public KivoBehaviour, public ITooltipOptionProvider {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Again(); // the rows pop in anew, after a moment of waiting
    void Reach(float step);
    TooltipWithOptions::Options GetOptions() override;

private:
    Ref<SwipeDetector> swipes;
    Ref<DialogPageSwitcherUIButtons> pages;
    Ref<DisplayTooltipWithOptionsOnTouch> options;
    std::vector<Ref<SceneObject>> rows;
    Ref<ImageFadeOutFadeIn> waiting;
    Ref<IntSlider> steps;
    Ref<FadeInOut> reached; // says for a moment how many
    DelayedCall hiding;
};

}
