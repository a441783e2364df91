#pragma once
#include "engine/ui/Canvas.h"
#include "game/ui/guidance/PointingHand.h"

namespace kivo {

// The one pointing hand of the program. Whoever asks last has it, and a stop from anywhere stops it for everybody.
//
//   hand->PlayClick(RectTransformUtils::GetRectCenterScreenPosition(button->GetRect()), 0.25f, nullptr);
//
// Points are pixels of the screen. The camera is the one through which the hand shall be drawn; without one it lies
// over everything.
class TutorialHandController : public PointingHand {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialHand";

    void Describe(Fields& f) override;
    void Awake() override;

    void PlayClick(Vec2 screenPointTarget, float delay, Camera* camera);
    void PlayDragDrop(const std::vector<ScreenDrag>& screenPoints, Camera* camera); // in turn; none: stops
    void PlayDragDrop(const std::vector<ScreenDrag>& screenPoints, const std::vector<ScreenDrag>& /*worldPoints*/,
                      Camera* camera) {
        PlayDragDrop(screenPoints, camera);
    }
    void Stop();
    void StopInstant();
    bool IsPlaying() const { return seq.IsActive(); }
    static void SetCanvasCamera(Camera* camera, Canvas& canvas);
    void triggerClickRing() { PlayRings(); }

protected:
    void PlayRings() override;
    void Join(const TweenSequence& sequence, float at, bool appears) override;
    void OnMoved() override;

private:
    void Appear(Camera* camera);
    void Turn(bool around);

    Ref<Image> ringImage1, ringImage2, darkGlowImage;
    Ref<CanvasGroup> canvasGroup;
    bool glowFollows = false;
};

// Lets the hand tap the element on which it stands, some time after that is shown, until its button was pressed once.
class TutorialHandClickAnimator : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("offset", offset)("initialDelay", initialDelay); }
    void Inject(Container& c) override;
    void OnEnable() override;
    void OnDisable() override;
    Ref<Camera> FindCamera() const;
    void HideHand();

private:
    Ref<TutorialHandController> tutorialHand;
    Vec2 offset{0, 0}; // pixels
    float initialDelay = 1.5f;
    bool _hideHandRequested = false, listening = false;
};

}
