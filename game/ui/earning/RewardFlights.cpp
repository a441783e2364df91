/*
 * Sends earned coins and charges flying to counters that were held beforehand. A screen calls
 * HoldCoins or HoldCharges first, then FlyCoins or FlyCharges for each flight; both pack the
 * flight into an Earning and hand it to Fly, which picks the route. Inject has to come before, as
 * holding and flying read the pointers it fills.
 */
#include "game/ui/earning/RewardFlights.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void RewardFlights::Inject(Container& c) {
    c(earnings, animations, kinds);
}

void RewardFlights::HoldCoins() {
    if (!coins.IsPaused())
        coins.Pause(*earnings, kinds->Coins);
}

void RewardFlights::HoldCharges() {
    if (!charges.IsPaused())
        charges.Pause(*earnings, kinds->Charges);
}

// Of three flights where just the third has isLast, the first two go straight to earnings and the
// counter stays held; the third goes through the counter's own Fly. A last flight whose counter
// isn't held takes the plain route too.
void RewardFlights::Fly(PausedCounter& counter, bool isLast, Earning earning) {
    earning.unpauseAfterAnim = false;
    if (isLast && counter.IsPaused())
        counter.Fly(std::move(earning));
    else
        earnings->PlayEarning(std::move(earning));
}

void RewardFlights::FlyCoins(Vec2 screenPoint, Flight flight) {
    Fly(coins, flight.isLast,
        {.earningKind = &kinds->Coins,
         .count = flight.count,
         .sourceScreenPosition = screenPoint,
         .onDone = flight.onDone,
         .animationToUse = flight.shape == From::Panel ? animations->LargeRectCoinsAnimation()
                                                       : animations->SmallCircleCoinsAnimation(),
         .onLastParticleHit = flight.onLastHit});
}

void RewardFlights::FlyCharges(Vec2 screenPoint, Flight flight) {
    Fly(charges, flight.isLast,
        {.earningKind = &kinds->Charges,
         .count = flight.count,
         .sourceScreenPosition = screenPoint,
         .onDone = flight.onDone,
         .totalEarnedCount = flight.earned,
         .onLastParticleHit = flight.onLastHit});
}

Vec2 RewardFlights::PointOf(const Component& source) {
    return RectTransformUtils::GetRectCenterScreenPosition(source.GetRect());
}

}
