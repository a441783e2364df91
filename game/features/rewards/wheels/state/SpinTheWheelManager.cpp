/*
 * Keeps the latest wheel info and answers questions about tiers, tickets, prizes and prices from
 * it. Reads go through Tiers and User, which fall back to empty records, so before the first
 * log-in there are simply no tickets and no prizes. A paid claim checks the tickets, sends the
 * request and stores the answer through SetUserInfo, which tells the listeners of OnInfoChanged.
 * Prices and purchases go to the store by product id.
 */
#include "game/features/rewards/wheels/state/SpinTheWheelManager.h"
#include "game/features/rewards/shared/Tickets.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/clients/SpinTheWheelService.h"

namespace kivo {

namespace wheel_records = DataMainServer::SpinTheWheelService;

namespace {

// The comparison is strict: a claim at exactly the given time doesn't count. DidEverClaim keeps
// the tier of a wheel that was never spun from passing for a real one.
std::optional<int> TierClaimedSince(const Shared<wheel_records::WheelStateInfo>& state, DateTime since) {
    if (state && state->DidEverClaim && since.Ticks() < state->LastClaimTimeTicks)
        return state->LastClaimedTier;
    return std::nullopt;
}

std::vector<std::int64_t> AmountsOf(const std::vector<Shared<wheel_records::WheelReward>>& prizes, int multiplier) {
    std::vector<std::int64_t> amounts;
    for (const auto& prize : prizes)
        amounts.push_back(prize->Coins * multiplier);
    return amounts;
}

}

void SpinTheWheelRepresentation::SetFullInto(const Shared<wheel_records::WheelFullInfo>& info) {
    WheelFullInfo = info;
    OnInfoChanged.RaiseGuarded("change of the wheels");
}

// Without the full info there is no record to put the player's part into, so it is dropped and no
// event is raised.
void SpinTheWheelRepresentation::SetUserInfo(const Shared<UserWheelInfo>& info) {
    if (!info || !WheelFullInfo)
        return;
    WheelFullInfo->UserWheelInfo = info;
    OnInfoChanged.RaiseGuarded("change of the wheels");
}

// The reference points into the current record, so don't hold it across a call that replaces the
// info.
const wheel_records::WheelTiersInfo& SpinTheWheelRepresentation::Tiers() const {
    static const wheel_records::WheelTiersInfo none;
    return WheelFullInfo && WheelFullInfo->TiersInfo ? *WheelFullInfo->TiersInfo : none;
}

const UserWheelInfo& SpinTheWheelRepresentation::User() const {
    static const UserWheelInfo none;
    return WheelFullInfo && WheelFullInfo->UserWheelInfo ? *WheelFullInfo->UserWheelInfo : none;
}

// Claims compare this value before and after to tell whether they counted; with 0 for no state,
// even a first claim shows up as a change.
std::int64_t SpinTheWheelRepresentation::LastFreeClaimTicks() const {
    return User().FreeWheelState ? std::int64_t(User().FreeWheelState->LastClaimTimeTicks) : 0;
}

std::int64_t SpinTheWheelRepresentation::LastPaidClaimTicks() const {
    return User().PaidWheelState ? std::int64_t(User().PaidWheelState->LastClaimTimeTicks) : 0;
}

void SpinTheWheelManager::Inject(Container& c) {
    c(mainServer, calendar, wheels, store, user);
}

std::optional<int> SpinTheWheelManager::DidClaimFreeWheelRecently(DateTime since) const {
    return TierClaimedSince(wheels->User().FreeWheelState, since);
}

std::optional<int> SpinTheWheelManager::DidClaimPaidWheelRecently(DateTime since) const {
    return TierClaimedSince(wheels->User().PaidWheelState, since);
}

std::optional<int> SpinTheWheelManager::HasUnclaimedTicket() const {
    return FirstTierWithTickets(wheels->User().TiersToTicketCountMap);
}

bool SpinTheWheelManager::HasTicketsForTier(int tier) const {
    return TicketsOfTier(wheels->User().TiersToTicketCountMap, tier) > 0;
}

void SpinTheWheelManager::ClaimPaidWheel(int tier, Callback<const ClaimWheelRes&> onSuccess, Callback<> onFail) {
    if (!HasTicketsForTier(tier)) {
        Log::Error(Format("Tried to claim spin the wheel tier {0} without tickets.", tier));
        return onFail();
    }
    wheel_records::ClaimPaidWheelReq request;
    request.Tier = tier;
    request.EarningsMultiplier = GetEarningMultiplier(tier);
    const auto take = [this](const ClaimWheelRes& answer) { wheels->SetUserInfo(answer.UserWheelInfo); };
    // The prizes are captured now because the tiers or the sale may have changed by the time
    // recall runs. An unchanged claim time means that the claim didn't count; if no prize matches
    // the coins gained, the answer carries no reward.
    const auto recall = [this, prizes = GetPaidPrizesWithSale(tier), last = wheels->LastPaidClaimTicks(),
                         gained = CoinsGained(*user)] {
        if (wheels->LastPaidClaimTicks() == last)
            return Shared<ClaimWheelRes>();
        ClaimWheelRes answer;
        if (const auto prize = gained.AsOneOf(prizes))
            answer.ClaimedReward.Edit().Coins = *prize;
        return Shared<ClaimWheelRes>(answer);
    };
    mainServer->SendChange(mainServer->SpinTheWheelService->ClaimPaidWheel(request).RetryUponFailure(1),
                           {take, recall, std::move(onSuccess), std::move(onFail)});
}

std::vector<std::int64_t> SpinTheWheelManager::GetFreePrizesList() const {
    return AmountsOf(wheels->Tiers().BaseFreeRewardsList, 1);
}

std::vector<std::int64_t> SpinTheWheelManager::GetPaidPrizesList(int tier) const {
    const auto& steps = wheels->Tiers().PaidWheelPriceStepsForTiers;
    // Has to come before the clamp, which gives 0 for an empty list and would index a step that
    // isn't there.
    if (steps.empty())
        return {};
    return AmountsOf(wheels->Tiers().BasePaidWheelRewardsList, steps[ClampPaidWheelTier(tier)]->Multiplier);
}

// As the server reckons: the factor in single precision, the product cut off.
std::vector<std::int64_t> SpinTheWheelManager::GetPaidPrizesWithSale(int tier) const {
    const auto& steps = wheels->Tiers().PaidWheelPriceStepsForTiers;
    // Tiers outside the list get the clamped tier's prizes without the sale.
    if (tier < 0 || tier >= std::ssize(steps))
        return GetPaidPrizesList(tier);
    // Applied to tier 0's prizes. A step multiplier of 3 in the Black Friday sale gives about 3.6,
    // so a prize of 1001 becomes 3603.6 and is cut to 3603.
    const auto factor = static_cast<float>(steps[tier]->Multiplier * static_cast<double>(GetEarningMultiplier(tier)));
    std::vector<std::int64_t> amounts = GetPaidPrizesList(0);
    for (std::int64_t& coins : amounts)
        coins = static_cast<std::int64_t>(coins * static_cast<double>(factor));
    return amounts;
}

// Tier 0 is left out of the sale, so its wheel pays the same during the event.
float SpinTheWheelManager::GetEarningMultiplier(int tier) const {
    return tier != 0 && calendar->IsEventActive(GameEventId::SPINOMANIA_BLACK_FRIDAY) ? BLACK_FRIDAY_REWARDS_MULTIPLIER
                                                                                      : 1;
}

std::string SpinTheWheelManager::GetLocalizedPriceOfPaidTier(int tier) const {
    return store->GetLocalizedPriceOfProduct(MapToProductId(ClampPaidWheelTier(tier)));
}

void SpinTheWheelManager::PurchaseTicket(int tier, const std::string& analyticsOrigin) {
    store->PurchaseProduct(MapToProductId(ClampPaidWheelTier(tier)), analyticsOrigin);
}

// With six steps, 9 becomes 5 and -1 becomes 0. The cast to int comes before the subtraction
// because an empty list's unsigned size would wrap around instead of giving -1.
int SpinTheWheelManager::ClampPaidWheelTier(int tier) const {
    return std::max(0, std::min(tier, static_cast<int>(wheels->Tiers().PaidWheelPriceStepsForTiers.size()) - 1));
}

// Checks the upper end only, so callers must clamp negative tiers first, as both do. A tier past
// the sixth product is logged and falls back to the first product.
std::string SpinTheWheelManager::MapToProductId(int tier) {
    using List = IAPProductIdList;
    static constexpr const char* products[] = {List::DeluxeSpinTicket1, List::DeluxeSpinTicket2,
                                               List::DeluxeSpinTicket3, List::DeluxeSpinTicket4,
                                               List::DeluxeSpinTicket5, List::DeluxeSpinTicket6};
    if (tier < std::ssize(products))
        return products[tier];
    Log::Error("Unknown wheel tier " + std::to_string(tier));
    return products[0];
}

}
