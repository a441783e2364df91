namespace cpp DataMainServer.HotBoardService

struct HotBoardState {
  1: optional i32 SelfTopWins = 0 // the longest run on this board
  2: optional map<i32, i32> AllPlayerWinsByTopWinAmount // longest run to number of players
  3: optional map<i32, double> CoinMultiplierByCurrentWinAmount // run to factor of the room's bet
  4: optional i32 SelfCurrentWins = 0
  5: optional i64 CurrentBoardEndTimeTicks // UTC, 100 ns since year 1
}
