#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A canvas group that is on or off and fades between the two.
class OnOffFadableCanvasGroup : public KivoBehaviour {
public:
    static constexpr float FADE_TIME = 0.25f;
    void Describe(Fields& f) override { f("canvasGroup", canvasGroup); }
    void TurnOn();
    void TurnOff();
    void TurnOffInstantly();

private:
    Ref<CanvasGroup> canvasGroup;
    bool turnedOn = false;
};

}
