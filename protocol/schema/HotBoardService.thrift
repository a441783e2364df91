include "shared/User.thrift"

namespace cpp DataMainServer.HotBoardService

// Runs of wins in one bet room: the longer the run, the more a win earns.

struct HotBoardState {
  1: optional i32 SelfTopWins = 0 // the longest run on this board
  2: optional map<i32, i32> AllPlayerWinsByTopWinAmount // longest run to number of players
  3: optional map<i32, double> CoinMultiplierByCurrentWinAmount // run to factor of the room's bet
  4: optional i32 SelfCurrentWins = 0
  5: optional i64 CurrentBoardEndTimeTicks // UTC, 100 ns since year 1
}

// An item of the broadcast channels "hotBoardRewardClaimed1" to "hotBoardRewardClaimed5".
struct HotBoardStateWithUserRep {
  1: optional HotBoardState HotBoardState
  2: optional User.UserRep UserRep
}

struct ClaimWinReq {
  1: optional i64 BetCoins
}

struct ClaimWinRes {
  1: optional i32 __OBSOLE__SelfTopWins = 0
  2: optional i64 CoinsEarned = 0
  3: optional i32 __OBSOLE__SelfCurrentWins = 0
  4: optional HotBoardState HotBoardState
}

struct GetStatsReq {
}

struct GetStatsRes {
  1: optional HotBoardState HotBoardState
}

struct ResetWinCountReq {
}

struct ResetWinCountRes {
  1: optional HotBoardState HotBoardState
}

service HotBoardService {
  ClaimWinRes ClaimWin(1: ClaimWinReq request) (id = "4000")
  GetStatsRes GetStats(1: GetStatsReq request) (id = "4001")
  ResetWinCountRes ResetWinCount(1: ResetWinCountReq request) (id = "4002")
}
