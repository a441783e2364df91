/*
 * Makes the tag a component; its text is a required field.
 */
#include "game/ui/guidance/TutorialFilterTag.h"

namespace kivo {

KIVO_COMPONENT(TutorialFilterTag)

}
