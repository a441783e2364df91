/*
 * Connects the profile entrances to the dialog that shows a player, and binds the profile services
 * to the scenes that use them.
 */
#include "engine/core/SceneServices.h"
#include "game/features/profile/LeveledUpDialogsHandler.h"
#include "game/features/profile/PlayerProfileUI.h"
#include "game/features/profile/ProfileClickPrompt.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo::install {

void Profile(Container& project) {
    // Generic in the player, so one opener serves both entrances: overload resolution picks the
    // SetUserProfile for an id or for a user record.
    const auto open = [](Container& scene, const auto& player, ProfileOptions options) {
        scene.Get<DialogManager>()->CreateDialog<PlayerProfileUI>()->SetUserProfile(player, options);
    };
    project.Get<Entrances>()->Profile.LeadsTo(open);
    project.Get<Entrances>()->ProfileOf.LeadsTo(open);

    ForEveryScene(project, [](Container& scene) { scene.Bind<LeveledUpDialogsHandler>().Eager(); });
    ForScene(project, "MainMenu", [](Container& scene) {
        scene.Bind<ProfileClickPromptView>().FromScene();
        scene.Bind<ProfileClickPrompt>();
    });
}

}
