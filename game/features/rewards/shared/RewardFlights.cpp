/*
 * Sends coins and charges flying to their counters and keeps those counters paused until the prize
 * may be seen. A screen holds a counter, then starts its flights; the last one takes over the duty
 * to unpause, and Release does it if no such flight came.
 */
#include "game/features/rewards/shared/RewardFlights.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void RewardFlights::Inject(Container& c) {
    c(earnings, animations);
    // Lets a screen that is destroyed after the animator manager release its counters without
    // touching it.
    earningsLife = earnings->LifeToken();
    coins.kind = &c.Get<EarningKinds>()->Coins;
    charges.kind = &c.Get<EarningKinds>()->Charges;
}

void RewardFlights::Hold(Counter& counter) {
    // Pauses once however often it is called, so a single release is enough.
    if (!std::exchange(counter.held, true))
        earnings->TogglePause(counter.kind, true);
}

void RewardFlights::Release(Counter& counter) {
    if (std::exchange(counter.held, false) && !earningsLife.expired())
        earnings->TogglePause(counter.kind, false);
}

// Only the last flight clears held, and the animation then unpauses the counter. Of three flights,
// the first two leave it paused, and a Release after the third does nothing instead of unpausing
// too early.
void RewardFlights::FlyCoins(Vec2 screenPoint, Flight flight) {
    earnings->PlayEarning({.earningKind = coins.kind,
                           .count = flight.count,
                           .sourceScreenPosition = screenPoint,
                           .onDone = flight.onDone,
                           .animationToUse = flight.shape == From::Panel ? animations->LargeRectCoinsAnimation()
                                                                         : animations->SmallCircleCoinsAnimation(),
                           .unpauseAfterAnim = flight.isLast && std::exchange(coins.held, false),
                           .onLastParticleHit = flight.onLastHit});
}

void RewardFlights::FlyCharges(Vec2 screenPoint, Flight flight) {
    earnings->PlayEarning({.earningKind = charges.kind,
                           .count = flight.count,
                           .sourceScreenPosition = screenPoint,
                           .onDone = flight.onDone,
                           .unpauseAfterAnim = flight.isLast && std::exchange(charges.held, false),
                           .totalEarnedCount = flight.earned,
                           .onLastParticleHit = flight.onLastHit});
}

Vec2 RewardFlights::PointOf(const Component& source) {
    return RectTransformUtils::GetRectCenterScreenPosition(source.GetRect());
}

}
