/*
 * Both locks do their work in the header, in LateUpdate.
 */
#include "game/ui/motion/Locks.h"

namespace kivo {

KIVO_COMPONENT(LockObjectGlobalRotation)
KIVO_COMPONENT(FreezeInitialPosition)

}
