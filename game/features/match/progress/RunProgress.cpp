// The run that a game of the tournament or the arena belongs to: beside the table, and at the game's end.
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/match/progress/RunMarks.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/table/game/GameController.h"

namespace kivo {

namespace {

// Settings are looked up with TryGet, so a scene without them counts as not playing. The network
// data is read after the multiplayer check alone, because Get expects it to be there. A match that
// is not known gives false as well.
bool IsPlaying(Container& scene, MatchType type) {
    const auto* settings = scene.TryGet<GameLaunchSettings>();
    if (!settings || !settings->IsMultiplayer())
        return false;
    const auto& match = scene.Get<NetworkGameDataProvider>()->Data.MatchData;
    return match && match->MatchType == type;
}

// Compares with Player1, the side that the dialogs below treat as the player. It reads the
// settings without a check, so IsPlaying must have said yes first.
bool HasPlayerWon(Container& scene) {
    return scene.Get<GameController>()->WinnerControllerId == scene.Get<GameLaunchSettings>()->Player1.ControllerId;
}

}

// The points so far; the one that this game can earn comes and goes.
class RunPointsPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("points", points).Required()("cupImage", cupImage).Required()("cups", cups).Required();
    }
    void Inject(Container& c) override { scene = &c; }

protected:
    void Show(int earned, int cup) {
        // A rank or group beyond the list gets the nearest cup instead of reading outside it; the
        // list itself must not be empty.
        cupImage->SetSprite(cups[std::clamp(cup, 0, static_cast<int>(cups.size()) - 1)]);
        for (int i = 0; i < std::ssize(points); ++i) {
            // With 2 points earned, images 0 and 1 stand still, image 2 pulses as the one to be
            // won, and the rest are hidden. When the points reach the number of images, all are
            // shown and none pulses.
            points[i]->SetActive(i <= earned);
            if (i == earned)
                Tween::Fade(points[i], 1, 5).From(0.2f).Ease(Ease::InOutSine).Loops(-1, LoopType::Yoyo);
        }
    }
    Container* scene = nullptr;

private:
    std::vector<Ref<Image>> points;
    Ref<Image> cupImage;
    std::vector<std::shared_ptr<Sprite>> cups; // by rank or group
};

// Shows the points of the player's current rank and hides itself in other kinds of games or when
// no rank data has come.
class TournamentPointsPanel : public RunPointsPanel {
    void Start() override {
        if (!IsPlaying(*scene, MatchType::RANKED_TOURNAMENT))
            return SetActive(false);
        const auto& self = scene->Get<TournamentDataProvider>()->Data.SelfRankData;
        // Ranks count from 1 and the cups from 0, hence the step down: rank 1 takes cup 0.
        self ? Show(self->ActiveRankPoints, self->ActiveRankNo - 1) : SetActive(false);
    }
};
KIVO_COMPONENT(TournamentPointsPanel)

class ArenaPointsPanel : public RunPointsPanel {
    // The arena's counterpart: the wins in a row are the points, and the group's id serves as the
    // cup's index without a shift. Both the player's data and the room's are needed, or the panel
    // hides.
    void Start() override {
        if (!IsPlaying(*scene, MatchType::ARENA))
            return SetActive(false);
        const ArenaData& arena = scene->Get<ArenaDataProvider>()->Data;
        arena.SelfArenaData&& arena.RoomInfoArena
            ? Show(arena.SelfArenaData->ConsecutiveWins, arena.RoomInfoArena->GroupId)
            : SetActive(false);
    }
};
KIVO_COMPONENT(ArenaPointsPanel)

// These two stand in the dialog at the end; each leaves it after a game of another kind.
class TournamentPointsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("headerText", headerText)
            .Required()("descriptionText", descriptionText)
            .Required()("points", points)
            .Required();
    }
    void Inject(Container& c) override { scene = &c; }

    void Start() override {
        const TournamentData& tournament = scene->Get<TournamentDataProvider>()->Data;
        // The kind of game is checked first, then the data that the texts need; if one is missing,
        // the dialog's part disappears instead of showing half a result.
        if (!IsPlaying(*scene, MatchType::RANKED_TOURNAMENT) || !tournament.SelfRankData ||
            !tournament.EnteredTournamentInfo)
            return SetActive(false);
        const auto rank =
            scene->Get<RoomInfosRepresentation>()->FindTournamentRankInfo(tournament.SelfRankData->ActiveRankNo);
        // The rank may be unknown to the room list, and then there is no number of points to draw.
        if (!rank)
            return SetActive(false);

        const bool didWon = HasPlayerWon(*scene);
        // Taken as the points before this game, which is also how the row of boxes reads them.
        const int before = tournament.SelfRankData->ActiveRankPoints;
        // This win counts as one more point: with 5 required and 4 before, 4 >= 5 - 1 makes the
        // rank complete, while 3 before is just another point.
        const bool isComplete = didWon && before >= rank->RequiredPoints - 1;
        headerText->SetText(
            Translator::T(LocKey::TOURNAMENT_POINT_TITLE, +tournament.EnteredTournamentInfo->WeekId, +rank->RankNo));
        // The order matters, since a complete rank is also a win and must be caught first. A loss
        // with no points has nothing to take away and so gets the text that encourages another
        // try.
        descriptionText->SetText(isComplete       ? LocText::TOURNAMENT_RANK_COMPLETE()
                                     : didWon     ? LocText::TOURNAMENT_RANK_POINT_EARNED()
                                     : before > 0 ? LocText::TOURNAMENT_RANK_POINT_LOST()
                                                  : LocText::TOURNAMENT_RANK_TRY_AGAIN());
        points->Show(rank->RequiredPoints, before, didWon);
        if (isComplete) {
            Analytics::Event(AnalyticsEvents::TournamentRankComplete,
                             {{"RankNo", rank->RankNo}, {"RoomId", rank->RoomId}});
            // A reminder of an unfinished rank makes no sense once it is finished.
            scene->Get<LocalPushNotificationScheduler>()->ClearNotification(
                PushNotificationIds::UNCOMPLETE_TOURNAMENT_RANK);
        }
    }

private:
    Ref<Text> headerText, descriptionText;
    Ref<RankPointsRow> points;
    Container* scene = nullptr;
};
KIVO_COMPONENT(TournamentPointsDialog)

class ArenaProgressDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("marks", marks).Required()("tip", tip).Required(); }
    void Inject(Container& c) override { scene = &c; }

    void Start() override {
        const auto& self = scene->Get<ArenaDataProvider>()->Data.SelfArenaData;
        if (!IsPlaying(*scene, MatchType::ARENA) || !self)
            return SetActive(false);
        // HasPlayerWon comes after the check above, which has made sure that the launch settings
        // exist.
        const bool won = HasPlayerWon(*scene);
        // The wins are those before this game, so they are also the index of its box in the row.
        marks->Show(self->ConsecutiveWins, won);
        // The text counts this game too: 0 wins before and a win now make the first, 1 before
        // makes the second, and a higher count is taken as the whole run. A loss ends the run
        // whatever came before.
        tip->SetText(!won                             ? Translator::T("ARENA_RUN_LOST")
                         : self->ConsecutiveWins == 0 ? Translator::T("ARENA_ONE_WON")
                         : self->ConsecutiveWins == 1 ? Translator::T("ARENA_TWO_WON")
                                                      : Translator::T("ARENA_ALL_WON"));
    }

private:
    Ref<ArenaMarksRow> marks;
    Ref<Text> tip;
    Container* scene = nullptr;
};
KIVO_COMPONENT(ArenaProgressDialog)

}
