#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Hears a quick stroke to the left or right.
class SwipeDetector : public KivoBehaviour, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    static constexpr float swipeThreshold = 50;       // pixels
    static constexpr float swipeTimeThreshold = 0.4f; // seconds of game time
    Event<> OnRightSwipe, OnLeftSwipe;

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;

private:
    Vec2 startPosition{0, 0};
    double startTime = 0;
    bool isDragging = false;
};

// Can be dragged about within its parent.
class ButtonDrag : public KivoBehaviour, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    void Update() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    std::optional<Vec2> GrabPoint(const PointerEvent& event) const;
    Vec2 beginDragLocalPos{0, 0};
    std::optional<Vec2> currentPosition; // held there while the drag runs
};

// Copies its text when it is pressed for a while, and flashes green.
class CopyTextOnLongPress : public KivoBehaviour, public PointerDownHandler, public PointerUpHandler {
public:
    void Update() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { pressed = false; }
    float TimeBeforeAction = 0.5f; // seconds of real time

private:
    bool pressed = false;
    double pressTime = 0;
};

// Buttons of which one is the chosen one, shown by their pictures.
class ButtonGroup : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { buttonListeners.clear(); }
    void OnButtonClicked(const Ref<Button>& button);
    void ToggleButtonGraphics();
    Event<Ref<Button>> Selected; // at every click, also on the one that is chosen already

private:
    std::vector<Ref<Button>> buttons;
    Ref<Button> defaultActiveButton, activeButton;
    std::shared_ptr<Sprite> activeButtonSprite, deselectedButtonSprite;
    std::vector<Subscription> buttonListeners;
};

class DisableImageWhenToggled : public KivoBehaviour {
public:
    void Awake() override;
    void toggled(bool on);
};

// Lets the pointer through where its image is more transparent than this.
class ImageEventAlphaThresholdSetter : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("AlphaThresHold", AlphaThresHold); }
    void Start() override { GetComponent<Image>()->alphaHitThreshold = AlphaThresHold; }

private:
    float AlphaThresHold = 0.5f;
};

// Progress in steps, each of which switches objects on and off.
class IntSlider : public KivoBehaviour {
public:
    struct SliderStage {
        std::vector<Ref<SceneObject>> objectsToEnable, objectsToDisable;
        void Describe(Fields& f) { f("objectsToEnable", objectsToEnable)("objectsToDisable", objectsToDisable); }
    };
    void Describe(Fields& f) override { f("stage", stage)("sliderStages", sliderStages); }
    int Stage() const { return stage; }
    void SetStage(int value); // steps reached
    void RefreshObjects();

private:
    int stage = 0;
    std::vector<SliderStage> sliderStages;
};

// A box in the plane, for things that notice each other and for cameras that frame it.
class BoxCollider2D : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("offset", offset)("size", size); }
    void OnEnable() override { all.push_back(this); }
    void OnDisable() override { std::erase(all, this); }
    Rect WorldBounds() const;
    static const std::vector<BoxCollider2D*>& All() { return all; } // enabled ones
    Vec2 offset{0, 0}, size{1, 1};

private:
    static inline std::vector<BoxCollider2D*> all;
};

// Tells which other boxes come into its own one and leave it.
class EnterTrigger2D : public KivoBehaviour {
public:
    void LateUpdate() override;
    Event<Ref<SceneObject>, Ref<SceneObject>> OnEnterTrigger2D, OnExitTrigger2D; // the own object, the other one

private:
    std::vector<Ref<SceneObject>> inside;
};

class DisableParentFromTrigger : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("DisableParent", &DisableParentFromTrigger::DisableParent); }
    void DisableParent() { SetActive(false); }
};

}
