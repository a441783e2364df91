#include "game/ui/widgets/StylizableButton.h"
#include "engine/core/Container.h"
#include "engine/core/Time.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/ui/motion/ButtonClickScaler.h"

namespace kivo {

KIVO_COMPONENT(StylizableButton)
KIVO_COMPONENT(StylizableButtonView)
KIVO_COMPONENT(StylizableText)
KIVO_COMPONENT(ButtonWithAllChildrenImagesAsTargets)
KIVO_COMPONENT(UIComponentIgnoreClick)
KIVO_COMPONENT(AnimationEventListener)
KIVO_COMPONENT(XPEarnedAnimation)
KIVO_COMPONENT(BehaviourOnPlatform)
KIVO_COMPONENT(CanvasForceUpdater)

// --- styles

void StylizableButton::Describe(Fields& f) {
    Button::Describe(f);
    f("style", style)("scaleOnClick", scaleOnClick)("playSoundOnClick", playSoundOnClick);
}

void StylizableButton::EnsureProperStyle() {
    if (const auto old = GetComponentInChildren<StylizableButtonView>(true))
        old->Owner().Destroy();
    const auto view = instantiator->Instantiate<StylizableButtonView>("Stylizable/Buttons/Button_" + EnumName(style),
                                                                      &GetTransform());
    if (!view)
        return;
    view->GetRect().FillParent();
    view->AssociatedStyle = style;
    if (view->Button)
        view->Button->OnClick(this, &StylizableButton::Click);
    if (scaleOnClick) {
        const auto scaler = view->Owner().GetOrAddComponent<ButtonClickScaler>();
        scaler->OverrideTarget(&GetTransform());
        scaler->WARN_RecalculateOriginalScale();
    }
    if (playSoundOnClick && view->Button)
        view->Owner().GetOrAddComponent<PlayButtonSoundOnClick>();
    view->GetTransform().SetAsFirstSibling();
}

void StylizableButton::DoStateTransition(SelectionState state, bool instant) {
    Button::DoStateTransition(state, instant);
    if (const auto view = GetComponentInChildren<StylizableButtonView>(true); view && view->Button)
        view->Button->SetInteractable(state != SelectionState::Disabled);
}

void StylizableText::Describe(Fields& f) {
    Text::Describe(f);
    f("style", style);
}

// --- colours

void ButtonWithAllChildrenImagesAsTargets::DoStateTransition(SelectionState state, bool) {
    if (targetImgs.empty())
        targetImgs = GetComponentsInChildren<Image>();
    StopRoutines();
    const Color color = state == SelectionState::Highlighted ? highlightedColor
        : state == SelectionState::Pressed                   ? pressedColor
                                                             : normalColor;
    if (IsActiveAndEnabled())
        StartRoutine(TweenColorFromCurrent(color, fadeDuration));
}

Routine ButtonWithAllChildrenImagesAsTargets::TweenColorFromCurrent(Color color, float duration) {
    for (float elapsed = 0; elapsed <= duration; elapsed += Time::Delta()) {
        for (const Ref<Image>& image : targetImgs)
            if (image)
                image->SetColor(Lerp(image->GetColor(), color, std::min(elapsed, 1.0f)));
        co_await NextFrame();
    }
    for (const Ref<Image>& image : targetImgs)
        if (image)
            image->SetColor(color);
}

// --- devices

void BehaviourOnPlatform::Describe(Fields& f) {
    f("platform", platform)("behaviour", behaviour)("when", when);
}
void BehaviourOnPlatform::Awake() {
    if (when == When::OnAwake)
        Apply();
}
void BehaviourOnPlatform::Start() {
    if (when == When::OnStart)
        Apply();
}

void BehaviourOnPlatform::Apply() {
    const kivo::Platform here = Device::Current().platform;
    const bool matches = platform == Platform::All ||
        (platform == Platform::Android && here == kivo::Platform::Android) ||
        (platform == Platform::IOS && here == kivo::Platform::iOS);
    SetActive(matches == (behaviour == Behaviour::Enable));
}

void CanvasForceUpdater::Describe(Fields& f) {
    f("mode", mode);
}

void CanvasForceUpdater::Start() {
    if (mode == Mode::OnStart)
        Canvas::UpdateAll();
    else
        RunNextFrame([] { Canvas::UpdateAll(); });
}

}
