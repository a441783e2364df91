#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Time.h"
#include "protocol/records/JoinService.h"

namespace kivo {

class GameServerConnection;

KIVO_ENUM(GameType, NETWORK, TUTORIAL)
KIVO_ENUM(PlayerType, LOCAL, NETWORK, TUTORIAL)

inline constexpr int FIRST_CONTROLLER_ID = 10, SECOND_CONTROLLER_ID = 20; // the player, the opponent

// Who sits on one seat.
struct PlayerConfig {
    int ControllerId = 0;
    kivo::PlayerType PlayerType = kivo::PlayerType::LOCAL;
    int SeatId = 0;
};

// What a scene "Game" is started with.
class GameLaunchSettings {
public:
    GameLaunchSettings() = default;
    explicit GameLaunchSettings(kivo::GameType type, PlayerConfig player1 = {}, PlayerConfig player2 = {})
        : GameType(type)
        , Player1(player1)
        , Player2(player2) {}

    kivo::GameType GameType = kivo::GameType::NETWORK;
    PlayerConfig Player1, Player2; // the local player's seat, the opponent's seat
    // As the game server reported it; the first is none without a server.
    Shared<DataGameServer::GameState> NetworkGameState;
    Shared<DataGameServer::GameConfigData> NetworkGameConfig;
    Shared<DataGameServer::GamePrivateSeatState> GamePrivateSeatState;
    double ReportTime = Time::RealSinceStart(); // the clocks in that state have gone on since then
    std::int64_t MaxBetAmount = 0;

    bool IsMultiplayer() const { return GameType == kivo::GameType::NETWORK; }
    bool HasOnlyNetworkPlayers() const { return Count(PlayerType::NETWORK) == 2; }
    bool HasOnlyLocalPlayers() const { return Count(PlayerType::LOCAL) == 2; }
    bool HasOnlyOneLocalPlayer() const { return Count(PlayerType::LOCAL) == 1; }

    // -1 for a seat or controller that isn't in this game.
    int GetControllerIdBySeatId(int seatId) const {
        return Player1.SeatId == seatId ? Player1.ControllerId : Player2.SeatId == seatId ? Player2.ControllerId : -1;
    }
    int GetSeatIdByControllerId(int controllerId) const {
        return Player1.ControllerId == controllerId ? Player1.SeatId
            : Player2.ControllerId == controllerId  ? Player2.SeatId
                                                    : -1;
    }

private:
    int Count(PlayerType type) const { return (Player1.PlayerType == type) + (Player2.PlayerType == type); }
};

// Leads to the scene "Game". A game without a server has no connection.
void OpenTable(const std::shared_ptr<GameLaunchSettings>& settings, const Ref<GameServerConnection>& gameServer = {});

}
