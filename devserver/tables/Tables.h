#pragma once
#include "devserver/World.h"
#include "devserver/tables/Table.h"
#include "protocol/records/shared/GameJoinData.h"

namespace kivo::devserver {

// A match that two players, or one and the computer, are sent to.
struct MatchRequest {
    std::array<Player*, 2> players{}; // none for a computer player
    std::string roomId;
    std::int64_t bet = 0;
    bool justGin = false;
    bool areFriends = false;
    std::optional<int> targetPoints;
    rummy::Strength strength = rummy::Strength::Normal;
};

struct MatchReport {
    std::string id;
    MatchRequest request;
    int winner;
    bool wasResigned;
    std::vector<std::array<int, 2>> scores;
};

// All running matches, a part of the world.
struct Tables {
    std::unordered_map<std::string, std::shared_ptr<Table>> open;
    std::vector<MatchReport> finished; // the newest hundred

    // Called after each match: tournaments, arenas and whoever else counts wins.
    static std::vector<void (*)(World&, const MatchReport&)>& AfterMatch();
};

// Lays a table. The answers are what each seat's player needs to get there.
std::array<DataMainServer::Matchmaking::GameJoinData, 2> OpenTable(World& world, const MatchRequest& request);

}
