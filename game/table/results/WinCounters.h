#pragma once
#include "engine/core/Container.h"
#include "game/table/interfaces/GameStages.h"

#include <map>

namespace kivo {

class GameController;
class LocalStatsService;
class NetworkGameData;
class NetworkGameDataProvider;

// Counts this device's won and lost games, and the present streak.
class GameWinLoseTracker : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void OnControllerWon(int controllerId, WinType winType);

    GameController* game = nullptr;
    LocalStatsService* localStats = nullptr;
};

// Counts each player's wins in a series of rematches. The main menu begins a new one, and so does another opponent: a
// friend's invitation leads from table to table.
class UserWinCountTracker {
public:
    void Inject(Container& c);

    void OnGameWon(int winnerSeat);
    int GetWinCount(const std::string& userId) const;
    void Reset() { wins.clear(); }
    // Once for each network game that this player saw the end of, or came back to find over; before the win is counted.
    Event<std::string, const NetworkGameData&> OnGameWonByPlayer;

private:
    std::map<std::string, int> wins; // by user id
    std::string opponent;            // the last one's
    NetworkGameDataProvider* network = nullptr;
};

}
