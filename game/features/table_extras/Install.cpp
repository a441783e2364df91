/*
 * Registers the extras of the table at three levels: one setting for the whole project, the popup
 * for every scene, and the chat sounds, the cost of switching and two pieces of interface for
 * network games alone.
 */
#include "engine/core/SceneServices.h"
#include "game/features/table_extras/chat/EmoticonsAudioResources.h"
#include "game/features/table_extras/tables/BoardAutoUseToggle.h"
#include "game/features/table_extras/tables/TableSwitchChargesCost.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void TableExtras(Container& project) {
    project.Bind<InitialTableSwitcher_EnablerSetting>();
    ForEveryScene(project,
                  [](Container& scene) { scene.Bind<BoardSwitchEnablerPopup>().As<IBoardSwitchEnablerPopup>(); });
    ForNetworkGames(project, [](Container& scene) {
        // Bound from the loaded asset, since its sounds are set there; PredefinedChat has them
        // injected.
        scene.Bind<EmoticonsAudioResources>().From(
            Asset::Load<EmoticonsAudioResources>(EmoticonsAudioResources::resource));
        scene.Bind<TableSwitchChargesCost>();
        FillSlot(scene, "OverCards", "UI/TableExtras/Extras");
        FillSlot(scene, "PauseMenuSettings", "UI/TableExtras/ChatSettings");
    });
}

}
