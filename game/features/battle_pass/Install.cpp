/*
 * Registers the pass's services with the container. The helper, informer and stored memory are
 * bound for the whole project, while the notification scheduler and the handler of the season's
 * end belong to the main menu's scene. The points display is put into a slot by its template path.
 */
#include "engine/core/SceneServices.h"
#include "game/features/battle_pass/SeasonEnd.h"
#include "game/features/battle_pass/selling/PassPrompts.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void BattlePass(Container& project) {
    project.Bind<BattlePassSeasonList>().FromFunction(
        [](Container&) { return Asset::Load<BattlePassSeasonList>(BattlePassSeasonList::resource).get(); });
    project.Bind<BattlePassHelper>().As<IQuestPassPoints>();
    project.Bind<BattlePassEndedInformer>();
    project.Bind<BattlePassProgressHelperPrefs>();
    project.Bind<BattlePassPurchaseTimeTracker>();
    project.Bind<BattlePassAdvertPageLogic>();
    project.Bind<PassPrompts>();
    ForScene(project, "MainMenu", [](Container& scene) {
        scene.Bind<BattlePassPushNotificationScheduler>();
        scene.Bind<BattlePassEndedHandler>();
    });
    FillSlot(project, "PopOuts", "UI/Pass/PointsDisplay");
}

}
