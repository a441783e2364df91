/*
 * Opens tooltips at the point of a pointer event: a plain text on a press, or a provider's options
 * on a click. An empty text, a missing provider or an empty list opens nothing.
 */
#include "game/ui/tooltips/TooltipTriggers.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(DisplayTooltipUponTouch)
KIVO_COMPONENT(DisplayTooltipWithOptionsOnTouch)

void DisplayTooltipUponTouch::OnPointerDown(PointerEvent& event) {
    if (const std::string text = Translator::TranslateIfKey(tooltipText); !text.empty())
        tooltipManager->DisplayTooltip(event.position, text, true);
}

void DisplayTooltipWithOptionsOnTouch::Set(Ref<ITooltipOptionProvider> optionProvider, std::string localizedPrompt) {
    provider = std::move(optionProvider);
    prompt = std::move(localizedPrompt);
}

void DisplayTooltipWithOptionsOnTouch::OnPointerClick(PointerEvent& event) {
    // Asked anew at each click, so the list follows what the provider offers at that moment.
    const TooltipWithOptions::Options options = provider ? provider->GetOptions() : TooltipWithOptions::Options();
    if (options.size() == 1 && options[0].AllowDirectUseIfThisIsOnlyOption)
        return options[0].OnClick();
    if (!options.empty())
        tooltipManager->DisplayTooltip(event.position, options, prompt, true);
}

}
