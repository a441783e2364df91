#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A small box with a text, for a short while.
class Tooltip : public Component {
public:
    void Describe(Fields& f) override {
        f("canvas", canvas)("text", text)("tooltipRoot", tooltipRoot)("canvasGroup", canvasGroup);
    }
    Ref<Canvas> canvas;
    Ref<Text> text;
    Ref<RectTransform> tooltipRoot;
    Ref<CanvasGroup> canvasGroup;
    float timeLeft = 3;
};

// Shows texts at a touched point. They go after three seconds, or with the next press anywhere. One in every scene.
class TooltipManager : public KivoBehaviour {
public:
    static constexpr float tooltipDisplayTime = 3;

    void Inject(Container& c) override { container = &c; }
    void Update() override;
    void DisplayTooltip(Vec2 screenSpacePos, const std::string& text, bool hideAllTooltips);
    void HideAllTooltips();

    float TooltipScreenMargin = 20;
    float FadeOutTime = 0.4f;

private:
    void RemoveIf(const std::function<bool(Tooltip&)>& goes);

    Container* container = nullptr;
    std::vector<Ref<Tooltip>> tooltips;
};

}
