/*
 * Runs the free and the paid wheels: it checks tickets, draws a field, books the coins and passes
 * the field on for frenzy points. Rewards add free spins and sales add paid ones to the player's
 * Wheels record, which the claims use up. A paid spin is handled entirely in ClaimPaidWheel, while
 * a free one goes through SpinFreeWheel, which takes no ticket itself because it also serves
 * callers outside the class. WheelsOf turns the record into what the game sees and so has to be
 * called after the changes.
 */
#include "protocol/server/SpinTheWheelService.h"

#include "devserver/Pages.h"
#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/rewards/RewardGames.h"
#include "devserver/store/Products.h"

namespace kivo::devserver {

namespace wheel = DataMainServer::SpinTheWheelService;

namespace {

// The game shows the first five twice, so the rare ones come last.
constexpr struct {
    // One row serves both wheels, and the chances add up to 100. A free spin is worth 1,275 coins
    // on average, a paid one 17,790 before its multiplier. The row's position is also the slot
    // that OweFrenzyPoints looks up in its own list of points, so a new order here needs the same
    // one there.
    std::int64_t free, paid;
    double chance;
} wheelFields[] = {{500, 10'000, 26},   {1'000, 15'000, 20}, {750, 12'000, 22},   {2'000, 25'000, 11},
                   {1'500, 20'000, 14}, {3'000, 40'000, 5},  {10'000, 100'000, 2}};
constexpr int wheelMultipliers[] = {1, 3, 6, 13, 28, 75};
constexpr float blackFridayFactor = 1.2f;

struct WheelClaims {
    // UTC ticks; 0 means never claimed, which WheelsOf reports as DidEverClaim being false.
    std::int64_t last = 0;
    int tier = 0;
    KIVO_KEPT(WheelClaims, last, tier)
};

struct Wheels {
    int freeSpins = 0;
    std::map<int, int> paidSpins;
    WheelClaims free, paid;
    std::string spinsanity;
    // Tier 0 is a real wheel, so -1 stands for no paid spin in this event yet.
    int highestInSpinsanity = -1;
    KIVO_KEPT(Wheels, freeSpins, paidSpins, free, paid, spinsanity, highestInSpinsanity)
};

// One setting for the whole world, not for a player; a negative field leaves the draw to chance.
struct RiggedWheel {
    int field = -1;
};

int DrawField(World& world) {
    // A number beyond the list wraps around: 9 stops at field 2 of the seven.
    if (const int rigged = world.Get<RiggedWheel>().field; rigged >= 0)
        return rigged % std::ssize(wheelFields);
    std::vector<double> chances;
    for (const auto& field : wheelFields)
        chances.push_back(field.chance);
    return std::discrete_distribution<int>(chances.begin(), chances.end())(world.random);
}

struct LastSale {
    std::int64_t end = 0;
};
const WhenEventEnds saleEnds([](World& world, const GameEvent& event) {
    if (event.EventId == GameEventId::SPINOMANIA_BLACK_FRIDAY)
        world.Get<LastSale>().end = World::UtcTicks();
});

// A spin that was ordered during the sale keeps its factor, though a lost connection may hold it up.
bool CountsAsSale(World& world, Player& player) {
    // Ten minutes in ticks of 100 nanoseconds. The result, 6,000,000,000, doesn't fit 32 bits,
    // hence the LL.
    constexpr std::int64_t mostDelay = 10LL * 60 * 10'000'000;
    // An end that lay ahead of the clock would make the difference below negative, and that would
    // count as a sale until the clock caught up.
    World::BringWithin(0, world.Get<LastSale>().end);
    return RunningEvent(world, player, GameEventId::SPINOMANIA_BLACK_FRIDAY) ||
        World::UtcTicks() - world.Get<LastSale>().end < mostDelay;
}

class SpinTheWheel : public Service<DevServer::MainServer::SpinTheWheelServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        auto& tiers = answer.SpinTheWheelFullInfo.Edit().TiersInfo.Edit();
        for (const auto& field : wheelFields) {
            wheel::WheelReward prize;
            prize.Coins = field.free;
            tiers.BaseFreeRewardsList.push_back(prize);
            prize.Coins = field.paid;
            tiers.BasePaidWheelRewardsList.push_back(prize);
        }
        for (int tier = 0; tier < std::ssize(wheelMultipliers); ++tier) {
            wheel::PriceStep step;
            step.Multiplier = wheelMultipliers[tier];
            step.ProductId = PaidSpinProduct(tier);
            tiers.PaidWheelPriceStepsForTiers.push_back(step);
        }
        // Must run before WheelsOf, or the log-in would still describe the previous event.
        NoteSpinsanity();
        answer.SpinTheWheelFullInfo->UserWheelInfo = WheelsOf(GetPlayer());
        answer.SpinTheWheelBaseSpinTickets = Mine().freeSpins;
    }

    wheel::ClaimWheelRes ClaimFreeWheel(const wheel::ClaimFreeWheelReq& request) override {
        if (Mine().freeSpins < 1)
            throw std::runtime_error("no free spin is left");
        // Throws for a multiplier other than 1 or 2, and as the ticket is only taken afterwards,
        // such a request costs nothing. The last argument means that these spins earn no frenzy
        // points.
        const SpunPrize prize = SpinFreeWheel(GetWorld(), GetPlayer(), request.EarningsMultiplier, false);
        --Mine().freeSpins;
        return Answer(prize);
    }

    wheel::ClaimWheelRes ClaimPaidWheel(const wheel::ClaimPaidWheelReq& request) override {
        Wheels& mine = Mine();
        const int tier = request.Tier;
        if (!mine.paidSpins.contains(tier) || mine.paidSpins[tier] < 1)
            throw std::runtime_error("no ticket for this wheel");
        // The game lays out its prizes by the factor that it names.
        const float factor = request.EarningsMultiplier > 1 ? blackFridayFactor : 1;
        // The request only says whether the sale applies: anything above 1 becomes 1.2. Tier 0 is
        // never on sale. The check stands before the ticket is taken, so a refused spin leaves it
        // in place.
        if (factor > 1 && (tier < 1 || !CountsAsSale(GetWorld(), GetPlayer())))
            throw std::runtime_error("no sale runs");

        --mine.paidSpins[tier];
        mine.paid = {World::UtcTicks(), tier};
        // A new event first sets the highest tier back to -1, then this spin counts. Spins of
        // tiers 0, 2 and 1 leave it at 2.
        if (NoteSpinsanity())
            mine.highestInSpinsanity = std::max(mine.highestInSpinsanity, tier);
        const int field = DrawField(GetWorld());
        const std::int64_t base = wheelFields[field].paid;
        // In the sale, tier 2 gives 6 * 1.2 = 7.2, and a base of 12,000 pays 86,400. The cast to
        // whole coins drops the fraction, so another way of rounding the multiplier can change a
        // prize by one coin.
        const auto multiplier = static_cast<float>(wheelMultipliers[tier] * static_cast<double>(factor));
        const auto paid = static_cast<std::int64_t>(base * static_cast<double>(multiplier));
        ChangeCoins(GetPlayer(), paid, DataMainServer::CoinChangeReason::SPIN_THE_WHEEL);
        OweFrenzyPoints(GetWorld(), GetPlayer(), field, tier);
        return Answer({base, paid});
    }

    wheel::DEBUG_SetLastClaimedWheelRes
    DEBUG_SetLastClaimedWheel(const wheel::DEBUG_SetLastClaimedWheelReq& request) override {
        Mine().paid = {World::UtcTicks(), request.Tier};
        wheel::DEBUG_SetLastClaimedWheelRes answer;
        answer.UserWheelInfo = WheelsOf(GetPlayer());
        return answer;
    }

    wheel::DEBUG_ResetUserWheelRes DEBUG_ResetUserWheel(const wheel::DEBUG_ResetUserWheelReq&) override {
        // Clears the whole record, unused tickets and the state of the capped event included.
        Mine() = {};
        wheel::DEBUG_ResetUserWheelRes answer;
        answer.UserWheelInfo = WheelsOf(GetPlayer());
        return answer;
    }

    Wheels& Mine() const { return GetPlayer().Get<Wheels>(); }

    // Only the capped event lets a player climb one tier at a time.
    bool NoteSpinsanity() const {
        const Shared<GameEvent> event = RunningEvent(GetWorld(), GameEventId::SPINSANITY_CAPPED);
        // The Guid stays on record after the event has ended, so the highest tier is still shown
        // and is only reset when an event with another Guid runs.
        if (event && Mine().spinsanity != event->Guid) {
            Mine().spinsanity = event->Guid;
            Mine().highestInSpinsanity = -1;
        }
        return static_cast<bool>(event);
    }

    wheel::ClaimWheelRes Answer(SpunPrize prize) const {
        wheel::ClaimWheelRes answer;
        answer.ChosedBaseReward.Edit().Coins = prize.base;
        answer.ClaimedReward.Edit().Coins = prize.paid;
        answer.UserWheelInfo = WheelsOf(GetPlayer());
        return answer;
    }
};

const MainService<SpinTheWheel> spinTheWheel;

const Payer freeSpinPayer([](Player& player, const Reward& reward, ClaimRewardRes&) {
    // WheelsOf doesn't carry this number; the log-in sends it in a field of its own.
    if (reward.BaseSpinTheWheelSpinTickets > 0)
        player.Get<Wheels>().freeSpins += reward.BaseSpinTheWheelSpinTickets;
});

const Seller paidSpinSeller([](Sale& sale) {
    for (const auto* spins : {&sale.item.SpinTheWheelPaidTierToTickets, &sale.declared.SpinTheWheelPaidTierToTickets})
        for (const auto& [tier, count] : *spins) {
            // Given first, so that the state put into the answer below already counts the new
            // tickets.
            GivePaidSpins(sale.player, tier, count);
            sale.answer.SpinTheWheelPaidTierToTickets[tier] = count;
            sale.answer.ExtraInfo.Edit().UserWheelInfoAfterPurchase = WheelsOf(sale.player);
        }
});

const Page rigWheel("/debug/wheel/rig",
                    "every wheel stops at this prize of its list: ?field=6; without, chance decides",
                    [](World& world, const HttpRequest& request) {
                        world.Get<RiggedWheel>().field = static_cast<int>(QueryNumber(request, "field", -1));
                    });

}

std::string PaidSpinProduct(int tier) {
    if (tier < 0 || tier >= std::ssize(wheelMultipliers))
        throw std::out_of_range("there is no such wheel");
    // Products count from 1: tier 0 is ticket 1, tier 5 is ticket 6.
    return "pelrando.deluxespinticket" + std::to_string(tier + 1);
}

void GivePaidSpins(Player& player, int tier, int count) {
    // Called for its exception alone. It keeps the keys of paidSpins valid as indexes into
    // wheelMultipliers, which ClaimPaidWheel relies on.
    PaidSpinProduct(tier);
    player.Get<Wheels>().paidSpins[tier] += count;
}

wheel::UserWheelInfo WheelsOf(Player& player) {
    const Wheels& mine = player.Get<Wheels>();
    const auto state = [](const WheelClaims& claims) {
        wheel::WheelStateInfo info;
        info.LastClaimTimeTicks = claims.last;
        info.LastClaimedTier = claims.tier;
        info.DidEverClaim = claims.last != 0;
        return info;
    };
    wheel::UserWheelInfo info;
    info.FreeWheelState = state(mine.free);
    info.PaidWheelState = state(mine.paid);
    info.TiersToTicketCountMap.Edit();
    for (const auto& [tier, count] : mine.paidSpins)
        info.TiersToTicketCountMap[tier] = count;
    // The answer holds the ticket counts twice, so this copy must follow the loop that fills them.
    info.PaidWheelState->TiersToTicketCountMap = info.TiersToTicketCountMap;
    // Left out until the player has been seen during a capped event.
    if (!mine.spinsanity.empty()) {
        info.SpinsanityState.Edit().LastKnownSpinsanityEventId = mine.spinsanity;
        info.SpinsanityState->HighestClaimedPaidTier = mine.highestInSpinsanity;
    }
    return info;
}

std::vector<std::int64_t> FreeWheelPrizes() {
    std::vector<std::int64_t> prizes;
    for (const auto& field : wheelFields)
        prizes.push_back(field.free);
    return prizes;
}

SpunPrize SpinFreeWheel(World& world, Player& player, double multiplier, bool earnsFrenzyPoints) {
    // Checked before the draw, so a bad multiplier changes nothing. Field 3 counted twice pays
    // 2,000 * 2 = 4,000.
    if (multiplier != 1 && multiplier != 2)
        throw std::invalid_argument("a spin counts once or twice");
    const int field = DrawField(world);
    const SpunPrize prize{wheelFields[field].free, static_cast<std::int64_t>(wheelFields[field].free * multiplier)};
    player.Get<Wheels>().free = {World::UtcTicks(), 0};
    ChangeCoins(player, prize.paid, DataMainServer::CoinChangeReason::SPIN_THE_WHEEL);
    if (earnsFrenzyPoints)
        OweFrenzyPoints(world, player, field, std::nullopt);
    return prize;
}

}
