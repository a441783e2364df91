/*
 * Opens an arena on request by pressing its button in the menu, so the button's own level check
 * applies; a group without a button is ignored.
 */
#include "engine/core/SceneServices.h"
#include "game/features/competition/arena/ArenaButton.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/Entrances.h"

namespace kivo::install {

void Competition(Container& project) {
    project.Get<Entrances>()->ArenaButton.LeadsTo([](Container&, int groupId) {
        if (const Ref<ArenaButton> button = ArenaButton::Find(groupId)) {
            LogUtil::Log("mocking click on arena {0}", button->Name());
            button->ClickFromCode();
        }
    });
}

}
