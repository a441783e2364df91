/*
 * Binds the visit counters in the project's container, so they outlast a single menu scene.
 */
#include "game/services/menu_queue/StartSequence.h"

namespace kivo::install {

void MenuQueue(Container& project) {
    project.Bind<MenuVisits>();
}

}
