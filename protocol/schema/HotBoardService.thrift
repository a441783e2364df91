include "shared/HotBoard.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.HotBoardService

// Runs of wins in one bet room: the longer the run, the more a win earns.

// An item of the broadcast channels "hotBoardRewardClaimed1" to "hotBoardRewardClaimed5".
struct HotBoardStateWithUserRep {
  1: optional HotBoard.HotBoardState HotBoardState
  2: optional User.UserRep UserRep
}

struct ClaimWinReq {
  1: optional i64 BetCoins
}

struct ClaimWinRes {
  1: optional i32 __OBSOLE__SelfTopWins = 0
  2: optional i64 CoinsEarned = 0
  3: optional i32 __OBSOLE__SelfCurrentWins = 0
  4: optional HotBoard.HotBoardState HotBoardState
}

struct GetStatsReq {
}

struct GetStatsRes {
  1: optional HotBoard.HotBoardState HotBoardState
}

struct ResetWinCountReq {
}

struct ResetWinCountRes {
  1: optional HotBoard.HotBoardState HotBoardState
}

service HotBoardService {
  ClaimWinRes ClaimWin(1: ClaimWinReq request) (id = "4000")
  GetStatsRes GetStats(1: GetStatsReq request) (id = "4001")
  ResetWinCountRes ResetWinCount(1: ResetWinCountReq request) (id = "4002")
}
