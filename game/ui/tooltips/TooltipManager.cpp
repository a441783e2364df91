/*
 * Shows small boxes of text and takes them away by a countdown kept in each box. DisplayTooltip
 * adds a box to the list; Update first lets a press remove older ones, then counts down, fades and
 * destroys those that have run out. Removals go through RemoveIf, which also drops entries whose
 * object is already gone.
 */
#include "game/ui/tooltips/TooltipManager.h"
#include "engine/core/Format.h"
#include "game/foundation/device/KivoInput.h"
#include "game/ui/tooltips/TooltipPlacement.h"

namespace kivo {

KIVO_COMPONENT(Tooltip)
KIVO_COMPONENT(TooltipManager)

static std::string Written(Vec2 v) {
    return Format("({0:0}, {1:0})", v.x, v.y);
}

void TooltipManager::DisplayTooltip(Vec2 screenSpacePos, const std::string& text, bool hideAllTooltips) {
    if (hideAllTooltips)
        HideAllTooltips();
    const Ref<Tooltip> tooltip = container->Instantiate<Tooltip>("TooltipCanvas");
    tooltip->text->SetText(text);
    tooltip->timeLeft = tooltipDisplayTime;
    tooltips.push_back(tooltip);
    const Rect bounds = TooltipPlacement::Place(*tooltip->tooltipRoot, screenSpacePos, TooltipScreenMargin);
    const Vec3 corner = tooltip->tooltipRoot->Parent()->TransformPoint(Vec3(bounds.min, 0));
    Log::Info(Format("Bounds {0} - {1}", Written(bounds.min) + " " + Written(bounds.size),
                     Written(ScreenSpace::FromWorld(nullptr, corner))));
}

void TooltipManager::Update() {
    // Has to come before the countdown: a box not yet counted down still has exactly
    // tooltipDisplayTime left, and that is how a new one is known.
    if (!tooltips.empty() && KivoInput::GetMouseButtonDown(0)) // the press that opened one leaves it alone
        RemoveIf([](const Tooltip& tooltip) { return tooltip.timeLeft < tooltipDisplayTime; });
    RemoveIf([this](Tooltip& tooltip) {
        tooltip.timeLeft -= Time::Delta();
        // With a FadeOutTime of 0.4, a box with 0.1 seconds left has an alpha of 0.25.
        if (tooltip.timeLeft <= FadeOutTime)
            tooltip.canvasGroup->alpha = std::max(0.0f, tooltip.timeLeft / FadeOutTime);
        return tooltip.timeLeft <= 0;
    });
}

void TooltipManager::RemoveIf(const std::function<bool(Tooltip&)>& goes) {
    std::erase_if(tooltips, [&](const Ref<Tooltip>& tooltip) {
        if (tooltip && !goes(*tooltip))
            return false;
        if (tooltip)
            tooltip->Owner().Destroy();
        return true;
    });
}

void TooltipManager::HideAllTooltips() {
    RemoveIf([](Tooltip&) { return true; });
}

}
