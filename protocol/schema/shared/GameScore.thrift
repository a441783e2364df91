namespace cpp DataGameServer

// Lists by seat hold seat 0 first, then seat 1.

enum PointsSnapshotReason {
  GAME_STARTED = 1,
  ROUND_ENDED = 2,
}

struct PointsSnapshot {
  1: optional list<i32> SeatPoints
  2: optional PointsSnapshotReason Reason = PointsSnapshotReason.ROUND_ENDED
}

struct NextRoundStartInfo {
  1: optional double RoundStartsInSecs
}

enum GameWinReason {
  NORMAL = 1,
  OPPONENT_RESIGN = 2,
}

struct GameWonPerSeatData {
  1: optional i64 CoinEarnings
  2: optional i32 XpEarnings
  3: optional i64 CoinPiggyBankEarnings
  4: optional i32 WinPointEarnings
}

struct GameWonEvt {
  1: optional i32 WinnerSeatId
  2: optional GameWinReason GameWinReason = GameWinReason.NORMAL
  3: optional list<GameWonPerSeatData> PerSeatData
}
