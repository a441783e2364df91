#pragma once
#include "devserver/World.h"
#include "protocol/records/LeaderboardsService.h"

namespace kivo::devserver {

// Coins won in matches count by themselves, for today and for all time. The board of an event is filled by the event.
void AddToLeaderboard(Player& player, DataMainServer::Leaderboards::LeaderboardId board, std::int64_t score);

}
