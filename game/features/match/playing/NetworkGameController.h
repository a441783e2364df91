#pragma once
#include "game/features/match/playing/NetworkGameControllerBase.h"

namespace kivo {

class DialogManager;
class NetworkGameDataProvider;
struct MatchData;

// The player's side of a match on a game server: moves are sent, and the end is counted and shown.
class NetworkGameController : public NetworkGameControllerBase {
public:
    void Inject(Container& c) override;
    void Update() override;

    void Resign() override;
    bool HasGivenUp() const { return hasGivenUp; }
    std::int64_t GetBetAmount() const;
    Event<> OnWinDialogShown; // just before it opens, for a winner

protected:
    void OnStart() override;
    void OnNetworkGameWon(int winnerSeat) override;

private:
    MatchData Match() const;
    void SendDraw(DataGameServer::CardPile source);
    void SendKnock();
    void WriteGameLog(bool weWon);
    void RecordResultOfRun(bool weWon);
    void ShowEndDialog(bool weWon);

    bool hasGivenUp = false;
    Container* container = nullptr;
    DialogManager* dialogManager = nullptr;
    NetworkGameDataProvider* network = nullptr;
};

}
