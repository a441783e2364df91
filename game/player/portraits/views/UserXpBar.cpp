/*
 * Shows level and experience on a slider with a percentage, and plays the way from the old values
 * to the new. Changes come in through Follow and go to Set, which notes them as the latest; unless
 * the bar is paused they pass on to SetVisible and AnimateValues. The latest and the visible
 * values are therefore two separate sets, which differ while the bar is paused. SetPaused(false)
 * brings them together again.
 */
#include "game/player/portraits/views/UserXpBar.h"
#include "engine/motion/Tween.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserExpRepresentation.h"
#include "game/ui/tooltips/TooltipTriggers.h"

namespace kivo {

KIVO_COMPONENT(UserXpBar)

static float PartOfLevel(int xp, int xpToLevelUp) {
    // 150 of 600 gives 0.25 and 700 of 600 is held at 1. A threshold of 0 or less gives 0, which
    // avoids the division.
    return xpToLevelUp > 0 ? std::clamp(static_cast<float>(xp) / static_cast<float>(xpToLevelUp), 0.0f, 1.0f) : 0;
}

void UserXpBar::Describe(Fields& f) {
    f("expSlider", expSlider).Required()("levelText", levelText).Required();
    f("percentageProgressText", percentageProgressText).Required();
}

void UserXpBar::Inject(Container& c) {
    c(userExpRepresentation);
}

void UserXpBar::Awake() {
    userExpRepresentation->OnExpChange.Subscribe(this, [this] { Follow(false); });
    // The first values appear at once; only later changes are animated.
    Follow(true);
}

void UserXpBar::Follow(bool instant) {
    Set(userExpRepresentation->Level(), userExpRepresentation->Exp(), userExpRepresentation->ExpToLevelUp(), instant);
    // Reads the members that Set has just noted, so even while the bar is paused the tooltip tells
    // the latest values.
    if (const auto tooltip = expSlider->GetComponent<DisplayTooltipUponTouch>())
        tooltip->tooltipText = Translator::T(LocKey::TOOLTIP_XP, Level, Xp, XpToLevelUp);
}

void UserXpBar::Set(int level, int xp, int xpToLevelUp, bool instant) {
    Level = level;
    Xp = xp;
    XpToLevelUp = xpToLevelUp;
    if (!isPaused)
        SetVisible(level, xp, xpToLevelUp, instant);
}

void UserXpBar::SetVisible(int level, int xp, int xpToLevelUp, bool instant) {
    VisibleXp = xp;
    // The new values have to be in place before AnimateValues, which reads them from the members;
    // std::exchange saves the old ones that it needs as arguments.
    const int levelBefore = std::exchange(VisibleLevel, level);
    AnimateValues(levelBefore, std::exchange(VisibleXpToLevelUp, xpToLevelUp), instant);
}

void UserXpBar::SetPaused(bool paused) {
    isPaused = paused;
    // Plays one step from what was visible to the latest values, however many changes came in
    // during the pause.
    if (!paused)
        SetVisible(Level, Xp, XpToLevelUp, false);
}

std::string UserXpBar::GetXpProgressText(int xp, int xpToLevelUp) {
    // The cast cuts off the fraction, so 599 of 600 reads 99% and 100% appears only when the level
    // is full.
    return Format("{0}%", static_cast<int>(PartOfLevel(xp, xpToLevelUp) * 100));
}

void UserXpBar::AnimateValues(int levelBefore, int xpToLevelUpBefore, bool instant) {
    // Stops a run still under way, in the instant case too, or it would go on moving the slider
    // over the new values.
    Tween::Kill(this);
    const float end = PartOfLevel(VisibleXp, VisibleXpToLevelUp);
    const auto showLevel = [this] { levelText->SetText(std::to_string(VisibleLevel)); };
    if (instant) {
        showLevel();
        expSlider->SetValue(end);
        percentageProgressText->SetText(GetXpProgressText(VisibleXp, VisibleXpToLevelUp));
        return;
    }

    const auto fill = [this](float to, int whole) {
        // Captures whole by value because the tween calls this after AnimateValues has returned.
        const auto show = [this, whole](float value) {
            expSlider->SetValue(value);
            // Turns the slider's position back into points, so the text runs along with the bar:
            // at 0.25 of 600 it gets 150 and writes 25%.
            const int xp = static_cast<int>(std::nearbyint(value * static_cast<float>(whole)));
            percentageProgressText->SetText(GetXpProgressText(xp, whole));
        };
        return Tween::To([this] { return expSlider->Value(); }, show, to, 0.5f, expSlider);
    };
    const TweenSequence steps = Tween::Sequence().LinkTo(this);
    // A rise in level first fills the bar against the old threshold, waits, empties it and only
    // then shows the new level. From 300 of 600 on level 4 to 200 of 800 on level 5 it runs from
    // 0.5 to 1, drops to 0 and climbs to 0.25. Several levels at once still take a single pass.
    if (levelBefore < VisibleLevel)
        steps.Append(fill(1, xpToLevelUpBefore).Ease(Ease::InOutSine)).Interval(0.125f).Call(this, [this, showLevel] {
            expSlider->SetValue(0);
            showLevel();
        });
    else
        showLevel();
    steps.Append(fill(end, VisibleXpToLevelUp).Ease(Ease::OutSine));
}

}
