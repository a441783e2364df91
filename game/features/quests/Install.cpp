/*
 * Hooks the quest feature into the project container: its shared objects, a log-in step that hands
 * the answer's UserQuestsInfo to QuestManager, a prefab for the pause menu's slot, and an observer
 * bound in the scenes of network games.
 */
#include "engine/core/SceneServices.h"
#include "game/features/quests/QuestRefillCost.h"
#include "game/features/quests/QuestSlotView.h"
#include "game/features/quests/QuestSources.h"
#include "game/net/LoginSteps.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void Quests(Container& project) {
    project.Bind<QuestManager>().As<IQuestEventHandler>();
    project.Bind<QuestIconLoader>().Eager();
    project.Bind<QuestRefillCost>();
    project.Bind<InviteFriendToInstallGameQuestHelper>();
    OnLogin<QuestManager>(project, 5, [](auto& quests, auto& answer) { quests.LoggedIn(answer.UserQuestsInfo); });
    FillSlot(project, "PauseQuests", "UI/Quests/PauseQuests");
    ForNetworkGames(project, [](Container& scene) { scene.Bind<NetworkGameQuestObserver>(); });
}

}
