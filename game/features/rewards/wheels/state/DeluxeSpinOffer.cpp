/*
 * Works out which paid wheel tier is on offer, what it pays and when the offer ends, and turns
 * bought tickets into claims. The tier follows from the last paid claim in the shared wheel
 * representation, so storing a claim's answer there moves the offer at the next call. A running
 * spinomania stretches the look-back for that claim and sets the end time. Purchases come in
 * through the store's event, update the player's wheel info and then reach a handler, so
 * Initialize has to run before a purchase succeeds.
 */
#include "game/features/rewards/wheels/state/DeluxeSpinOffer.h"
#include "game/features/rewards/shared/Tickets.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

void SpinTheWheelDeluxeManager::Inject(Container& c) {
    c(manager, wheels, calendar);
}

// Looks for a paid claim within the offer window, or since the event's start if that lies further
// back, and goes one tier above it. With six price steps and a limit of 4, a last tier of 2 gives
// 3, and 4 stays 4. Without such a claim the tier is 0.
int SpinTheWheelDeluxeManager::CurrentWheelTier() const {
    DateTime since = DateTime::UtcNow() - TimeToExpire();
    if (const Shared<GameEvent> event = TryGetSpinomania())
        since = std::min(since, UtcMoment(event->StartTimestampUTC));
    const std::optional<int> last = manager->DidClaimPaidWheelRecently(since);
    // The cap of 1000 keeps the +1 from overflowing; the max turns the -1 that clamping yields for
    // an empty price list into 0.
    return last ? std::max(0, ClampWheelTier(std::min(*last, 1000) + 1)) : 0;
}

// Bounds the tier from above only: a negative tier passes through, and an empty price list gives
// -1.
int SpinTheWheelDeluxeManager::ClampWheelTier(int tier) const {
    const int highest = IsSpinomania()
        ? FirebaseRemote::Int(FirebaseRemoteKeys::MaxEnabledSpinTheWheelTier_Spinomania, 5)
        : FirebaseRemote::Int(FirebaseRemoteKeys::MaxEnabledSpinTheWheelTier_Normal, 4);
    return std::min({tier, highest, static_cast<int>(wheels->Tiers().PaidWheelPriceStepsForTiers.size()) - 1});
}

std::vector<SpinTheWheelDeluxeManager::PriceStep> SpinTheWheelDeluxeManager::PriceStepList() const {
    std::vector<PriceStep> steps;
    for (const auto& step : wheels->Tiers().PaidWheelPriceStepsForTiers) {
        steps.emplace_back().ProductId = step->ProductId;
        steps.back().EarningsMultiplier = step->Multiplier;
    }
    return steps;
}

SpinTheWheelDeluxeManager::PriceStep SpinTheWheelDeluxeManager::GetPriceStep(int tier) const {
    // With an empty price list the clamped -1 makes at() throw. The list is built afresh for each
    // call, so the sale factor below never piles up in the stored steps.
    PriceStep step = PriceStepList().at(ClampWheelTier(tier));
    step.EarningsMultiplier = step.EarningsMultiplier * manager->GetEarningMultiplier(tier);
    return step;
}

Shared<GameEvent> SpinTheWheelDeluxeManager::TryGetSpinomania() const {
    return calendar->FindFirstActiveEvent(&IsEventSpinomania);
}

// The tier limit, the look-back and the end time all hang on this list, so a new event kind has no
// effect on the offer until it is added here.
bool SpinTheWheelDeluxeManager::IsEventSpinomania(GameEventId kind) {
    using enum GameEventId;
    static constexpr GameEventId kinds[] = {SPINOMANIA,
                                            SPINOMANIA_HALLOWEEN,
                                            SPINOMANIA_BLACK_FRIDAY,
                                            SPINOMANIA_CHRISTMAS,
                                            SPINNING_FRENZY,
                                            SPINSANITY,
                                            SPINSANITY_CAPPED,
                                            SPIN_MYSTERY,
                                            SPINOMANIA_WILD_SPINS,
                                            SPINOMANIA_TREASURE_WHEELS,
                                            SPINOMANIA_WHEELS_ON_FIRE};
    return std::ranges::count(kinds, kind) > 0;
}

TimeSpan SpinTheWheelDeluxeManager::TimeToExpire() {
    return TimeSpan::FromMinutes(
        FirebaseRemote::Int(FirebaseRemoteKeys::SpinTheWheelOffer_MinutesToExpire, DEFAULT_MINUTES_TO_EXPIRE));
}

// An active event decides alone. Otherwise the paid claim's window comes first, then the free
// one's, then the last refill's. With 15 minutes, a paid claim at 12:00 and a free one at 12:05,
// the answer at 12:10 is 12:15; from 12:15 on it is 12:20.
DateTime SpinTheWheelDeluxeManager::SpinOfferEndTime() const {
    if (const Shared<GameEvent> event = TryGetSpinomania())
        return UtcMoment(event->EndTimestampUTC);
    const UserWheelInfo& user = wheels->User();
    if (!user.PaidWheelState || !user.FreeWheelState) {
        Log::Error("SpinTheWheelRepresentation state not set when trying to get spin offer end time.");
        return {};
    }
    const auto windowAfter = [](std::int64_t ticks) {
        return UtcMoment(UtcMoment(ticks).Ticks() + TimeToExpire().Ticks());
    };
    for (const std::int64_t claimed :
         {user.PaidWheelState->LastClaimTimeTicks, user.FreeWheelState->LastClaimTimeTicks})
        if (windowAfter(claimed) > DateTime::UtcNow())
            return windowAfter(claimed);
    // May lie in the past, which CanShow reads as no offer. A missing or unreadable refill time
    // counts as 0 ticks.
    return windowAfter(ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(LAST_SPIN_REFILL_KEY)).value_or(0));
}

void SpinTheWheelDeluxeManager::RefillRemainingOfferTime() {
    KivoPlayerPrefs::SetString(LAST_SPIN_REFILL_KEY, std::to_string(DateTime::UtcNow().Ticks()));
}

void SpinTheWheelDeluxeClaim::Inject(Container& c) {
    c(store, manager, wheels);
}

void SpinTheWheelDeluxeClaim::Initialize() {
    store->OnPurchaseSuccess.Subscribe(
        this, [this](const std::string&, const ProcessPurchaseRes& answer) { Purchased(answer); });
}

void SpinTheWheelDeluxeClaim::ClaimDeluxeSpin(int tier, Callback<const ClaimWheelRes&> onComplete, Callback<> onFail) {
    if (manager->HasTicketsForTier(tier))
        return manager->ClaimPaidWheel(tier, std::move(onComplete), std::move(onFail));
    Log::Error(Format("ClaimDeluxeSpin called without tickets for tier {0}", tier));
    onFail();
}

void SpinTheWheelDeluxeClaim::ClaimAll() {
    if (!wheels->User().PaidWheelState)
        return;
    for (const auto& [tier, count] : TicketsByTier(wheels->User().PaidWheelState->TiersToTicketCountMap))
        for (int i = 0; i < count; ++i)
            ClaimDeluxeSpin(tier);
}

void SpinTheWheelDeluxeClaim::Purchased(const ProcessPurchaseRes& answer) {
    // The store reports other purchases here too; those without wheel tickets end at this point.
    if (!FirstTierWithTickets(answer.SpinTheWheelPaidTierToTickets))
        return;
    if (Origin() == WheelOrigin::AFTER_COIN_IAP || Origin() == WheelOrigin::AFTER_OFFER_IAP)
        Analytics::Event("DeluxeSpinTheWheelTicketPurchased_AfterIAP");
    else if (Origin() == WheelOrigin::NONE)
        Log::Error("No origin set for premium wheel claim.");
    Analytics::Event("DeluxeSpinTheWheelTicketPurchased");
    // The new tickets have to be stored before the handler is notified, or it would look at the
    // old counts.
    if (answer.ExtraInfo)
        wheels->SetUserInfo(answer.ExtraInfo->UserWheelInfoAfterPurchase);
    Run::NextFrame({this, [this] { NotifyPurchaseHandler(); }});
}

}
