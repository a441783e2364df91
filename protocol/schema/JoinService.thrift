include "shared/GameScore.thrift"
include "shared/NetworkCard.thrift"

namespace cpp DataGameServer

// Taking a seat at a table. Lists by seat hold seat 0 first; times are in seconds.

enum DebugPlayerStartControl {
  RANDOM_SEAT = 0,
  THIS_PLAYER_STARTS = 1,
  OPPONENT_STARTS = 2,
}

struct JoinGameDebugControls {
  1: optional list<NetworkCard.NetworkCardNoUID> CardsForMe = []
  2: optional list<NetworkCard.NetworkCardNoUID> CardsForOpponent = []
  3: optional DebugPlayerStartControl PlayerStartControl = DebugPlayerStartControl.RANDOM_SEAT
}

struct JoinGameReq {
  1: optional string GameId
  2: optional i32 SeatId
  3: optional string ConnectionToken (secret = "")
  4: optional JoinGameDebugControls DebugControls // only in games with a prepared deal
  5: optional string SenderClientVersion
}

enum GameRunningState {
  CREATED = 0, // waits for its players
  RUNNING = 1,
  WON = 2,
}

enum RoundRunningState {
  COUNTDOWN_TO_START = 0, // before the first round or between rounds
  RUNNING = 1,
}

struct GameStatePerSeat {
  1: optional bool Ready = false
  2: optional bool Connected = false
  3: optional i32 RemainingHardTimeout = 0
}

enum ActivePlayerTurnState {
  DISCARD = 1,
  DRAW = 2,
}

struct RunningRoundState {
  1: optional i32 TurnNumber = 0
  2: optional i32 ActiveSeatId = 0
  3: optional ActivePlayerTurnState TurnState
  4: optional list<NetworkCard.NetworkCard> DiscardPileCards // from the bottom to the top
  5: optional NetworkCard.NetworkCard NextStockPileCard // absent: nothing to take from the stock
  6: optional bool PassAllowed
  8: optional bool DrawFromDiscardPileAllowed
  7: optional i32 StockPileRemainingCardCount
  10: optional double RemainingSoftTimeout = 0.0
}

struct GameWinState {
  1: optional i32 WinnerSeatId = -1 // -1 while nobody has won
  2: optional GameScore.GameWonEvt GameWonEvt
}

// The table as it stands when the player joins.
struct GameState {
  1: optional GameRunningState CurrentGameState = GameRunningState.CREATED
  2: optional RoundRunningState CurrentRoundState = RoundRunningState.COUNTDOWN_TO_START
  3: optional i32 RoundNumber = 0 // rounds played before the current one
  5: optional list<GameScore.PointsSnapshot> PointsSnapshots // the last one is the score now
  6: optional list<GameStatePerSeat> GameStatePerSeat
  7: optional RunningRoundState RunningRound
  8: optional GameScore.NextRoundStartInfo NextRoundInfo
  9: optional GameWinState WinState
  19: optional i32 CurrentTableId = 0 // an item of the "Tables" collection, 0 for none
  20: optional i32 CooldownTableSwitchTurns = 0
  21: optional i32 LastTableSwitcherSeatId = -1 // -1 when nobody has chosen the table
}

struct GameConfigData {
  1: optional i32 SoftTimeoutSecs // of one turn
  2: optional i32 HardTimeoutSecs // reserve of a seat for one round
  3: optional i32 TargetPoints
}

// What only the joining player may know.
struct GamePrivateSeatState {
  1: optional i64 BetCoins
  2: optional list<NetworkCard.NetworkCard> HandCards
}

struct JoinGameRes {
  1: optional bool Success
  2: optional GameState GameState
  3: optional GameConfigData GameConfig
  4: optional GamePrivateSeatState GamePrivateSeatState
}

service JoinService {
  JoinGameRes JoinGame(1: JoinGameReq request) (id = "900")
}
