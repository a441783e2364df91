/*
 * Shows a ladder of win streaks: what each rung pays, what share of players ended there and how
 * far this player has come. The opener creates the dialog and hands it a room; Start prepares the
 * rungs and asks the server for statistics, and Show draws the answer or closes the dialog. Live
 * claims on the rungs refresh the percentages through a callback. Play passes an event check, a
 * coin check and an offer before FindOpponent opens the search. Rungs are stored highest first, so
 * index and win count run in opposite directions.
 */
#include "game/features/events/hot_board/HotBoardInfoDialog.h"
#include "engine/motion/Tween.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/RecentClaimUserItem.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/lists/LiveFeed.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/rewards/IUserView.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/HotBoardService.h"

namespace kivo {

KIVO_COMPONENT(HotBoardInfoDialogItem)
KIVO_COMPONENT(HotBoardInfoDialog)
KIVO_COMPONENT(HotBoardInfoDialogOpener)

using DataMainServer::HotBoardService::HotBoardStateWithUserRep;

void HotBoardInfoDialogItem::Describe(Fields& f) {
    f("CoinsText", CoinsText)("BattlePassPointsText", BattlePassPointsText)("PercentageOfPlayersText",
                                                                            PercentageOfPlayersText);
    f("YourProfile", YourProfile)("winsText", winsText)("reachedMarker", reachedMarker);
    f("formerlyReachedMarker", formerlyReachedMarker)("currentIndicator", currentIndicator)("topIndicator",
                                                                                            topIndicator);
    f("BattlePassItems", BattlePassItems)("RecentClaims", RecentClaims);
}

void HotBoardInfoDialogItem::Reset(int wins, bool passRuns, Callback<const Histogram&> onItemAdded) {
    winsText->SetText(std::to_string(wins));
    for (const Ref<SceneObject>& item : BattlePassItems)
        item->SetActive(passRuns);
    // The channel name ends in the rung's win count, clamped to 1 and WinsToGetMaxRewards, so each
    // rung follows the claims of its own streak length.
    const std::string channel =
        "hotBoardRewardClaimed" + std::to_string(std::clamp(wins, 1, HotBoard::WinsToGetMaxRewards));
    RecentClaims->Follow<HotBoardStateWithUserRep, RecentClaimUserItem>(
        channel, 4, [](const HotBoardStateWithUserRep& claim, RecentClaimUserItem& row) { row.Show(claim.UserRep, 0); },
        [this, wins, onItemAdded](const HotBoardStateWithUserRep& claim, bool live) {
            // Asked once and kept: IsNews remembers the picture of a claim it accepts, so asking
            // again for the same claim would answer false. A claim that is not live can still be
            // listed, but does not touch the percentages.
            const bool news = IsNews(claim, wins);
            if (news && live)
                onItemAdded(claim.HotBoardState->AllPlayerWinsByTopWinAmount);
            return news;
        });
}

// Accepts a claim that has a state and an identified user, and whose best run, capped at the
// ladder's maximum, is exactly this rung. Claims that fail here leave no trace in recentPictures.
bool HotBoardInfoDialogItem::IsNews(const HotBoardStateWithUserRep& claim, int wins) {
    if (!claim.HotBoardState || !claim.UserRep || claim.UserRep->UserId.empty() ||
        std::clamp<int>(claim.HotBoardState->SelfTopWins, 0, HotBoard::WinsToGetMaxRewards) != wins)
        return false;
    // The picture stands in for the player when repeats are held back. An empty URL is never
    // stored, so players without a picture do not block one another.
    if (recentPictures.HasItem(claim.UserRep->PictureURL))
        return false;
    if (!claim.UserRep->PictureURL.empty())
        recentPictures.Add(claim.UserRep->PictureURL);
    return true;
}

// The ladder fills from below up to the present run; the rungs of a longer run that is over only flash.
void HotBoardInfoDialogItem::LightUp(int wins, int current, int top) {
    // A rung is either within the present run, within the best run only, or beyond both. With
    // current 2 and top 4, rungs 1 and 2 are reached, 3 and 4 formerly reached, and 5 stays dark.
    const bool reached = wins <= current, formerly = !reached && wins <= top;
    // Rungs light up a quarter of a second apart, from the lowest. Those of the former run wait
    // one second more if there is a present run to show first: with current 2 and top 4, rung 2
    // starts at 0.5 and rung 3 at 1.75 seconds.
    const float lead = formerly && current >= 1 ? 1 : 0, delay = lead + wins * 0.25f;
    const auto fadeIn = [](const Ref<SceneObject>& sign, float after) {
        sign->SetActive(true);
        return Tween::Fade(sign->GetComponent<CanvasGroup>(), 1, 0.25f).From(0.0f).Delay(after);
    };
    // Rungs count from 1, so a present run of 0 lights no indicator.
    if (wins == current)
        fadeIn(currentIndicator, delay).Ease(Ease::Linear);
    if (wins == top) {
        fadeIn(topIndicator, delay + 0.5f).Ease(Ease::InSine);
        Tween::AnchoredX(topIndicator, -200, 0.25f).FromOffset().Delay(delay + 0.5f).Ease(Ease::InSine);
    }
    if (!reached && !formerly)
        return;
    const Ref<SceneObject> marker = reached ? reachedMarker : formerlyReachedMarker;
    marker->SetActive(true);
    Tween::Scale(marker, 1, 0.25f).From(Vec3(0)).Delay(delay).Ease(Ease::Linear);
    // The former markers shrink again after the highest has appeared, lower rungs first. With
    // current 2 and top 4, rung 3 goes at 1 + 1.5 + 1 + 0.45 = 3.95 seconds and rung 4 at 4.1.
    if (formerly)
        Tween::Scale(marker, 0, 0.25f).Delay(lead + 1.5f + top * 0.25f + wins * 0.15f).Ease(Ease::Linear);
}

// Runs longer than the ladder count for its top rung, at index 0; runs below 1 and empty counts
// are ignored. rungs must be at least 1. For 3 rungs and the players {1: 5, 2: 3, 5: 1}, the
// buckets are 1, 3 and 5 of 9, and the shares 11, 33 and 56.
std::vector<int> HotBoardInfoDialog::Percentages(const HotBoardInfoDialogItem::Histogram& playersByRun, int rungs) {
    std::vector<double> players(rungs);
    double all = 0;
    for (const auto& [run, count] : playersByRun)
        if (run >= 1 && count > 0) {
            players[rungs - std::min(run, rungs)] += count;
            all += count;
        }
    std::vector<int> shares;
    int rest = 100;
    // Each share is rounded to the nearest whole and capped by what is left, and the last rung
    // takes the remainder. That keeps the sum at 100 despite rounding; without any players the
    // result is 0 everywhere and 100 on the lowest rung.
    for (int i = 0; i + 1 < rungs; ++i)
        rest -= shares.emplace_back(all > 0 ? std::min(rest, static_cast<int>(players[i] * 100 / all + 0.5)) : 0);
    shares.push_back(rest);
    return shares;
}

void HotBoardInfoDialog::Describe(Fields& f) {
    f("items", items).Required()("loading", loading)("timer", timer)("betText", betText)("playButton", playButton);
}

void HotBoardInfoDialog::Inject(Container& c) {
    scene = &c;
    c(dialog, storage);
}

void HotBoardInfoDialog::Start() {
    scene->Get<HotBoardRewardClaimer>()->MarkResultSeen();
    // Set has to hand over the room before Start runs. The later methods use room without checking
    // it again and rely on this exit.
    if (!room)
        return dialog->CloseDialog();
    playButton->OnClick(this, &HotBoardInfoDialog::OnPlayClick);
    betText->SetText(GameUtil::FormatChips(room->BetCoins));
    // A stored state gives the timer a time at once; Show replaces it with the one from the
    // answer.
    if (storage->HotBoardState)
        timer->SetTimestampUTC(storage->HotBoardState->CurrentBoardEndTimeTicks);
    const bool passRuns = scene->Get<BattlePassHelper>()->IsSeasonRunning();
    // The first item is the highest rung: with 7 items, index 0 stands for 7 wins and index 6 for
    // 1.
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i]->Reset(static_cast<int>(items.size() - i), passRuns,
                        {this, &HotBoardInfoDialog::RefreshHistogramTexts});

    loading->FadeIn(0.25f);
    // A failure ends in Show with no state, so both outcomes leave through the same method.
    scene->Get<MainServerConnection>()
        ->HotBoardService->GetStats(DataMainServer::HotBoardService::GetStatsReq())
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete([this](const DataMainServer::HotBoardService::GetStatsRes& answer) { Show(answer.HotBoardState); })
        .OnFailed([this] { Show(nullptr); });
}

void HotBoardInfoDialog::Show(const Shared<DataMainServer::HotBoardService::HotBoardState>& state) {
    if (!state) {
        Log::Warning("HotBoardInfoDialog fail");
        return dialog->CloseDialog();
    }
    storage->Set(state);
    loading->FadeOut(0.25f);
    timer->SetTimestampUTC(state->CurrentBoardEndTimeTicks);
    RefreshHistogramTexts(state->AllPlayerWinsByTopWinAmount);
    const int rungs = static_cast<int>(items.size());
    for (int wins = 1; wins <= rungs; ++wins) {
        HotBoardInfoDialogItem& item = *items[rungs - wins];
        const auto& multipliers = state->CoinMultiplierByCurrentWinAmount;
        // A win count that the server lists no multiplier for pays 0. The product is cut to whole
        // coins: 1.5 times a bet of 25 gives 37.
        const double multiplier = multipliers.contains(wins) ? multipliers.at(wins) : 0;
        item.CoinsText->SetText(GameUtil::FormatChips(static_cast<std::int64_t>(multiplier * room->BetCoins)));
        item.BattlePassPointsText->SetText(std::to_string(HotBoard::GetBattlePassPoints(wins)));
        // Both runs are capped at the ladder's height. Otherwise a run of 9 on 7 rungs would match
        // no rung, and its indicator would never appear.
        item.LightUp(wins, std::min<int>(state->SelfCurrentWins, rungs), std::min<int>(state->SelfTopWins, rungs));
        item.YourProfile->Set(scene->Get<UserRepStorage>()->UserRepData(), false, false);
    }
}

void HotBoardInfoDialog::RefreshHistogramTexts(const HotBoardInfoDialogItem::Histogram& playersByRun) {
    // Percentages also puts the longest run first, so shares and items can be walked with one
    // index.
    const std::vector<int> shares = Percentages(playersByRun, static_cast<int>(items.size()));
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i]->PercentageOfPlayersText->SetText(Translator::T("X_PERC_PLAYERS", shares[i]));
}

void HotBoardInfoDialog::OnPlayClick() {
    if (!scene->Get<GameEventsManager>()->IsEventActive(GameEventId::HOT_BOARD)) { // the ladder pays nothing any more
        Banners::DisplayNotification(Translator::T("EVENT_ENDED"));
        return dialog->CloseDialog();
    }
    // The offer comes only after the coins suffice, and receives FindOpponent as the step to
    // continue with.
    if (HasCoinsOrOpenStore(*scene, room->BetCoins, "BetRoomButton_NotEnoughCoins"))
        scene->Get<MatchMakingDiceOffers>()->TryShowOffer(scene->Get<DialogManager>(),
                                                          {this, &HotBoardInfoDialog::FindOpponent});
}

void HotBoardInfoDialog::FindOpponent() {
    const auto search = scene->Get<DialogManager>()->CreateDialog<MatchMakingDialog>();
    if (MatchMakingDialog::ShouldMatchmakeWithAI(room->BetCoins, *scene)) {
        Log::Info("MatchWithAI");
        search->SetFakeGameTarget(room, MatchMakingDialog::AIType::DUMB);
    } else
        search->SetTarget(room);
    // The room loses its mark as new when a game starts, not when the search opens, so a search
    // without a game leaves it as it was.
    search->OnGameStart.Subscribe(
        this, [this] { scene->Get<NewRoomsStorage>()->RemoveBetRoomFromNew(room->GroupId, room->BetId); });
}

void HotBoardInfoDialogOpener::Describe(Fields& f) {
    f("betText", betText).Required();
}

void HotBoardInfoDialogOpener::Inject(Container& c) {
    c(dialogManager);
}

void HotBoardInfoDialogOpener::Start() {
    const Ref<BetRoomButton> table = GetComponentInParent<BetRoomButton>();
    betText->SetText(CoinFormats::Short(table->RoomInfo()->BetCoins));
    // The room is read again at the click, so the dialog gets what the table holds then and not
    // what it held at Start.
    GetComponent<Button>()->OnClick(
        this, [this, table] { dialogManager->CreateDialog<HotBoardInfoDialog>()->Set(table->RoomInfo()); });
}

}
