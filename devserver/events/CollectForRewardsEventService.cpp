/*
 * Runs the events in which players collect items and get rewards at certain totals. Each player
 * has one record for each kind of event, bound to one occurrence by its Guid; CollectedBy turns it
 * to the next occurrence and the next day. EarnItems raises the totals, and PayStage pays a stage
 * on a claim. When an event ends, and at the server's start, SettleCollections pays what was
 * reached but not claimed, which has to happen before the record turns to a new occurrence.
 */
#include "protocol/server/CollectForRewardsEventService.h"

#include "devserver/Pages.h"
#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/events/WonGames.h"

namespace kivo::devserver {

namespace collect = DataMainServer::CollectForRewardsEvent;

namespace {

// The total at which a stage is reached, and what it pays. What isn't named pays nothing.
struct CollectStage {
    int items, coins = 0, spins = 0, giftboxes = 0;
    const char* trophy = "";
};

// How much can be collected in a day and in one call. The last stage also sets the limit for the
// total, so stages must be in ascending order and not empty.
struct CollectRules {
    int aDay;
    std::vector<CollectStage> stages;
    int atOnce = 1; // a won game brings one item
};

// Spins and coins take turns, and a giftbox comes last. For DICE_MADNESS_COLLECTION, 500 points
// bring a spin, 1'500 bring 500 coins and 6'000 the giftbox.
std::vector<CollectStage> PointLadder(std::array<int, 6> at) {
    return {{at[0], 0, 1}, {at[1], 500}, {at[2], 0, 1}, {at[3], 2'000}, {at[4], 0, 1}, {at[5], 0, 0, 1}};
}

// The game has the same table. What it names as a stage's reward counts for nothing here.
const CollectRules& RulesOfCollection(GameEventId kind) {
    using enum GameEventId;
    static const std::map<GameEventId, CollectRules> all{
        {VALENTINES_HEART_COLLECTION, {14, {{5, 8'000}, {10, 12'000}, {14, 0, 0, 0, "ring_love"}}}},
        {CHRISTMAS_CANDYCANE_COLLECTION,
         {20, {{20, 1'000}, {40, 2'000}, {60, 5'000}, {80, 10'000}, {100, 0, 0, 0, "ring_christmas"}}}},
        {EASTER_EGG_COLLECTION, {5, {{5, 0, 0, 0, "ring_easter"}}}},
        {DICE_MADNESS_COLLECTION, {6'000, PointLadder({500, 1'500, 2'500, 3'500, 4'500, 6'000}), 6'000}},
        {LUCKY_SEVEN_COLLECTION, {8'500, PointLadder({200, 400, 600, 800, 1'000, 1'200}), 8'500}},
        {DOUBLE_BLAST_COLLECTION, {8'500, PointLadder({200, 400, 800, 1'200, 1'600, 2'000}), 8'500}},
    };
    // Throws for a kind that isn't a collection. Callers use this as their check.
    return all.at(kind);
}

// What a player has in one kind of event: the Guid of the occurrence it belongs to, the totals,
// the day that today counts for, and the numbers of the paid stages.
struct CollectedItems {
    std::string event;
    int total = 0, today = 0;
    std::int64_t day = 0;
    std::vector<int> claimed;
    KIVO_KEPT(CollectedItems, event, total, today, day, claimed)
};

struct CollectedInEvents {
    std::map<GameEventId, CollectedItems> byKind;
    KIVO_KEPT(CollectedInEvents, byKind)
};

// An ended event's state stays until its next turn: a claim that was on its way learns that it is paid.
CollectedItems& CollectedBy(Player& player, GameEventId kind) {
    // Only for its check: without it, the next line would create a record for a kind without
    // rules.
    RulesOfCollection(kind);
    CollectedItems& mine = player.Get<CollectedInEvents>().byKind[kind];
    // Another Guid means a new occurrence, and everything starts from nothing, the paid stages
    // too. If no event runs, the old record is kept.
    if (const auto event = RunningEvent(player.world, kind); event && event->Guid != mine.event)
        mine = {.event = event->Guid};
    // Stores the current day and compares the one before it. If the record says day 100 and it is
    // day 101, the day's count goes back to 0; the total stays.
    if (const std::int64_t today = World::Today(); std::exchange(mine.day, today) < today)
        mine.today = 0;
    return mine;
}

// Each stage once, when it is reached.
bool PayStage(Player& player, GameEventId kind, int number) {
    // at() throws for a stage that doesn't exist.
    const CollectStage& stage = RulesOfCollection(kind).stages.at(number);
    // Takes the record as it is. CollectedBy could turn it to a new occurrence and so wipe out
    // what SettleCollections still has to pay.
    CollectedItems& mine = player.Get<CollectedInEvents>().byKind[kind];
    if (mine.total < stage.items || std::ranges::count(mine.claimed, number) > 0)
        return false;
    // Marked before it is paid, so that the same stage can't be paid again.
    mine.claimed.push_back(number);
    Reward reward;
    reward.CoinReward.Edit().CoinAmount = stage.coins;
    reward.CoinReward->CoinChangeReason = DataMainServer::CoinChangeReason::GAMEEVENT_BONUS_REWARD;
    reward.BaseSpinTheWheelSpinTickets = stage.spins;
    reward.GiftboxTier1TicketsReward = stage.giftboxes;
    reward.Trophy = stage.trophy;
    Pay(player, reward);
    return true;
}

// Pays what was reached in events that are over, and not collected: the menu leads there no more.
void SettleCollections(World& world) {
    for (const auto& player : world.Players())
        for (const auto& [kind, mine] : player->Get<CollectedInEvents>().byKind) {
            const Shared<GameEvent> running = RunningEvent(world, kind);
            // Passes over residents, records that never belonged to an event, and those whose
            // event still runs.
            if (player->isResident || mine.event.empty() || (running && running->Guid == mine.event))
                continue;
            // Tries all stages, as PayStage refuses those not reached or paid before. Settling
            // twice therefore pays nothing twice. PayStage finds the record under a key that
            // exists, so the loop over byKind stays valid.
            for (int stage = 0; stage < std::ssize(RulesOfCollection(kind).stages); ++stage)
                PayStage(*player, kind, stage);
        }
}

const WhenEventEnds collectionEnds([](World& world, const GameEvent&) { SettleCollections(world); });
// Catches events that ended while the server was down.
const AtStart settleOldCollections(SettleCollections);

class CollectForRewards : public Service<DevServer::MainServer::CollectForRewardsEventServiceHandler> {
    collect::GetUserStateRes GetUserState(const collect::GetUserStateReq& request) override {
        return WithState(collect::GetUserStateRes(), request.GameEvent);
    }

    // Testers send this call, too, so it asks for no won game: the day's limit is what bounds it.
    collect::EarnItemsRes EarnItems(const collect::EarnItemsReq& request) override {
        if (!RunningEvent(GetWorld(), GetPlayer(), request.GameEvent) || request.Points < 1)
            throw std::runtime_error("nothing can be collected");
        const CollectRules& rules = RulesOfCollection(request.GameEvent);
        CollectedItems& mine = CollectedBy(GetPlayer(), request.GameEvent);
        // The smallest of four limits counts. With 5'500 points today and in total in
        // DICE_MADNESS_COLLECTION, a call with 700 brings only 500, as the day and the last stage
        // both end at 6'000.
        const int earned = std::min({static_cast<int>(request.Points), rules.atOnce, rules.aDay - mine.today,
                                     rules.stages.back().items - mine.total});
        collect::EarnItemsRes answer;
        // The same result is given when the last stage is reached, even if the day has room left.
        if (earned < 1)
            answer.Result = collect::EarnItemResult::DAILY_LIMIT_REACHED;
        // The number can be negative, because the debug page may set totals beyond the limits.
        // Nothing is taken away then.
        mine.total += std::max(earned, 0);
        mine.today += std::max(earned, 0);
        return WithState(answer, request.GameEvent);
    }

    collect::ClaimRewardRes ClaimReward(const collect::ClaimRewardReq& request) override {
        CollectedBy(GetPlayer(), request.GameEvent); // turns to the running event
        collect::ClaimRewardRes answer;
        answer.ClaimSucceeded = PayStage(GetPlayer(), request.GameEvent, request.RewardStage);
        return WithState(answer, request.GameEvent);
    }

    // Reads the record after the change, so each answer shows the new totals and paid stages.
    template <class Answer> Answer WithState(Answer answer, GameEventId kind) const {
        const CollectedItems& mine = CollectedBy(GetPlayer(), kind);
        auto& state = answer.UserState.Edit();
        state.TotalCollectedItems = mine.total;
        state.DailyCollectedItems = mine.today;
        state.ClaimedRewardStages = mine.claimed;
        return answer;
    }
};

const MainService<CollectForRewards> collectForRewards;

const Page collectPage("/debug/collect", "what everybody has collected: ?kind=EASTER_EGG_COLLECTION&total=5&today=0",
                       [](World& world, const HttpRequest& request) {
                           const auto kind = static_cast<GameEventId>(
                               EnumTableOf(GameEventId()).Find(QueryText(request, "kind")).value());
                           // A number that isn't given counts as 0, so leaving out total sets it
                           // back. The range is limited before the cast to int.
                           const auto number = [&](const char* name) {
                               return static_cast<int>(std::clamp(QueryNumber(request, name, 0), 0.0, 1e6));
                           };
                           // CollectedBy turns each record to the running event first, so the
                           // numbers aren't wiped by the next call. Paid stages stay paid.
                           for (const auto& player : world.Players()) {
                               CollectedBy(*player, kind).total = number("total");
                               CollectedBy(*player, kind).today = number("today");
                           }
                       });

}

}
