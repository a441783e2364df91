/*
 * Puts the view of a style below a button and ties the two together: clicks on the view's button
 * reach Click, and from there Press, while the outer button's state goes back to the view in
 * DoStateTransition. Awake builds the view, so Inject must have run before it.
 */
#include "game/ui/widgets/StylizableButton.h"
#include "engine/core/Container.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/ui/motion/ButtonClickScaler.h"

namespace kivo {

KIVO_COMPONENT(StylizableButton)
KIVO_COMPONENT(StylizableButtonView)
KIVO_COMPONENT(StylizableText)

void StylizableButton::Describe(Fields& f) {
    Button::Describe(f);
    f("style", style)("scaleOnClick", scaleOnClick)("playSoundOnClick", playSoundOnClick);
}

void StylizableButton::EnsureProperStyle() {
    // The old view goes first, even an inactive one, so a button whose style has changed can call
    // this again.
    if (const auto old = GetComponentInChildren<StylizableButtonView>(true))
        old->Owner().Destroy();
    // Style::Warning loads "Stylizable/Buttons/Button_Warning".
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
        // The scaler sits on the view but scales the whole button, with all that stands on it.
        scaler->OverrideTarget(&GetTransform());
        scaler->WARN_RecalculateOriginalScale();
    }
    if (playSoundOnClick && view->Button)
        view->Owner().GetOrAddComponent<PlayButtonSoundOnClick>();
    view->GetTransform().SetAsFirstSibling();
}

void StylizableButton::DoStateTransition(SelectionState state, bool instant) {
    Button::DoStateTransition(state, instant);
    // There may be no view yet, or one without a button.
    if (const auto view = GetComponentInChildren<StylizableButtonView>(true); view && view->Button)
        view->Button->SetInteractable(state != SelectionState::Disabled);
}

void StylizableText::Describe(Fields& f) {
    Text::Describe(f);
    f("style", style);
}

}
