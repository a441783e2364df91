#pragma once
#include "engine/draw/Material.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/tutorial/effects/InEveryWindow.h"

namespace kivo {

// A dark sheet over the whole screen with a round hole. The hole closes in onto its first point, glides to the next
// ones, can close entirely, and opens wide when the sheet goes. Places and sizes are in pixels.
class ScreenHole : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("canvasGroup", canvasGroup).Required(); }
    void Awake() override;
    void LateUpdate() override; // overrides call it: it writes the hole into the material
    void Init();                // invisible until it is first shown
    bool IsShown() const { return isShown; }
    void ShowAgain(const Callback<>& show) { inEveryWindow.Show(show); } // now and after the window changed

protected:
    struct Hole {
        Vec2 place{0, 0};
        float size = 0;
        float effect = 1; // 1: open, 0: closed
    };
    static float FromHeight1080(float length); // sizes are given for a screen of that height

    void OpenAt(Vec2 place, float size, float seconds);
    void Cover(float seconds);
    void Leave(float lastSize, float seconds);
    virtual void Write(const Hole& hole) = 0;

    Ref<CanvasGroup> canvasGroup;
    Hole hole;

private:
    void Appear(float seconds);
    void MoveTo(Hole end, float seconds);

    InEveryWindow inEveryWindow;
    bool isShown = false, isInitialized = false;
    int tweens = 0; // its address is the tag of the hole's movements
};

}
