#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/User.h"

// What conversations offer besides words. In the middle of a match, a banner says that it has to wait.

namespace kivo::friend_actions {

bool IsPlayingGame(Container& scene);
void InviteToGame(Container& scene, const Shared<DataMainServer::UserRep>& user);
void SendGift(Container& scene, const Shared<DataMainServer::UserRep>& user);

}
