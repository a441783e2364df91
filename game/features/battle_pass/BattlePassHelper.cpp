/*
 * Decides whether the season's pass may be shown to this player, turns finished games and
 * challenges into points, and sends claims to the server. WhyNotDisplayed is the gate: the
 * informer polls it, and the game and challenge reports ask it before earning. The informer's
 * ShouldHideAllDialogs feeds back into that gate, so the two objects need each other. Points and
 * claims go out through SendChange with one function that takes in the server's answer and another
 * that rebuilds an outcome from the player's own state. A returned UserInfo is put into
 * representation, from which the pass is read again.
 */
#include "game/features/battle_pass/BattlePassHelper.h"

#include "game/features/lobby/hot_board/HotBoard.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/BattlePassService.h"

namespace kivo {

namespace pass_wire = DataMainServer::BattlePassService;

void BattlePassEndedInformer::Inject(Container& c) {
    c(helper);
}

// Compares the season shown now with the one shown at the previous check, every 30th frame. From
// "" to "A" nothing has ended; from "A" to "" the flag goes up and OnEnded is raised; from "A" to
// "B" OnEnded is raised with the flag down. Once up, the flag itself keeps CanDisplayEvent false,
// so it holds until Forget.
void BattlePassEndedInformer::Tick() {
    if (Time::Frame() % 30 != 0)
        return;
    const bool canBeShown = helper->CanDisplayEvent();
    const std::string season = canBeShown ? std::string(helper->Pass().GameEventId) : "";
    if (const std::string before = std::exchange(shownSeason, season); before.empty() || before == season)
        return;
    ShouldHideAllDialogs = !canBeShown;
    OnEnded.RaiseGuarded("the season's end");
}

void BattlePassHelper::Inject(Container& c) {
    container = &c;
    c(connection, representation, seasons, informer, calendar, userRepStorage);
}

void BattlePassHelper::Initialize() {
    container->Get<QuestManager>()->OnQuestsUpdatedAfterClaim.Subscribe(this,
                                                                        &BattlePassHelper::ReportChallengeCompleted);
    container->Get<UserWinCountTracker>()->OnGameWonByPlayer.Subscribe(this, &BattlePassHelper::HandleNetworkGameWon);
    // Without this, the next account's season would be compared with the last account's, and a
    // hidden pass would stay hidden for the new player.
    container->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] { informer->Forget(); });
}

// --- whether it is shown

Shared<GameEvent> BattlePassHelper::Season() const {
    return HasPass() ? calendar->GetActiveEvent(Pass().GameEventId) : nullptr;
}

// Gives the first reason that applies, so the order matters. A season found here proves that
// HasPass holds, which the later use of Pass() relies on. HighSeasonNumber comes last: whoever
// gets it knows that the season runs, the level suffices and nothing has ended.
std::optional<BattlePassHelper::CantDisplayReason> BattlePassHelper::WhyNotDisplayed() const {
    const Shared<GameEvent> season = Season();
    if (!season || season->EndTimestampUTC < TimeGetter::UtcNow().Ticks() || LevelCount() == 0)
        return CantDisplayReason::NullEventInfo;
    if (userRepStorage->UserRepData()->Level < REQUIRED_LVL)
        return CantDisplayReason::TooLowLvl;
    if (informer->ShouldHideAllDialogs)
        return CantDisplayReason::EventEndedAfterAppLaunch;
    if (Pass().SeasonNumber > seasons->Count())
        return CantDisplayReason::HighSeasonNumber;
    return std::nullopt;
}

// A season beyond the list takes the look of the first, not of the last: with 4 seasons, number 5
// becomes 1, where Nearest alone would give 4.
const BattlePassSeasonData& BattlePassHelper::GetCurrentSeasonData() const {
    const int number = Pass().SeasonNumber;
    return seasons->Nearest(number > seasons->Count() ? 1 : number);
}

std::string BattlePassHelper::SeasonName() const {
    return ArabicSupportUtils::Join({LocText::SEASON(), " ", std::to_string(Pass().SeasonNumber)});
}

// Looks for the running event by its kind and not by this player's pass, so it also answers when
// HasPass is false. The default date lies in the past, which makes IsSeasonRunning false.
DateTime BattlePassHelper::GetEventEndTime() const {
    const Shared<GameEvent> season = calendar->FindFirstActiveEvent(GameEventId::BATTLE_PASS);
    return season ? UtcMoment(season->EndTimestampUTC) : DateTime();
}

bool BattlePassHelper::IsFirstWeek() const {
    const Shared<GameEvent> season = Season();
    return season &&
        DateTimeReadabilityHelperExtensions::OccuredWithinLast(UtcMoment(season->StartTimestampUTC),
                                                               TimeSpan::FromDays(7));
}

bool BattlePassHelper::WillEndWithinNext2Weeks() const {
    const Shared<GameEvent> season = Season();
    return season &&
        DateTimeReadabilityHelperExtensions::WillOccurWithinNext(UtcMoment(season->EndTimestampUTC),
                                                                 TimeSpan::FromDays(14));
}

// --- claims

static pass_wire::ClaimRewardReq PassClaim(int level, PassType passType) {
    pass_wire::ClaimRewardReq request;
    request.LevelToClaim = level;
    request.PassType = passType;
    return request;
}

// The answer reaches the store also when the dialog is gone.
void BattlePassHelper::Claim(const RpcCall<pass_wire::ClaimRewardRes>& call, const pass_wire::ClaimRewardReq& request,
                             Callback<const ClaimData&> onComplete, Callback<> onFailed) {
    using Answer = pass_wire::ClaimRewardRes;
    const int level = request.LevelToClaim;
    const bool paid = request.PassType == PassType::PAID;
    // Server data is stored before anything else can read the pass, and the analytics event is
    // told apart by the paid or free track.
    const auto take = [=, this](const Answer& answer) {
        if (answer.UserInfo)
            representation->Set(answer.UserInfo);
        Analytics::Event(paid ? "BattlePass_PaidRewardClaim" : "BattlePass_FreeRewardClaim", {{"Level", level}});
    };
    // The reward is looked up while the claim is being sent, because CanClaim may no longer offer
    // it once it is claimed. If the stored pass shows the level as claimed, an answer is built
    // from that reward, doubled for a watched advert: 500 coins become 1000. An empty result says
    // that no claim can be seen.
    const auto recall = [=, this, factor = request.WatchedAd ? 2 : 1, reward = CanClaim(level, paid).reward] {
        if (!IsClaimed(level, paid))
            return Shared<Answer>();
        Answer answer;
        answer.ClaimedReward = NetworkUtil::DeepCopy(reward);
        if (reward) {
            answer.ClaimedReward->Charges = reward->Charges * factor;
            if (reward->CoinReward)
                answer.ClaimedReward->CoinReward->CoinAmount = reward->CoinReward->CoinAmount * factor;
        }
        return Shared<Answer>(answer);
    };
    const auto completed = [=](const Answer& answer) {
        onComplete.Run("a claimed reward of the pass", ClaimData{answer, level, paid});
    };
    connection->SendChange(call, {take, recall, completed, std::move(onFailed)});
}

// A call made while another is under way returns at once and runs neither callback. Both endings
// lower the flag before they call out, so a callback may start the next claim itself.
void BattlePassHelper::ClaimReward(int level, PassType passType, Callback<const ClaimData&> onComplete,
                                   Callback<> onFailed) {
    if (std::exchange(_isClaimRpcInProgress, true))
        return;
    const pass_wire::ClaimRewardReq request = PassClaim(level, passType);
    const auto completed = [this, onComplete](const ClaimData& claim) {
        _isClaimRpcInProgress = false;
        onComplete(claim);
    };
    const auto failed = [this, onFailed] {
        _isClaimRpcInProgress = false;
        onFailed();
    };
    Claim(connection->BattlePassService->ClaimReward(request), request, completed, failed);
}

// The lambdas hold their own copies of outcome, which share its two events, so these live on if
// the caller drops the result. This overload neither checks nor sets _isClaimRpcInProgress.
RpcEventDistributor<BattlePassHelper::ClaimData> BattlePassHelper::ClaimReward(int level, PassType passType,
                                                                               bool watchedAd) {
    const RpcEventDistributor<ClaimData> outcome(std::make_shared<Event<const ClaimData&>>(),
                                                 std::make_shared<Event<>>());
    pass_wire::ClaimRewardReq request = PassClaim(level, passType);
    request.WatchedAd = watchedAd;
    Claim(
        connection->BattlePassService->ClaimReward(request).RetryUponFailure(1), request,
        [outcome](const ClaimData& claim) { outcome.OnSuccess->RaiseGuarded("a claimed reward of the pass", claim); },
        [outcome] { outcome.OnFailed->RaiseGuarded("a failed claim"); });
    return outcome;
}

// --- points

void BattlePassHelper::EarnPoints(int points) {
    // Once the standard points are all collected, only a player with the boost goes on earning.
    if (!calendar->IsEventActive(GameEventId::BATTLE_PASS) ||
        (!DidPurchaseBoost() && AreAllStandardPassPointsCollected()))
        return;
    pass_wire::EarnPointsReq request;
    request.Points = Multiplied(points);
    request.AllowInfiniteLevelUps = true;
    const auto take = [this](const pass_wire::EarnPointsRes& answer) {
        if (answer.UserInfo)
            representation->Set(answer.UserInfo);
    };
    const auto progress = [this] { return std::pair(GetCurrentLevel(), GetCurrentPointsInCurrentLevel()); };
    // Compares level and points together with those at the time of sending. From (3, 40) to (4,
    // 40) counts as a change although the points are equal. A change gives an answer without
    // UserInfo, and take then leaves the store alone.
    const auto recall = [progress, before = progress()] {
        return progress() == before ? nullptr : Shared<pass_wire::EarnPointsRes>::New();
    };
    connection->SendChange(connection->BattlePassService->EarnPoints(request).RetryUponFailure(1), {take, recall});
}

int BattlePassHelper::HotBoardPoints(const NetworkGameData& game) const {
    const auto& run = container->Get<HotBoardRepStorage>()->HotBoardState;
    // Asks for the points of the win that follows SelfCurrentWins: with 2 wins so far, it passes
    // 3.
    return run && container->Get<HotBoardRewardClaimer>()->IsHotGame(game)
        ? HotBoard::GetBattlePassPoints(run->SelfCurrentWins + 1)
        : 0;
}

// Only games with match data count, and neither invited games nor games between friends do, so
// points can't be traded between acquaintances.
void BattlePassHelper::HandleNetworkGameWon(const std::string& winnerUserId, const NetworkGameData& game) {
    if (!game.MatchData || game.MatchData->FromInvite || game.GameJoinData()->PlayersWereFriendsAtGameStartTime)
        return;
    if (winnerUserId == userRepStorage->UserId())
        ReportGameWon(HotBoardPoints(game));
    else
        ReportGameLost();
}

void BattlePassHelper::ReportGameWon(int extraPoints) {
    if (!CanDisplayEvent())
        return;
    // The points waiting to be reported are cleared first, as the full sum is sent next. With 50
    // extra points and the default of 150, EarnPoints gets 200 and multiplies it afterwards.
    representation->SetNotYetReportedPoints(0);
    EarnPoints(extraPoints + FirebaseRemote::Int(FirebaseRemoteKeys::BP_PointsGameWon, 150));
}

void BattlePassHelper::ReportGameLost() {
    if (!CanDisplayEvent())
        return;
    // With the default of 0 a lost game sends nothing, but the unreported points are still
    // cleared.
    const int points = FirebaseRemote::Int(FirebaseRemoteKeys::BP_PointsGameLost, 0);
    representation->SetNotYetReportedPoints(0);
    LogUtil::Log_OnlyDebugBuilds("ReportGameLost points: {0}", points);
    if (points > 0)
        EarnPoints(points);
}

void BattlePassHelper::ReportChallengeCompleted(int slotNo) {
    if (const std::optional<int> points = PassPointsOfSlot(slotNo))
        EarnPoints(*points);
}

std::optional<int> BattlePassHelper::PassPointsOfSlot(int slotNo) {
    return CanDisplayEvent() ? std::optional(GetPassPointsForChallengeCompletion(slotNo)) : std::nullopt;
}

// Any slot other than 2 or 3 gets the value of the first challenge. These are the points before
// EarnPoints multiplies them.
int BattlePassHelper::GetPassPointsForChallengeCompletion(int slotNo) {
    return slotNo == 2 ? FirebaseRemote::Int(FirebaseRemoteKeys::BP_PointsChallenge2, 200)
        : slotNo == 3  ? FirebaseRemote::Int(FirebaseRemoteKeys::BP_PointsChallenge3, 300)
                       : FirebaseRemote::Int(FirebaseRemoteKeys::BP_PointsChallenge1, 100);
}

}
