/*
 * Registers the matchmaking services: online monitor and invitation state are bound in the
 * project, so both scenes can share them, while menu and game each get an eager invitation handler
 * of their own.
 */
#include "engine/core/SceneServices.h"
#include "game/features/matchmaking/friends/FriendGameInvitations.h"
#include "game/features/matchmaking/friends/Presence.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void Matchmaking(Container& project) {
    project.Bind<FriendsOnlineStateMonitor>();
    project.Bind<FriendGameInvitationState>();
    ForScene(project, "MainMenu",
             [](Container& scene) { scene.Bind<FriendGameInvitationInMenu>().OnNewObject().Eager(); });
    ForScene(project, "Game", [](Container& scene) { scene.Bind<FriendGameInvitationInGame>().OnNewObject().Eager(); });
    FillSlot(project, "Table", "UI/InGame/FriendWaiting");
}

}
