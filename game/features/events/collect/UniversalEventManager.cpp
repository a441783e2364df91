/*
 * Holds the rules of the collecting events and, for each event, the player's progress as the
 * server last reported it. Progress, earning and claiming requests all pass their answer through
 * Keep, which replaces CachedState before callbacks and listeners run, so these can query the
 * manager for the new state. An earning that failed is remembered until the next progress answer
 * shows whether it counted. Claims may be repeated after a lost connection, so their result is
 * judged from the claimed stages as well as from the server's verdict.
 */
#include "game/features/events/collect/UniversalEventManager.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/CollectForRewardsEventService.h"

namespace kivo {

namespace collect_records = DataMainServer::CollectForRewardsEvent;

std::vector<UniversalEventManager::Rules> UniversalEventManager::AllEvents() {
    using enum kivo::GameEventId;
    // Only the pointer is captured, so the name has to outlive the rules, as a string literal
    // does.
    const auto named = [](const char* name) {
        return [name](const MatchData& match) { return match.CustomMatchName == name; };
    };
    // Makes CanEarnItem false for every match, so a won game alone requests nothing for these
    // events.
    const auto never = [](const MatchData&) { return false; };
    // Events built with this share their rewards and differ only in thresholds. The last threshold
    // is also the event's TotalLimit.
    const auto ladder = [](std::array<int, 6> at) -> std::vector<UniversalEventTier> {
        return {{.Threshold = at[0], .HasWheelSpin = true}, {at[1], 500},
                {.Threshold = at[2], .HasWheelSpin = true}, {at[3], 2'000},
                {.Threshold = at[4], .HasWheelSpin = true}, {.Threshold = at[5], .GiftboxTier1Tickets = 1}};
    };
    const UniversalEventAnalytics stagesOnly{.ItemReceived = false};
    // An entry without a condition, such as the candy canes, earns from any won game.
    return {
        {VALENTINES_HEART_COLLECTION,
         "UI/Events/HeartCollection/HeartCollectionEventDialog",
         14,
         {{5, 8'000}, {10, 12'000}, {14, 0, "ring_love"}},
         {},
         named("HeartCollection")},
        {CHRISTMAS_CANDYCANE_COLLECTION,
         "UI/Events/CandyCane/CandyCaneEventDialog",
         20,
         {{20, 1'000}, {40, 2'000}, {60, 5'000}, {80, 10'000}, {100, 0, "ring_christmas"}}},
        {EASTER_EGG_COLLECTION,
         "UI/Events/EggCollection/EggCollectionEventDialog",
         5,
         {{5, 0, "ring_easter"}},
         {},
         named("EggCollection")},
        {DICE_MADNESS_COLLECTION, "UI/Events/DiceMadness/DiceMadnessEventDialog", 6'000,
         ladder({500, 1'500, 2'500, 3'500, 4'500, 6'000}), stagesOnly, never},
        {LUCKY_SEVEN_COLLECTION, "UI/Events/LuckySeven/LuckySevenEventDialog", 8'500,
         ladder({200, 400, 600, 800, 1'000, 1'200}), stagesOnly, never},
        {DOUBLE_BLAST_COLLECTION, "UI/Events/DoubleBlast/DoubleBlastEventDialog", 8'500,
         ladder({200, 400, 800, 1'200, 1'600, 2'000}), stagesOnly, never},
    };
}

UniversalEventManager::UniversalEventManager(Rules given)
    : rules(std::move(given)) {
    int last = 0;
    // Each threshold is compared with the one before, starting from 0: 5, 10, 14 passes, while 5,
    // 5 or a first threshold of 0 throws.
    for (const UniversalEventTier& tier : rules.tiers)
        if (std::exchange(last, tier.Threshold) >= tier.Threshold)
            throw std::invalid_argument("Tiers must be in ascending order");
}

void UniversalEventManager::Inject(Container& c) {
    c(mainServer, calendar);
}

void UniversalEventManager::Initialize() {
    // A calendar change can bring an event into view, so its progress is fetched even while it is
    // still upcoming.
    calendar->OnGameEventInfoChanged.Subscribe(this, [this] {
        if (IsEventActiveOrUpcoming())
            ReceiveEventProgressRequest();
    });
}

void UniversalEventManager::LoggedIn(const std::string& userId) {
    const bool isSamePlayer = std::exchange(owner, userId) == userId;
    // Progress and a pending earning belong to one player and must not pass to the next, or the
    // repeat would credit the wrong account.
    if (!isSamePlayer) {
        CachedState = nullptr;
        lostEarning.reset();
    } else if (CachedState && IsEventActive()) // an answer may have been lost with the connection
        mainServer->RunAfterAuthentication({this, [this] { ReceiveEventProgressRequest(); }});
}

bool UniversalEventManager::IsClaimed(int stage) const {
    return CachedState && std::ranges::count(CachedState->ClaimedRewardStages, stage) > 0;
}

// Without a state nothing is claimable. With 11 hearts and stage 0 claimed, stage 1 (threshold 10)
// is ready, so coins are reported; the trophy at 14 is not.
bool UniversalEventManager::HasToClaim(bool (UniversalEventTier::*contains)() const) const {
    for (int stage = 0; CachedState && stage < GetTotalTiers(); ++stage)
        if (!IsClaimed(stage) && GetTier(stage).Threshold <= CachedState->TotalCollectedItems &&
            std::invoke(contains, GetTier(stage)))
            return true;
    return false;
}

bool UniversalEventManager::HasRewardToClaim() const {
    return HasCoinsToClaim() || HasTrophyToClaim() || HasWheelSpinToClaim() || HasGiftboxesToClaim();
}

// An answer without a state leaves the previous one in place, and a new one is made if there was
// none. CachedState is therefore never null after this call, which the callers rely on when they
// dereference it.
const EventUserState& UniversalEventManager::Keep(const Shared<EventUserState>& state) {
    if (state || !CachedState)
        CachedState = state ? state : Shared<EventUserState>::New();
    return *CachedState;
}

void UniversalEventManager::ReceiveEventProgressRequest(Callback<const EventUserState&> onSuccess, Callback<> onFail) {
    collect_records::GetUserStateReq request;
    request.GameEvent = rules.kind;
    mainServer->CollectForRewardsEventService->GetUserState(request)
        .SetTarget(this)
        .OnComplete([this, onSuccess](const collect_records::GetUserStateRes& answer) {
            onSuccess(Keep(answer.UserState));
            OnStateReceived.RaiseGuarded("state of an event", *CachedState);
            // Comes after Keep because it compares against the total that has just arrived.
            RepeatLostEarning();
        })
        .OnFailed(std::move(onFail));
}

void UniversalEventManager::RepeatLostEarning() {
    // Emptied before the resend, so one failure leads to at most one repeat; if that fails too, it
    // is recorded afresh.
    const std::optional<Earning> lost = std::exchange(lostEarning, std::nullopt);
    // If the total was 12 when the request was sent and is still 12, the points did not count and
    // are sent again. Any other total is taken to mean that they did.
    if (lost && lost->before == CachedState->TotalCollectedItems && IsEventActive())
        SendEarnCollectionItemRequest(lost->points);
}

void UniversalEventManager::SendEarnCollectionItemRequest(int points, Callback<const EventUserState&> onSuccess,
                                                          Callback<> onFail) {
    // Once the last threshold is reached, the call fails without asking the server. Before the
    // first state the total is unknown, so the request goes out.
    if (CachedState && CachedState->TotalCollectedItems >= TotalLimit())
        return onFail();
    collect_records::EarnItemsReq request;
    request.GameEvent = rules.kind;
    request.Points = points;
    // Taken when sending, since the cached total may have moved by the time a failure is reported.
    const int before = CachedState ? static_cast<int>(CachedState->TotalCollectedItems) : 0;
    mainServer->CollectForRewardsEventService->EarnItems(request)
        .SetTarget(this)
        .OnComplete([this, onSuccess](const collect_records::EarnItemsRes& answer) {
            // A refusal arrives here too: onSuccess then still runs with the state, but
            // OnCollectionItemReceived is not raised, so EventEarnings does not count it.
            const bool earned = answer.Result == collect_records::EarnItemResult::SUCCESS;
            onSuccess(Keep(answer.UserState));
            if (earned)
                OnCollectionItemReceived.RaiseGuarded("item of an event", *CachedState);
            if (rules.analytics.ItemReceived)
                Analytics::Event(EnumName(rules.kind) + "_ItemReceived", {{"Success", earned}});
            OnStateReceived.RaiseGuarded("state of an event", *CachedState);
        })
        .OnFailed([this, points, before, onFail] {
            // The failure does not tell whether the server counted the points, so they are not
            // resent until a progress answer settles it.
            lostEarning = Earning{points, before};
            onFail();
        });
}

void UniversalEventManager::ClaimRequest(int stage, Callback<const UniversalEventTier&> onSuccess, Callback<> onFail) {
    // A stage outside the list throws here, before anything is sent.
    const UniversalEventTier& tier = GetTier(stage);
    collect_records::ClaimRewardReq request;
    request.GameEvent = rules.kind;
    request.RewardStage = stage;
    if (tier.CoinsEarned != 0)
        request.RewardCoinAmount = tier.CoinsEarned;
    if (tier.ContainsTrophy())
        request.RewardTrophyId = tier.TrophyId;
    request.HasRewardSpin = tier.HasWheelSpin;
    request.RewardGiftboxTier1Tickets = tier.GiftboxTier1Tickets;
    // A stage pays once. Refused because it has paid, it was claimed here, and the first answer was lost.
    const auto isPaid = std::make_shared<bool>(false);
    // The value of before is fixed when the lambda is made, ahead of sending. A refusal for a
    // stage that was unclaimed then and is claimed now counts as paid; if it was already claimed,
    // it remains a refusal.
    const auto take = [=, this, before = IsClaimed(stage)](const collect_records::ClaimRewardRes& answer) {
        Keep(answer.UserState);
        *isPaid = answer.ClaimSucceeded || (!before && IsClaimed(stage));
        if (*isPaid) {
            OnRewardClaimed.RaiseGuarded("reward of an event", *CachedState, tier);
            if (rules.analytics.StageClaimed)
                Analytics::Event(EnumName(rules.kind) + "_Claim", {{"Stage", stage}});
        }
        OnStateReceived.RaiseGuarded("state of an event", *CachedState);
    };
    // Reads the verdict that take leaves in the shared flag, so take has to run first. A refusal
    // ends in onFail, just like a failed request.
    const auto completed = [=] { *isPaid ? onSuccess(tier) : onFail(); };
    // A retry can reach the server after the first attempt has already paid, which is the case
    // that take allows for.
    mainServer->SendChange(
        mainServer->CollectForRewardsEventService->ClaimReward(request).SetTimeout(30).RetryUponLoss(),
        {.take = take, .onComplete = completed, .onFail = onFail});
}

}
