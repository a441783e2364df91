/*
 * Shows a box of option buttons and fades it out once an option, one of the two closing buttons or
 * Escape is used. The manager makes the box, lets it fill itself with HideAllTooltips as the
 * callback of its buttons, lists it and then places it. HideAllTooltips takes boxes off the list
 * at once, but each is destroyed only when its fade has ended.
 */
#include "game/ui/tooltips/TooltipWithOptionsManager.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/motion/Tween.h"
#include "game/ui/tooltips/TooltipPlacement.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(TooltipWithOptions)
KIVO_COMPONENT(TooltipWithOptionsManager)

static constexpr float fadeTime = 0.2f;

void TooltipWithOptions::Describe(Fields& f) {
    f("canvas", canvas)("canvasGroup", canvasGroup)("rootRT", rootRT)("optionButtonTemplate", optionButtonTemplate);
    f("promptText", promptText)("closeButton", closeButton)("clickToHideButton", clickToHideButton);
}

void TooltipWithOptions::SpawnButtonsAndFadeIn(const Options& buttonDataList, const std::string& localizedPromptText,
                                               const Callback<>& onAnyOptionSelected) {
    canvasGroup->alpha = 0;
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 1, fadeTime).Ease(Ease::OutSine);
    closeButton->click.Listeners().Add(onAnyOptionSelected);
    clickToHideButton->click.Listeners().Add(onAnyOptionSelected);

    SceneObject& original = optionButtonTemplate->Owner();
    // The template stays switched off as the pattern, so each copy has to be switched on.
    original.SetActive(false);
    for (const OptionButtonItem::OptionData& option : buttonDataList) {
        const Ref<SceneObject> copy = instantiator->Instantiate(&original, original.GetTransform().Parent());
        copy->SetActive(true);
        copy->GetComponent<OptionButtonItem>()->Set(option, onAnyOptionSelected);
    }
    promptText->SetActive(!localizedPromptText.empty());
    promptText->SetText(localizedPromptText);
}

void TooltipWithOptions::FadeOut(Callback<> onDone) {
    // A second call does nothing and drops its onDone, so the first fade runs to its end.
    if (std::exchange(fadingOut, true))
        return;
    canvasGroup->SetInteractable(false); // one choice is enough
    // A fade-in may still be running and would pull at the same alpha.
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 0, fadeTime).Ease(Ease::OutSine).OnComplete(std::move(onDone));
}

void TooltipWithOptionsManager::DisplayTooltip(Vec2 screenSpacePos, const TooltipWithOptions::Options& data,
                                               const std::string& localizedPromptText, bool hideAllTooltips) {
    if (hideAllTooltips)
        HideAllTooltips();
    const Ref<TooltipWithOptions> tooltip = container->Instantiate<TooltipWithOptions>("TooltipWithOptionsCanvas");
    tooltip->SpawnButtonsAndFadeIn(data, localizedPromptText,
                                   Callback<>(this, &TooltipWithOptionsManager::HideAllTooltips));
    tooltips.push_back(tooltip);
    World::Current().Hook(Phase::Input, Callback<>(tooltip.Get(), [this] {
                              // The list is tested first, so while boxes are merely fading out
                              // Escape is not taken from others.
                              if (!tooltips.empty() && Input::TakeKey(Key::Escape)) // the dialog below stays
                                  HideAllTooltips();
                          }));
    // Comes last, as the box is measured with the prompt and buttons it was given above.
    TooltipPlacement::Place(*tooltip->TooltipRoot(), screenSpacePos, TooltipScreenMargin);
}

void TooltipWithOptionsManager::HideAllTooltips() {
    // The list is emptied before the loop, so a call that comes in meanwhile finds nothing to
    // hide. The callback tests the box again, as it may be gone before the fade ends.
    for (const Ref<TooltipWithOptions>& tooltip : std::exchange(tooltips, {}))
        if (tooltip)
            tooltip->FadeOut(Callback<>([tooltip] {
                if (tooltip)
                    tooltip->Owner().Destroy();
            }));
}

void TooltipWithOptionsManager::Hide(const Ref<TooltipWithOptions>& tooltipToHide) {
    const auto found = std::find(tooltips.begin(), tooltips.end(), tooltipToHide);
    // A box that is already fading out is no longer listed and is left to finish; a listed one
    // goes at once, without a fade.
    if (!tooltipToHide || found == tooltips.end())
        return;
    tooltips.erase(found);
    tooltipToHide->Owner().Destroy();
}

}
