/*
 * Sends a claimed reward from an object on the screen to the coin and charge counters. The
 * counters are held before the claim, and Fly then looks for a source, starts a flight for each
 * positive amount and releases the hold. Sources are getters, asked only at the moment of flight,
 * because what they point at may have gone since.
 */
#include "game/features/adverts/rewarded/AdRewardFlight.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void AdRewardFlight::PauseCounters(Container& scene) {
    flights.Inject(scene);
    flights.HoldCoins();
    flights.HoldCharges();
}

void AdRewardFlight::Fly(const AdReward& reward, const Sources& sources) {
    // If nothing was held, no source is looked for and no missing one is logged.
    if (const Ref<Transform> source = flights.IsHolding() ? Find(sources) : nullptr) {
        const Vec2 from = RectTransformUtils::GetRectAnchorScreenPosition(*source);
        if (reward.Coins > 0)
            flights.FlyCoins(from, {.count = reward.Coins});
        if (reward.Charges > 0)
            flights.FlyCharges(from, {.count = reward.Charges});
    }
    // Also reached when no source was found, or the counters would stay held.
    Release();
}

Ref<Transform> AdRewardFlight::Find(const Getters& getters, const char* kind) {
    for (std::size_t i = 0; i < getters.size(); ++i)
        try {
            // A getter that throws is logged and passed over, so the later ones still get their
            // turn.
            if (const Ref<Transform> source = getters[i](); source && source->Owner().IsActive())
                return source;
        } catch (const std::exception& problem) {
            LogUtil::Log("TryGetSourceTransofrm {0} ex, i = {1}, ex: {2}", kind, i, problem);
        }
    return nullptr;
}

Ref<Transform> AdRewardFlight::Find(const Sources& sources) {
    if (const Ref<Transform> source = Find(sources.priority, "priority"))
        return source;
    if (const Ref<Transform> source = Find(sources.fallback, "fallback"))
        return source;
    LogUtil::LogError("TryGetSourceTransform did not find any valid anim source. Animation won't play.");
    return nullptr;
}

}
