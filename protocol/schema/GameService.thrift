include "shared/GameScore.thrift"
include "shared/NetworkCard.thrift"

namespace cpp DataGameServer

// The table. Seats are 0 and 1; lists by seat hold seat 0 first. The opponent's moves reach only the
// player who did not make them.

enum CardPile {
  DISCARD = 1,
  STOCK = 2,
}

// Moves of the local player

struct ReadyForGameMsg {
}

struct DrawCardMsg {
  1: optional CardPile Source = CardPile.STOCK
}

struct EndTurnDiscardCardMsg {
  1: optional NetworkCard.NetworkCard DiscardedCard
}

struct EndTurnPassMsg {
}

// Knock or gin: the knock card, the melds and the deadwood together are the whole hand.
struct EndRoundMsg {
  1: optional NetworkCard.NetworkCard DiscardedCard
  2: optional list<list<NetworkCard.NetworkCard>> ValidGroups
  3: optional list<NetworkCard.NetworkCard> Deadwood
}

struct DebugWinGameMsg {
}

struct DebugEndRoundInDrawAtNextTurnMsg {
}

// What happens at the table

struct RoundStartedEvt {
  1: optional i32 StartingSeatId = 0
  2: optional list<NetworkCard.NetworkCard> HandCards // of the receiving player
  3: optional NetworkCard.NetworkCard DiscardPileCard
  4: optional NetworkCard.NetworkCard NextStockPileCard // absent: nothing to take from the stock yet
  5: optional i32 StockPileCardCount
}

struct CardDrawnEvt {
  1: optional i32 SeatId = 0
  2: optional CardPile Source = CardPile.STOCK
}

struct TurnEndedDiscardCardEvt {
  1: optional i32 SeatId = 0
  2: optional NetworkCard.NetworkCard DiscardedCard
  3: optional i32 NextRemainingHardTimeout = 0 // seconds
  4: optional NetworkCard.NetworkCard NextStockPileCard // absent: the card known before stays
}

struct TurnEndedPassEvt {
  1: optional i32 SeatId = 0
  2: optional i32 NextRemainingHardTimeout = 0 // seconds
  3: optional NetworkCard.NetworkCard NextStockPileCard // absent: nothing to take from the stock
  4: optional bool NextAllowPass
  5: optional bool NextDrawFromDiscardPileAllowed
}

struct RoundEndPlayerState {
  1: optional list<list<NetworkCard.NetworkCard>> ValidGroups
  2: optional list<NetworkCard.NetworkCard> Deadwood
}

struct RoundEndedEvt {
  1: optional i32 KnockerSeatId
  2: optional NetworkCard.NetworkCard DiscardedCard // the knock card
  3: optional i32 UnderknockBonusPoints // not 0: the defender undercut the knocker
  9: optional i32 GinBonusPoints // 0 after a knock
  4: optional list<RoundEndPlayerState> PlayerStatesBeforeMeld // by seat, before laying off
  5: optional list<RoundEndPlayerState> PlayerStatesAfterMeld // by seat, after laying off
  6: optional list<GameScore.PointsSnapshot> PointsSnapshots // the last one is the score now
  7: optional GameScore.GameWonEvt GameWon // present when this round ended the game
  8: optional GameScore.NextRoundStartInfo NextRoundInfo
}

// The stock ran out.
struct RoundEndedInDrawEvt {
  1: optional list<GameScore.PointsSnapshot> PointsSnapshots
  2: optional GameScore.NextRoundStartInfo NextRoundInfo
}

struct SeatConnectedEvt {
  1: optional i32 SeatId = 0
}

struct SeatDisconnectedEvt {
  1: optional i32 SeatId = 0
}

struct DebugServerGameExceptionMsg {
  1: optional string Message
  2: optional string StackTrace
}

// Table designs

struct ChangeActiveTableIdMsg {
  1: optional i32 ActiveTableId // an item of the "Tables" collection
}

// Sent as the game starts: this player will put a table of their own on it.
struct DeclareIntentToUseInitialTableMsg {
}

struct ActiveTableIdChangedEvt {
  1: optional i32 SeatId
  2: optional i32 ActiveTableId
  3: optional i32 NextTableSwitchCooldown // turns
}

struct DeclaredIntentToUseInitialTableEvt {
  1: optional i32 SeatId
}

struct TableSwitchCooldownChangedEvt {
  1: optional i32 CooldownRemaining = 0 // turns
}

// Leaving

enum LeaveGameReason {
  RESIGN = 0,
  RESIGN_IF_NOT_STARTED = 1,
}

struct LeaveGameReq {
  1: optional LeaveGameReason Reason
}

struct LeaveGameRes {
  1: optional bool Success = true // false: the game has started and the player stays
}

service GameService {
  void RoundStarted(1: RoundStartedEvt event) (event = "100")
  void TurnEndedDiscardCard(1: TurnEndedDiscardCardEvt event) (event = "101")
  void TurnEndedPass(1: TurnEndedPassEvt event) (event = "102")
  void CardDrawn(1: CardDrawnEvt event) (event = "103")
  void RoundEnded(1: RoundEndedEvt event) (event = "106")
  void RoundEndedInDraw(1: RoundEndedInDrawEvt event) (event = "107")
  void GameWon(1: GameScore.GameWonEvt event) (event = "108")
  void SeatConnected(1: SeatConnectedEvt event) (event = "120")
  void SeatDisconnected(1: SeatDisconnectedEvt event) (event = "121")
  void ActiveTableIdChanged(1: ActiveTableIdChangedEvt event) (event = "130")
  void DeclaredIntentToUseInitialTable(1: DeclaredIntentToUseInitialTableEvt event) (event = "131")
  void TableSwitchCooldownChanged(1: TableSwitchCooldownChangedEvt event) (event = "132")
  void DEBUG_ServerGameException(1: DebugServerGameExceptionMsg event) (event = "201")

  LeaveGameRes LeaveGame(1: LeaveGameReq request) (id = "50")

  oneway void ReadyForGame(1: ReadyForGameMsg message) (id = "1")
  oneway void EndTurnDiscardCard(1: EndTurnDiscardCardMsg message) (id = "2")
  oneway void EndTurnPass(1: EndTurnPassMsg message) (id = "3")
  oneway void EndRound(1: EndRoundMsg message) (id = "4")
  oneway void DrawCard(1: DrawCardMsg message) (id = "5")
  oneway void ChangeActiveTableId(1: ChangeActiveTableIdMsg message) (id = "6")
  oneway void DeclareIntentToUseInitialTable(1: DeclareIntentToUseInitialTableMsg message) (id = "7")
  oneway void DEBUG_WinGame(1: DebugWinGameMsg message) (id = "199")
  oneway void DEBUG_EndRoundInDrawAtNextTurn(1: DebugEndRoundInDrawAtNextTurnMsg message) (id = "202")
}
