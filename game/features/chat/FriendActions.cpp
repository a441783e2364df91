/*
 * Opens the dialog for a game invitation or a gift with the chosen player already set, once
 * IsPlayingGame has found that no network game is in the way.
 */
#include "game/features/chat/FriendActions.h"

#include "game/features/matchmaking/friends/PlayWithFriendsDialog.h"
#include "game/features/store/gifts/SendGiftDialog.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo::friend_actions {

bool IsPlayingGame(Container& scene) {
    // The cast gives null both for a scene without a controller and for a controller that is no
    // INetworkGame, so a game that does not run over the network blocks neither action.
    return dynamic_cast<INetworkGame*>(scene.TryGet<GameController>()) != nullptr;
}

void InviteToGame(Container& scene, const Shared<DataMainServer::UserRep>& user) {
    if (IsPlayingGame(scene))
        return Banners::DisplayNotification(LocText::NOTIFICATION_CANTINVITEWHILEPLAYING());
    scene.Get<DialogManager>()->CreateDialog<PlayWithFriendsDialog>()->SetOpponent(user, true);
}

void SendGift(Container& scene, const Shared<DataMainServer::UserRep>& user) {
    if (IsPlayingGame(scene))
        return Banners::DisplayNotification(LocText::NOTIFICATION_CANTSENDGIFTHILEPLAYING());
    scene.Get<DialogManager>()->CreateDialog<SendGiftDialog>()->SetRecipient(user);
}

}
