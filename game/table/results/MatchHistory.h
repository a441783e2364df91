#pragma once
#include "engine/core/Container.h"
#include "protocol/records/GameService.h"

#include <deque>

namespace kivo {

class GameController;
class GameLaunchSettings;
class GameServerConnection;
class GameWonEvtBroadcaster;
class NetworkGameDataProvider;

struct MatchEntry {
    std::string opponentUserId;
    bool didPlayerWon = false;
    DataGameServer::GameWinReason winReason = DataGameServer::GameWinReason::NORMAL;
    float gameDuration = 0; // real seconds
    bool wasFromInvite = false;
    int turnCount = 0;        // of both players
    bool wasSeenWhole = true; // not so after a reconnection: time and turns then count from there
};

// The latest network games of this run, the newest first.
class MatchHistory {
public:
    static constexpr std::size_t HISTORY_SIZE = 15;
    std::deque<MatchEntry> History;
    void AddEntry(MatchEntry entry) {
        History.push_front(std::move(entry));
        if (History.size() > HISTORY_SIZE)
            History.resize(HISTORY_SIZE);
    }
};

// Writes the running game into the history once it is won.
class NetworkGameHistoryTracker : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void RoundStarted();
    void GameWon(const DataGameServer::GameWonEvt& event);

    std::optional<double> gameStartTime; // real seconds since the program began
    Ref<GameServerConnection> connection;
    MatchHistory* history = nullptr;
    NetworkGameDataProvider* network = nullptr;
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    GameWonEvtBroadcaster* broadcaster = nullptr;
};

KIVO_ENUM(IsLosingOnPurposeRes, NotLosingOnPurpose, TooShortMatchTime, TooFewTurns, TooShortMatchTimeAndTooFewTurns)

// Finds players who throw games to the same opponent: most of their latest ones were over too soon.
class SuspiciousUserBehaviour {
public:
    SuspiciousUserBehaviour();
    void Inject(Container& c);

    bool IsLosingOnPurpose(const std::string& opponentUserId) const;

private:
    struct Window {
        std::size_t consideredMatches;
        int suspiciousMatches;
        float minSeconds;
        int minMoveCount;
    };
    IsLosingOnPurposeRes Check(const Window& window, const std::string& opponentUserId) const;

    float TimeConsideredCheatingSecsShort, TimeConsideredCheatingSecs;
    int TurnCountConsideredCheatingShort;
    MatchHistory* history = nullptr;
};

}
