/*
 * Declares a box that offers a list of options as buttons, and a manager that holds a list of such
 * boxes. Each of the two keeps the container that Inject hands it, so Inject has to come before
 * anything that needs that container.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/tooltips/OptionButtonItem.h"

namespace kivo {

// A box with a question and a button for each option. It stays until one is chosen or it is closed.
class TooltipWithOptions : public Component {
public:
    using Options = std::vector<OptionButtonItem::OptionData>;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    // Inside this class the accessor's name hides the type of the same name, hence the kivo:: in
    // front of it here and at the field.
    const Ref<kivo::Canvas>& Canvas() const { return canvas; }
    const Ref<RectTransform>& TooltipRoot() const { return rootRT; }

    void SpawnButtonsAndFadeIn(const Options& buttonDataList, const std::string& localizedPromptText,
                               const Callback<>& onAnyOptionSelected);
    void FadeOut(Callback<> onDone);

private:
    // A plain pointer, null until Inject has run.
    Container* instantiator = nullptr;
    Ref<kivo::Canvas> canvas;
    Ref<CanvasGroup> canvasGroup;
    Ref<RectTransform> rootRT;
    Ref<OptionButtonItem> optionButtonTemplate;
    Ref<Text> promptText;
    Ref<Button> closeButton, clickToHideButton;
    bool fadingOut = false;
};

// One in every scene.
class TooltipWithOptionsManager : public KivoBehaviour {
public:
    void Inject(Container& c) override { container = &c; }
    void DisplayTooltip(Vec2 screenSpacePos, const TooltipWithOptions::Options& data,
                        const std::string& localizedPromptText, bool hideAllTooltips);
    void HideAllTooltips();                                  // they fade out
    void Hide(const Ref<TooltipWithOptions>& tooltipToHide); // at once

    float TooltipScreenMargin = 20;

private:
    Container* container = nullptr;
    // More than one can be held at a time.
    std::vector<Ref<TooltipWithOptions>> tooltips;
};

}
