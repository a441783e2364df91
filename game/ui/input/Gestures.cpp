#include "game/ui/input/Gestures.h"
#include "engine/core/Input.h"
#include "engine/core/Time.h"
#include "engine/motion/Tween.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(SwipeDetector)
KIVO_COMPONENT(ButtonDrag)
KIVO_COMPONENT(CopyTextOnLongPress)
KIVO_COMPONENT(ButtonGroup)
KIVO_COMPONENT(DisableImageWhenToggled)
KIVO_COMPONENT(ImageEventAlphaThresholdSetter)
KIVO_COMPONENT(IntSlider)
KIVO_COMPONENT(BoxCollider2D)
KIVO_COMPONENT(EnterTrigger2D)
KIVO_COMPONENT(DisableParentFromTrigger)

// --- swipes

void SwipeDetector::OnBeginDrag(PointerEvent& event) {
    isDragging = true;
    startPosition = event.position;
    startTime = Time::Now();
}

void SwipeDetector::OnEndDrag(PointerEvent& event) {
    if (!std::exchange(isDragging, false))
        return;
    const float distance = event.position.x - startPosition.x;
    constexpr double rounding = 1e-6;
    if (std::abs(distance) < swipeThreshold || Time::Now() - startTime > swipeTimeThreshold + rounding)
        return;
    Log::Info(distance > 0 ? "Right swipe detected!" : "Left swipe detected!");
    (distance > 0 ? OnRightSwipe : OnLeftSwipe).RaiseGuarded("swipe");
}

// --- drags

std::optional<Vec2> ButtonDrag::GrabPoint(const PointerEvent& event) const {
    return ScreenSpace::ToLocal(dynamic_cast<RectTransform&>(*GetTransform().Parent()), event.position,
                                event.PressCamera());
}

void ButtonDrag::OnBeginDrag(PointerEvent& event) {
    if (const auto point = GrabPoint(event)) {
        beginDragLocalPos = *point - Vec2(GetTransform().LocalPosition());
        currentPosition = *point - beginDragLocalPos;
    }
}

void ButtonDrag::OnDrag(PointerEvent& event) {
    if (const auto point = GrabPoint(event))
        currentPosition = *point - beginDragLocalPos;
}

void ButtonDrag::OnEndDrag(PointerEvent& event) {
    OnDrag(event);
    Update();
    currentPosition.reset();
}

void ButtonDrag::Update() {
    if (currentPosition)
        GetTransform().SetLocalPosition({*currentPosition, 0});
}

// --- long presses

void CopyTextOnLongPress::OnPointerDown(PointerEvent&) {
    pressed = true;
    pressTime = Time::RealSinceStart();
}

void CopyTextOnLongPress::Update() {
    if (!pressed || Time::RealSinceStart() - pressTime <= TimeBeforeAction)
        return;
    pressed = false;
    const Ref<Text> text = GetComponent<Text>();
    Device::Vibrate(400, 128);
    Tween::Complete(text); // its own colour comes back, not a half-faded green
    const Color color = text->GetColor();
    text->SetColor({0, 1, 0, 1});
    Tween::Color(text, color, 0.5f).Ease(Ease::InSine);
    Input::SetClipboard(text->GetText());
}

// --- groups

void ButtonGroup::Describe(Fields& f) {
    f("buttons", buttons)("defaultActiveButton", defaultActiveButton);
    f("activeButtonSprite", activeButtonSprite)("deselectedButtonSprite", deselectedButtonSprite);
}

void ButtonGroup::Awake() {
    activeButton = defaultActiveButton;
    ToggleButtonGraphics();
}

void ButtonGroup::OnEnable() {
    for (const Ref<Button>& button : buttons)
        buttonListeners.push_back(button->click.Listeners().Watch(
            Callback<>(this, [this, member = button.Get()] { OnButtonClicked(member); })));
}

void ButtonGroup::OnButtonClicked(const Ref<Button>& button) {
    activeButton = button;
    ToggleButtonGraphics();
    Selected.RaiseGuarded("selection", button);
}

void ButtonGroup::ToggleButtonGraphics() {
    for (const Ref<Button>& button : buttons)
        if (button)
            button->GetComponent<Image>()->SetSprite(button == activeButton ? activeButtonSprite
                                                                            : deselectedButtonSprite);
}

void DisableImageWhenToggled::Awake() {
    GetComponent<Toggle>()->OnChanged(this, &DisableImageWhenToggled::toggled);
}

void DisableImageWhenToggled::toggled(bool on) {
    GetComponent<Image>()->SetEnabled(!on);
}

// --- steps

void IntSlider::SetStage(int value) {
    stage = std::clamp(value, 0, static_cast<int>(sliderStages.size()));
    RefreshObjects();
}

void IntSlider::RefreshObjects() {
    const auto set = [](const std::vector<Ref<SceneObject>>& objects, bool active) {
        for (const Ref<SceneObject>& object : objects)
            if (object)
                object->SetActive(active);
    };
    for (std::size_t i = 0; i < sliderStages.size(); ++i) {
        const bool reached = static_cast<int>(i) < stage;
        set(sliderStages[i].objectsToEnable, reached);
        set(sliderStages[i].objectsToDisable, !reached);
    }
}

// --- contacts

Rect BoxCollider2D::WorldBounds() const {
    Vec2 low(1e30f), high(-1e30f);
    for (const Vec2 corner : {Vec2(-0.5f), Vec2(-0.5f, 0.5f), Vec2(0.5f), Vec2(0.5f, -0.5f)}) {
        const Vec2 point(GetTransform().TransformPoint(Vec3(offset + corner * size, 0)));
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low, high - low};
}

void EnterTrigger2D::LateUpdate() {
    if (OnEnterTrigger2D.IsEmpty() && OnExitTrigger2D.IsEmpty())
        return;
    const Rect own = GetComponent<BoxCollider2D>()->WorldBounds();
    std::vector<Ref<SceneObject>> now;
    for (const BoxCollider2D* other : BoxCollider2D::All()) {
        const Rect box = other->WorldBounds();
        if (&other->Owner() != &Owner() && glm::all(glm::lessThan(box.min, own.Max())) &&
            glm::all(glm::lessThan(own.min, box.Max())))
            now.emplace_back(&other->Owner());
    }
    const std::vector<Ref<SceneObject>> before = std::exchange(inside, now);
    const auto tell = [&](const auto& event, const auto& those, const auto& without) {
        for (const Ref<SceneObject>& object : those)
            if (object && std::find(without.begin(), without.end(), object) == without.end())
                event.RaiseGuarded("contact", &Owner(), object);
    };
    tell(OnEnterTrigger2D, now, before);
    tell(OnExitTrigger2D, before, now);
}

}
