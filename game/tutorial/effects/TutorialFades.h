#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Fades a canvas group in and out and switches its object off in between.
class FadedLayer : public KivoBehaviour {
public:
    void Awake() override;
    void Init(); // invisible until it is first shown
    void Show();
    void Hide();

protected:
    Ref<CanvasGroup> group;
    float seconds = 0.3f;

private:
    bool isShown = false;
    float authoredAlpha = -1; // as its template says; unknown at first
};

// A dark layer without a hole.
class TutorialBackgroundFade : public FadedLayer {
public:
    void Describe(Fields& f) override { f("canvasGroup", group).Required(); }
};

// The sign that time runs faster.
class TutorialFastForwardUI : public FadedLayer {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialFastForwardUI";
    void Describe(Fields& f) override { f("fadeCanvasGroup", group).Required()("fadeDuration", seconds); }
};

// A white flash; what it hides is changed while the screen is white.
class TutorialScreenFlasher : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialScreenFlasher";
    void Describe(Fields& f) override { f("flashImage", flashImage).Required(); }
    void Awake() override { flashImage->SetEnabled(false); }
    void FlashScreen(Callback<> doneFlash);

private:
    Ref<Image> flashImage;
};

}
