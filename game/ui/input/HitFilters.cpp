/*
 * Makes components of two classes that let pointer hits pass through.
 */
#include "game/ui/input/HitFilters.h"

namespace kivo {

KIVO_COMPONENT(ImageEventAlphaThresholdSetter)
KIVO_COMPONENT(UIComponentIgnoreClick)

}
