/*
 * Holds the coin and charge counters while a reward is claimed and then flies it to them from an
 * object on the screen. PauseCounters has to come first, as it fetches the animations and kinds
 * that Fly uses. Fly ends by releasing both counters, whether or not anything flew.
 */
#include "game/features/adverts/rewarded/RewardFlight.h"
#include "engine/core/Container.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void RewardFlight::PauseCounters(Container& scene) {
    scene(animations, kinds);
    auto& earnings = *scene.Get<EarningAnimatorManager>();
    coins.Pause(earnings, kinds->Coins);
    charges.Pause(earnings, kinds->Charges);
}

void RewardFlight::Release() {
    coins.Release();
    charges.Release();
}

void RewardFlight::Fly(const AdReward& reward, const Sources& sources) {
    // The coin counter answers for both, since they are paused and released together. Unpaused,
    // the search is skipped and logs nothing.
    if (const Ref<Transform> source = coins.IsPaused() ? Find(sources) : nullptr) {
        const Vec2 from = RectTransformUtils::GetRectAnchorScreenPosition(*source);
        if (reward.Coins > 0)
            coins.Fly({.earningKind = &kinds->Coins,
                       .count = reward.Coins,
                       .sourceScreenPosition = from,
                       .animationToUse = animations->SmallCircleCoinsAnimation()});
        if (reward.Charges > 0)
            charges.Fly({.earningKind = &kinds->Charges, .count = reward.Charges, .sourceScreenPosition = from});
    }
    // Covers the amounts that were zero and the case without a source, where a counter would
    // otherwise stay paused.
    Release();
}

Ref<Transform> RewardFlight::Find(const Sources& sources) {
    for (const auto& getter : sources) {
        Ref<Transform> source;
        // Source is declared outside the guarded call, so a getter that fails leaves it empty and
        // the loop goes on to the next.
        Guard("looking where earnings fly from", [&] { source = getter(); });
        if (source && source->Owner().IsActive())
            return source;
    }
    LogUtil::LogError("TryGetSourceTransform did not find any valid anim source. Animation won't play.");
    return nullptr;
}

}
