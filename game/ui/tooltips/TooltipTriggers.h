#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Events.h"
#include "game/ui/tooltips/TooltipManager.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"

namespace kivo {

// Explains what it stands on while it is pressed. The text is a key, or written out.
class DisplayTooltipUponTouch : public KivoBehaviour, public PointerDownHandler {
public:
    void Describe(Fields& f) override { f("tooltipText", tooltipText); }
    void Inject(Container& c) override { c(tooltipManager); }
    void OnPointerDown(PointerEvent& event) override;
    std::string tooltipText = "Tooltip";

private:
    Ref<TooltipManager> tooltipManager;
};

// What can be done with a thing; whoever fills the thing provides it.
class ITooltipOptionProvider {
public:
    virtual ~ITooltipOptionProvider() = default;
    virtual TooltipWithOptions::Options GetOptions() = 0;
};

// A click offers the provider's options. A single one that allows it is done at once.
class DisplayTooltipWithOptionsOnTouch : public KivoBehaviour, public PointerClickHandler {
public:
    void Inject(Container& c) override { c(tooltipManager); }
    void Set(Ref<ITooltipOptionProvider> optionProvider, std::string localizedPrompt);
    void OnPointerClick(PointerEvent& event) override;

private:
    Ref<TooltipWithOptionsManager> tooltipManager;
    Ref<ITooltipOptionProvider> provider;
    std::string prompt;
};

}
