/*
 * Keeps the player's progress in the spinning frenzy event and exchanges it with the server.
 * Login, calendar changes and user stats lead to a refresh, which loads the event's info and the
 * user's state. Wheels ask here what a slot is worth, and AddPoints sends what was won; when the
 * answer shows a full bar, a dice or coins are claimed straight away. UserState is replaced by the
 * server's version with each answer that carries one. Points whose answer was lost are remembered
 * and settled at the next refresh.
 */
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/clients/SpinningFrenzyEventService.h"

namespace kivo {

namespace frenzy_records = DataMainServer::SpinningFrenzyEvent;

namespace {

// A list shorter than the wheel repeats: with 4 entries, slot 5 takes entry 1. The slot must not
// be negative, as the remainder is worked out unsigned.
int PointsInSlot(const std::vector<int>& points, int slot) {
    return points.empty() ? 0 : points[slot % points.size()];
}

}

void SpinningFrenzyEvent::Inject(Container& c) {
    c(mainServer, calendar, user).WithId(dice, CollectionIds::Dice);
}

void SpinningFrenzyEvent::Initialize() {
    calendar->OnGameEventInfoChanged.Subscribe(this, &SpinningFrenzyEvent::Refresh);
    user->OnUserStatsChanged.Subscribe(this, [this] { // the event is open from a level on
        // Once the event is set, further changes of the stats send no requests.
        if (!IsEventSet() && mainServer->IsAuthenticated())
            Refresh();
    });
}

void SpinningFrenzyEvent::LoggedIn(const std::string& userId) {
    // The exchange gives back the previous owner, so the block runs when another account logs in;
    // its progress and unsettled points must not pass to the new one. The same user logging in
    // again keeps unanswered, which the refresh then settles.
    if (std::exchange(owner, userId) != userId) {
        UserState = nullptr;
        unanswered.reset();
        UnlockedUnshownDiceIds.clear();
    }
    mainServer->RunAfterAuthentication({this, &SpinningFrenzyEvent::Refresh});
}

void SpinningFrenzyEvent::Refresh() {
    if (IsEventActive())
        GetEventInfo();
}

bool SpinningFrenzyEvent::IsEventActive() const {
    return calendar->IsEventActive(GameEventId::SPINNING_FRENZY);
}

void SpinningFrenzyEvent::GetEventInfo(Callback<> onSuccess, Callback<> onFail) {
    mainServer->SpinningFrenzyEventService->GetStateInfo(frenzy_records::GetStateInfoReq())
        .SetTarget(this)
        .OnComplete([this, onSuccess](const frenzy_records::GetStateInfoRes& answer) {
            EventInfo = answer.EventInfo;
            UserState = answer.UserState;
            // Settles points that were sent without an answer. If progress was 40 points before
            // sending 15 and is still 40, the server never counted them and they are sent again;
            // if it is 55, they had arrived and are dropped. Clearing unanswered first means one
            // failure leads to one new attempt.
            if (const auto sent = std::exchange(unanswered, {}); sent && sent->before == Progress())
                AddPoints(sent->points);
            onSuccess();
        })
        .OnFailed(std::move(onFail));
}

// Gives 0 while the event is inactive or its info has not been loaded, so wheels can ask at any
// time.
int SpinningFrenzyEvent::GetBasicWheelPoints(int slot) const {
    return IsEventActive() && EventInfo ? PointsInSlot(EventInfo->RewardPointsNormalSpin, slot) : 0;
}

int SpinningFrenzyEvent::GetDeluxeWheelPoints(int slot, int tier) const {
    return IsEventActive() && EventInfo ? PointsInSlot(PointsOfTier(*EventInfo, tier), slot) : 0;
}

const std::vector<int>& SpinningFrenzyEvent::PointsOfTier(const frenzy_records::SpinningFrenzyEventInfo& info,
                                                          int tier) {
    // Picks the entry with the highest MinTier that the wheel's tier reaches, in whatever order
    // they come. With entries from tiers 1, 3 and 5, a wheel of tier 4 gets the one for 3, and a
    // tier of 0 falls back to the default list. The result refers into info and must not be kept
    // longer than that.
    const frenzy_records::RewardPointsWithMinWheelTier* best = nullptr;
    for (const auto& entry : info.RewardPointsDeluxeSpinWithMinTiers)
        if (entry->MinTier <= tier && (!best || entry->MinTier > best->MinTier))
            best = entry.get();
    return best ? best->RewardPoints : info.DefaultRewardPointsDeluxeSpin;
}

// The claim count is part of the comparison so that a claim made in between is noticed even when
// the points are the same. Without a user state both count as 0.
std::pair<int, int> SpinningFrenzyEvent::Progress() const {
    return UserState ? std::pair<int, int>(UserState->Points, UserState->ClaimRewardCount) : std::pair(0, 0);
}

void SpinningFrenzyEvent::AddPoints(int points, Callback<> onSuccess) {
    // Nothing is sent for less than one point, and onSuccess is not called then.
    if (points < 1)
        return;
    frenzy_records::AddPointsReq request;
    request.Points = points;
    // The progress stored for a failure is taken now, before the server can change it; taken at
    // the time of the failure it could no longer show whether the points had arrived.
    mainServer->SpinningFrenzyEventService->AddPoints(request)
        .SetTarget(this)
        .TakeLateAnswer()
        .OnFailed([this, sent = SentPoints{points, Progress()}] { unanswered = sent; })
        .OnComplete([this, points, onSuccess](const frenzy_records::AddPointsRes& answer) {
            if (answer.Result == frenzy_records::AddPointsResult::SUCCESS && answer.UserState) {
                // Raised before UserState is replaced, so listeners get the old total and the
                // points added, such as 40 and 15, and can show the step between them.
                OnPointsAdded.RaiseGuarded("frenzy points", UserState ? static_cast<int>(UserState->Points) : 0,
                                           points);
                UserState = answer.UserState;
                if (EventInfo && UserState->Points >= EventInfo->MaxPoints)
                    ClaimFullBar();
            }
            onSuccess();
            Log::Info("Add Spinning Frenzy points success.");
        });
}

void SpinningFrenzyEvent::ClaimFullBar() {
    // Dice come first, and coins are claimed once no locked dice is left.
    if (const std::optional<int> locked = dice->TryFindFirstLockedId_PreferLowTier())
        ClaimDice(*locked, [this, id = *locked] { OnDiceClaimed.RaiseGuarded("frenzy dice", id); });
    else
        ClaimCoins([this](std::int64_t coins) { OnCoinsClaimed.RaiseGuarded("frenzy coins", coins); });
}

void SpinningFrenzyEvent::ClaimDice(int diceId, Callback<> onComplete, Callback<> onFail) {
    using Answer = frenzy_records::ClaimDiceRes;
    const auto take = [this, diceId](const Answer& answer) {
        Log::Info("Spinning Frenzy ClaimDice success. Result: " + EnumName<frenzy_records::ClaimResult>(answer.Result));
        if (answer.UserState)
            UserState = answer.UserState;
        if (answer.Result != frenzy_records::ClaimResult::SUCCESS)
            return;
        Analytics::Event("SpinningFrenzy_DiceEarned");
        UnlockedUnshownDiceIds.push_back(diceId);
    };
    // Works out from the inventory whether the claim went through: if the dice is unlocked, it
    // makes up a SUCCESS answer, otherwise it returns null. That answer has no UserState, which is
    // why take checks for one before storing it.
    const auto recall = [this, diceId] {
        if (!dice->IsUnlocked(diceId))
            return Shared<Answer>();
        Answer answer;
        answer.Result = frenzy_records::ClaimResult::SUCCESS;
        return Shared<Answer>(answer);
    };
    // An answer other than SUCCESS goes to onFail as well, so onComplete means that the dice was
    // really granted.
    const auto completed = [onComplete, onFail](const Answer& answer) {
        answer.Result == frenzy_records::ClaimResult::SUCCESS ? onComplete() : onFail();
    };
    frenzy_records::ClaimDiceReq request;
    request.DiceId = diceId;
    mainServer->SendChange(mainServer->SpinningFrenzyEventService->ClaimDice(request),
                           {take, recall, completed, onFail});
}

void SpinningFrenzyEvent::ClaimCoins(Callback<std::int64_t> onComplete, Callback<> onFail) {
    using Answer = frenzy_records::ClaimCoinsRes;
    const auto take = [this](const Answer& answer) {
        Log::Info("Spinning Frenzy ClaimCoins success. Result: " +
                  EnumName<frenzy_records::ClaimResult>(answer.Result));
        if (answer.UserState)
            UserState = answer.UserState;
        if (answer.Result == frenzy_records::ClaimResult::SUCCESS)
            Analytics::Event("SpinningFrenzy_CoinsEarned");
    };
    // The gain is set up from the user before the request goes out and is judged only when recall
    // runs. The one amount accepted is the event's CoinsIfAllDiceUnlocked; without event info that
    // becomes 0, which the next check turns into no answer.
    const auto recall = [this, gained = CoinsGained(*user)] {
        const auto coins = gained.AsOneOf({EventInfo ? std::int64_t(EventInfo->CoinsIfAllDiceUnlocked) : 0});
        if (!coins || *coins < 1)
            return Shared<Answer>();
        Answer answer;
        answer.Result = frenzy_records::ClaimResult::SUCCESS;
        answer.ClaimedCoins = *coins;
        return Shared<Answer>(answer);
    };
    const auto completed = [onComplete, onFail](const Answer& answer) {
        answer.Result == frenzy_records::ClaimResult::SUCCESS ? onComplete(answer.ClaimedCoins) : onFail();
    };
    mainServer->SendChange(mainServer->SpinningFrenzyEventService->ClaimCoins(frenzy_records::ClaimCoinsReq()),
                           {take, recall, completed, onFail});
}

}
