/*
 * Animates the pass's progress at the table after a game. PostStart remembers the standing before
 * the result, and a change of the stored pass brings the new one. The winner's dialog and that
 * change may come in either order, and TryDisplay runs when both are there. It then schedules a
 * display whose start runs Count, which moves the bar from the old standing to the new.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/match/playing/NetworkGameController.h"
#include "game/features/match/progress/GamePointsDisplay.h"
#include "game/ui/motion/KivoFillableImage.h"

namespace kivo {

// At the table, with the winner's dialog: how the pass's points have grown, and whether its level has risen.
class BattlePassPointsDisplay : public GamePointsDisplay {
public:
    void Describe(Fields& f) override {
        GamePointsDisplay::Describe(f);
        f("seasonalImage", seasonalImage)("fill", fill)("progressText", progressText)("levelText", levelText);
        f("_pacmanFade", levelUpGlow);
    }
    void Inject(Container& c) override {
        GamePointsDisplay::Inject(c);
        c(pass, representation).Optional(game); // none in a lesson
    }

private:
    // The -1 stands for a standing not yet received: it is below any real one, so TryDisplay finds
    // no growth and returns.
    struct Standing {
        int level = -1, points = -1;
    };
    Standing Now() const { return {pass->GetCurrentLevel(), pass->GetCurrentPointsInCurrentLevel()}; }

    void PostStart() override;
    void TryDisplay();
    void Count(Standing from, Standing to);
    Tween CountWithin(int level, int from, int to, float seconds);
    void ShowStanding(int level, float points);

    Ref<Image> seasonalImage;
    Ref<KivoFillableImage> fill;
    Ref<Text> progressText, levelText;
    Ref<CanvasGroup> levelUpGlow;
    BattlePassHelper* pass = nullptr;
    BattlePassRepresentation* representation = nullptr;
    Ref<NetworkGameController> game;

    Standing known, latest;
    bool wasTried = false;
};
KIVO_COMPONENT(BattlePassPointsDisplay)

void BattlePassPointsDisplay::PostStart() {
    if (!pass->CanDisplayEvent() || !game)
        return;
    seasonalImage->SetSprite(pass->GetCurrentSeasonData().Logo.Load());
    known = Now();
    game->OnWinDialogShown.Subscribe(this, &BattlePassPointsDisplay::TryDisplay);
    representation->OnChanged.Subscribe(this, [this](bool onlyLocal, auto) {
        // Changes made only on the device are passed over; the standing is taken from the others.
        if (onlyLocal)
            return;
        latest = Now();
        if (wasTried)
            TryDisplay();
    });
}

void BattlePassPointsDisplay::TryDisplay() {
    // Set even if there is nothing to show yet, so that a later change makes up for it.
    wasTried = true;
    if (known.points >= latest.points && known.level >= latest.level)
        return;
    // Near the last level only owners of the boost see the display. With 10 levels, a known level
    // of 7 still passes (8 < 9), but 8 does not.
    if (known.level + 1 < pass->LevelCount() - 1 || pass->DidPurchaseBoost()) {
        // The points restart in each level, so the lengths of the levels passed are added. From 80
        // points in level 3, which takes 100, to 30 in level 4 makes 30 - 80 + 100 = 50. The loop
        // adds at most 100 levels.
        int earned = latest.points - known.points;
        for (int level = known.level; level < std::min(latest.level, known.level + 100); ++level)
            earned += pass->GetPointsInLevel(level);
        // Both standings are captured by value, because known is overwritten below before the
        // display may start.
        ScheduleDisplay({.OldTotalPoints = known.points,
                         .OffsetPoints = earned,
                         .RunAtStart = {this, [this, from = known, to = latest] { Count(from, to); }}});
    }
    // Moves on even when nothing was scheduled, so the same growth isn't counted again.
    known = latest;
}

void BattlePassPointsDisplay::ShowStanding(int level, float points) {
    const int needed = pass->GetPointsInLevel(level);
    levelText->SetText(std::to_string(level + 1));
    progressText->SetText(std::to_string(static_cast<int>(points)) + "/" + std::to_string(needed));
    // A level that needs no points shows a full bar, which also avoids dividing by zero. 60 of 150
    // fills it to 0.4.
    fill->Set(needed > 0 ? points / static_cast<float>(needed) : 1, 0);
}

Tween BattlePassPointsDisplay::CountWithin(int level, int from, int to, float seconds) {
    const auto show = [=, this](float t) {
        ShowStanding(level, std::lerp(static_cast<float>(from), static_cast<float>(to), t));
    };
    return Tween::Progress(show, seconds, this).Ease(Ease::OutSine);
}

// Within one level the bar makes a single run. Otherwise the old level fills up, the new one
// drains from full to empty as the glow comes in, and then fills to its points as the glow goes.
// Levels in between are skipped: from 3 to 6 the text jumps straight to 6's.
void BattlePassPointsDisplay::Count(Standing from, Standing to) {
    levelUpGlow->alpha = 0;
    ShowStanding(from.level, static_cast<float>(from.points));
    const TweenSequence counting = Tween::Sequence().Interval(0.35f);
    if (to.level == from.level)
        counting.Append(CountWithin(to.level, from.points, to.points, 0.5f));
    else
        counting.Append(CountWithin(from.level, from.points, pass->GetPointsInLevel(from.level), 0.4f))
            .Append(Tween::Fade(levelUpGlow, 1, 0.3f))
            .Join(CountWithin(to.level, pass->GetPointsInLevel(to.level), 0, 0.25f))
            .Interval(0.3f)
            .Append(CountWithin(to.level, 0, to.points, 0.4f))
            .Join(Tween::Fade(levelUpGlow, 0, 0.3f));
    counting.LinkTo(this);
}

}
