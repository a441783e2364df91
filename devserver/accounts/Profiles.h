#pragma once
#include "devserver/World.h"
#include "protocol/records/UserService.h"

namespace kivo::devserver {

// What one player is told about another, or about themselves.
DataMainServer::User::GetProfileInfoRes ProfileOf(Player& player, Player& viewer);

}
