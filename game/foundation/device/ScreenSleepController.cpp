/*
 * Holds the component entry for the behaviour that keeps the screen awake.
 */
#include "game/foundation/device/ScreenSleepController.h"

namespace kivo {

KIVO_COMPONENT(ScreenSleepKeepAwakeBehavior)

}
