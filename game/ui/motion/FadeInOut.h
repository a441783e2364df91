#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Fades the canvas group on its object, and switches the object on and off with it. Hiding what is hidden calls back
// at once; showing what is shown does nothing.
class FadeInOut : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override { Initialise(); }
    void FadeIn(float duration, Callback<> onDone = {}, bool force = false);
    void FadeOut(float duration, Callback<> onDone = {}, bool force = false);

private:
    bool Initialise();
    bool disableByDefault = true, allowDisablingSceneObject = true, isFadingIn = false;
    float staysUnseen = 0; // seconds more in which it takes presses: the second half of a slow double click
    Ref<CanvasGroup> fade;
};

}
