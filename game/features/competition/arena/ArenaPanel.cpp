/*
 * Runs the arena's screen: the player pays a fee to enter, then plays a row of matches, each
 * unlocked by the win before it. SetArenaInfo must come first, because loading, entering and
 * drawing all read roomInfoArena. Open copies the last match's result from the shared record
 * before Ask fetches the run and overwrites that record; OfferResult and IsResumed then read the
 * new one. Enter sends the fee, and isEntering holds from the request until the coins have landed
 * or the call has failed.
 */
#include "game/features/competition/arena/ArenaPanel.h"

#include "game/features/quests/QuestManager.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/ui/Entrances.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/ArenaService.h"

namespace kivo {

KIVO_COMPONENT(ArenaStep)
KIVO_COMPONENT(ArenaPanel)

void ArenaStep::Describe(Fields& f) {
    f("avatar", avatar).Required()("playButton", playButton).Required()("betText", betText).Required();
    f("playContent", playContent).Required()("wonContent", wonContent).Required();
    f("lockOverlay", lockOverlay).Required()("nextArrow", nextArrow);
}

void ArenaStep::Awake() {
    // Reads the room at the click, so the button follows the arena last given to Set.
    playButton->OnClick(this, [this] { PlayIn(*scene, room, "ArenaPanel_NotEnoughCoinsToPlay"); });
}

void ArenaStep::Set(State state, const Shared<RoomInfoArena>& newRoom) {
    room = newRoom;
    avatar->Set(scene->Get<UserRepStorage>()->UserRepData());
    // A locked step keeps its play content, with the button disabled and the overlay switched on.
    playContent->SetActive(state != State::WON);
    playButton->SetInteractable(state == State::PLAYABLE);
    wonContent->SetActive(state == State::WON);
    lockOverlay->SetActive(state == State::LOCKED);
    if (nextArrow)
        nextArrow->SetActive(state != State::LOCKED);
    betText->SetText(CoinFormats::Short(+room->BetCoins));
}

void ArenaPanel::Describe(Fields& f) {
    CompetitionPanel::Describe(f);
    f("progressContent", progressContent).Required()("enterContent", enterContent).Required();
    f("rewardText", rewardText).Required()("entryFeeText", entryFeeText).Required()("stakeText", stakeText).Required();
    f("winCountText", winCountText).Required()("arenaNameText", arenaNameText).Required();
    f("enterButton", enterButton).Required()("steps", steps).Required();
    f("enoughCoinsColor", enoughCoinsColor)("notEnoughCoinsColor", notEnoughCoinsColor);
    f("StagesHighlight", StagesHighlight)("EnterHighlight", EnterHighlight);
}

void ArenaPanel::Awake() {
    CompetitionPanel::Awake();
    enterButton->OnClick(this, &ArenaPanel::Enter);
    scene->Get<UserRepStorage>()->OnUserStatsChanged.Subscribe(this, [this] {
        // Stats may change before an arena has been chosen, and ColorStake reads the room
        // unchecked; isLoaded rules that out.
        if (isLoaded && !isEntering) // the fee goes while the stake is still in sight
            ColorStake();
    });
}

ArenaData& ArenaPanel::Record() const {
    // Returned by reference from the scene's provider, so what is written here is still there when
    // the panel opens again.
    return scene->Get<ArenaDataProvider>()->Data;
}

void ArenaPanel::SetArenaInfo(const Shared<RoomInfoArena>& room) {
    roomInfoArena = room;
    rewardText->SetText(CoinFormats::Short(+room->RewardCoins));
    entryFeeText->SetText(CoinFormats::Short(+room->EntryCoins));
    stakeText->SetText(CoinFormats::Short(+room->BetCoins));
    arenaNameText->SetText(RoomGroupName::Get(room->GroupId));
    Load(); // where it is open already
}

void ArenaPanel::Open() {
    const ArenaData& before = Record();
    lastMatchGroupId = before.LastMatchGroupId;
    // A result from another arena isn't shown here, though its group is remembered for IsResumed.
    hasLastMatchResult = before.HasLastMatchResult && lastMatchGroupId == roomInfoArena->GroupId;
    lastMatchWon = before.LastMatchWon;
    // Without an earlier record the count starts at 0. It has to be read now, as the coming answer
    // replaces this data.
    lastGameIndex = before.SelfArenaData ? +before.SelfArenaData->ConsecutiveWins : 0;
    if (!hasLastMatchResult && before.LastMatchWon)
        ForgetResult(); // only a lost run of another arena can still be saved
    music->ChangeToArenaMusic();
}

void ArenaPanel::Ask(int number) {
    DataMainServer::Arena::GetSelfArenaDataReq request;
    request.RoomGroupId = roomInfoArena->GroupId;
    connection->ArenaService->GetSelfArenaData(request)
        .SetTarget(this)
        .OnComplete([this, number](const GetSelfArenaDataRes& run) {
            // Drops answers that arrive after closing or after a newer load. Otherwise the old
            // arena's run would be stored under the room chosen since.
            if (!IsAwaited(number))
                return;
            // The record is updated before Loaded, since OfferResult and IsResumed read the run
            // from it.
            Record().SetArenaData(run, roomInfoArena);
            ShowContent(roomInfoArena->RewardTrophyId);
            SetProgress(run.ConsecutiveWins, run.Entered);
            Loaded();
        })
        .OnFailed([this, number] {
            if (!IsAwaited(number))
                return;
            LogUtil::LogError("Failed to get self arena data. Closing the panel.");
            LoadFailed();
        });
}

void ArenaPanel::SetProgress(int wins, bool entered) {
    using enum ArenaStep::State;
    // A reload while the fee is under way must not revive the button, hence the second condition.
    enterButton->SetInteractable(!entered && !isEntering);
    enterContent->SetActive(!entered);
    ColorStake();
    progressContent->SetActive(entered);
    winCountText->SetText(std::to_string(wins) + "/" + std::to_string(GAMES_COUNT));
    // After entering with 1 win, step 0 is won, step 1 playable and the later ones locked. Before
    // entering all are locked; once the wins reach the number of steps, all are won.
    for (int i = 0; i < std::ssize(steps); ++i)
        steps[i]->Set(!entered || i > wins ? LOCKED : i == wins ? PLAYABLE : WON, roomInfoArena);
}

// The stake stands beside the fee: there must be coins for both.
void ArenaPanel::ColorStake() {
    // With 1000 coins, a fee of 300 and a stake of 800, the sum of 1100 is too much, so the stake
    // takes the warning colour although the fee alone could be paid.
    const bool canPlay =
        scene->Get<UserRepStorage>()->UserRepData()->Coins >= roomInfoArena->EntryCoins + roomInfoArena->BetCoins;
    stakeText->SetColor(canPlay ? enoughCoinsColor : notEnoughCoinsColor);
}

void ArenaPanel::Enter() {
    namespace Runs = DataMainServer::Arena;
    // Only the fee is required here; the stake is checked when a step's match is started.
    if (isEntering || !HasCoinsOrOpenStore(*scene, roomInfoArena->EntryCoins, "ArenaPanel_NotEnoughCoinsToEnter"))
        return;
    // Set before the request goes out, so a second click sends nothing and a change of stats
    // doesn't recolour the stake.
    isEntering = true;
    fee.Offer(*scene, enterButton);
    Runs::EnterArenaReq request;
    request.RoomGroupId = roomInfoArena->GroupId;
    connection->ArenaService->EnterArena(request)
        .SetTarget(this)
        .OnComplete([this, room = roomInfoArena](const Runs::EnterArenaRes&) { OnEntered(room); })
        .OnFailed([this] {
            LogUtil::LogError("Failed to enter the arena.");
            // Cleared before the reload, because SetProgress would otherwise keep the button
            // disabled.
            isEntering = false;
            enterButton->SetInteractable(true);
            fee.Refused();
            LoadOnceLoggedIn();
        });
}

void ArenaPanel::OnEntered(const Shared<RoomInfoArena>& room) {
    Analytics::Event(AnalyticsEvents::ArenaEnter,
                     {{"GroupId", +room->GroupId},
                      {"RoomId", room->RoomId},
                      {"CurrentCoinAmount", +scene->Get<UserRepStorage>()->UserRepData()->Coins}});
    scene->Get<NewRoomsStorage>()->RemoveArenaRoomFromNew(room->GroupId);
    ForgetResult(); // the lost run is over for good
    // Runs when the coins have arrived, so until then the fee stays in sight and entering stays
    // blocked.
    const auto onPaid = [this, group = +room->GroupId] {
        isEntering = false;
        if (group == roomInfoArena->GroupId && isLoaded)
            SetProgress(0, true);
        else // the player has gone to another arena meanwhile
            Load();
    };
    fee.Paid(room->EntryCoins, {this, onPaid});
}

void ArenaPanel::OfferResult() {
    const Shared<GetSelfArenaDataRes> now = Record().SelfArenaData;
    // It may be offered more than once, and by then the record knows only the wins after the loss.
    if (now->CanResume) {
        // Puts the result back into the shared record, where the next Open finds it if the offer
        // is still unanswered.
        Record().SetLastMatchResult(lastMatchWon, lastMatchGroupId);
        // If the match was lost after 2 wins, the dialog must place the loss at 2, whatever the
        // current count says.
        lastGameIndex = now->ResumeConsecutiveWins;
    }
    const int stage = ArenaStage::GetStageNumber(now->ResumeConsecutiveWins);
    // An empty price means there is nothing to resume, and the dialog just shows the result.
    QueueResult(ResumeArenaDialog::resource, {stage, lastGameIndex, GAMES_COUNT, lastMatchWon, lastMatchGroupId},
                now->CanResume ? std::optional<int>(now->ResumeChargesPrice) : std::nullopt);
}

bool ArenaPanel::IsResumed() const {
    // The groups are compared first, because the record of another arena says nothing about the
    // lost run. If they match, being entered again means that the loss is undone.
    return roomInfoArena->GroupId == lastMatchGroupId && Record().SelfArenaData->Entered;
}

void ArenaPanel::ForgetResult() {
    Record().ClearLastMatchResult();
}

std::string ArenaPanel::PrizeText(const PersistentNotification&) const {
    return LocText::CLAIM_COINS_ARENA_COMPLETE();
}

Callback<> ArenaPanel::CountingClaim(const Shared<PersistentNotification>& prize) const {
    // Captures the prize and the two services but not the panel, so it can run after the panel has
    // gone.
    return [prize, quests = scene->Get<IQuestEventHandler>(), me = scene->Get<UserRepStorage>()] {
        quests->HandleQuestEvent(QuestType::COMPLETE_AN_ARENA);
        using Completed = DataMainServer::PersistentNotifications::NotificationArenaCompleted;
        const Shared<Completed> data = NetworkUtil::TryDeserializeThrift<Completed>(prize->Data);
        Analytics::Event(AnalyticsEvents::ArenaClaimCoins,
                         {{"GroupId", data ? +data->RoomGroupId : 0},
                          {"RewardCoins", CoinsOf(*prize)},
                          {"CurrentCoinAmount", +me->UserRepData()->Coins}});
    };
}

void ArenaPanel::StartTutorial() {
    entrances->ArenaTutorial();
}

}
