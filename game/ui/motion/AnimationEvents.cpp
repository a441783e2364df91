/*
 * Registers the components that animation clips call or are marked by.
 */
#include "game/ui/motion/AnimationEvents.h"

namespace kivo {

KIVO_COMPONENT(AnimationEventListener)
KIVO_COMPONENT(DisableParentFromTrigger)
KIVO_COMPONENT(XPEarnedAnimation)

}
