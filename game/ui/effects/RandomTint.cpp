/*
 * Gives the particle system a randomly drawn colour on waking; with an empty list its own stays.
 */
#include "game/ui/effects/RandomTint.h"
#include "engine/core/Random.h"

namespace kivo {

KIVO_COMPONENT(RandomTint)

void RandomTint::Awake() {
    if (!colors.empty())
        GetComponent<ParticleSystem>()->color =
            colors[static_cast<std::size_t>(Random::Shared().Below(static_cast<int>(colors.size())))];
}

}
