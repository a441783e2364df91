/*
 * Checks the player's coin balance before a stake is taken on.
 */
#include "game/features/matchmaking/Stakes.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/Entrances.h"

namespace kivo {

bool HasCoinsOrOpenStore(Container& scene, std::int64_t coins, const std::string& origin) {
    // Exactly enough passes, as with 400 coins for 400. Nothing is deducted here.
    if (scene.Get<UserRepStorage>()->UserRepData()->Coins >= coins)
        return true;
    Banners::DisplayNotification(LocText::NOTIFICATION_NOTENOUGHCOINS());
    scene.Get<Entrances>()->CoinStore(origin);
    return false;
}

}
