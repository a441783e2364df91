#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/PersistentNotifications.h"

namespace kivo::devserver {

// Leaves a message for the player, who gets it now or with the next log-in. It stays until the game removes it.
void Notify(Player& player, DataMainServer::PersistentNotifications::PersistentNotificationType type,
            const wire::Record& data,
            const DataMainServer::PersistentNotifications::PersistentNotificationReward& reward);

}
