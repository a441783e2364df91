#pragma once
#include "devserver/World.h"
#include "devserver/tables/Table.h"
#include "protocol/records/shared/GameJoinData.h"

namespace kivo::devserver {

// A match that two players, or one and the computer, are sent to.
struct MatchRequest {
    std::array<Player*, 2> players{}; // the computer plays for a resident, and for none
    std::string roomId;
    std::int64_t bet = 0;
    bool justGin = false;
    bool areFriends = false; // and have arranged it
    std::optional<int> targetPoints;
    rummy::Strength strength = rummy::Strength::Normal;
};

struct MatchReport {
    std::string id;
    MatchRequest request;
    int winner;
    bool wasResigned;
    std::vector<std::array<int, 2>> scores;
    std::array<int, 2> knocks{}, gins{}; // rounds won so, by seat

    Player* Winner() const { return request.players.at(winner); } // none for a seat without an account
};

// All running matches, a part of the world.
struct Tables {
    std::unordered_map<std::string, std::shared_ptr<Table>> open;
    std::vector<MatchReport> finished; // the newest hundred
};

// Hears how each match has ended:  const AfterMatch arenaCounts(CountForArena);
struct AfterMatch {
    explicit AfterMatch(void (*tell)(World&, const MatchReport&)) { All().push_back(tell); }
    static std::vector<void (*)(World&, const MatchReport&)>& All();
};

// Hears of every player who turns to another match: whatever else they waited for is over.
struct WhenTurningAway {
    explicit WhenTurningAway(void (*tell)(Player&)) { All().push_back(tell); }
    static std::vector<void (*)(Player&)>& All();
};

// Knows of players who wait for an opponent; they shouldn't lose their connection now.
struct AwaitsMatch {
    explicit AwaitsMatch(bool (*isWaiting)(Player&)) { All().push_back(isWaiting); }
    static std::vector<bool (*)(Player&)>& All();
};
bool IsAwaitingMatch(Player& player);

// The table of the match that a player is in, if there is one.
Table* TableOf(Player& player);

// Nobody sits at two tables: the player gives up a match that still runs, and waits for no other any more.
void TurnAway(Player& player);

// Lays a table and takes the stakes; they come back if the match is never played to its end. Throws, with nothing
// taken, where somebody can't pay. The answers are what each seat's player needs to get there.
std::array<DataMainServer::Matchmaking::GameJoinData, 2> OpenTable(World& world, const MatchRequest& request);

}
