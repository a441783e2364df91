namespace cpp DataMainServer.Leaderboards

// What the best places of a board win.
struct LeaderboardRewards {
  1: optional i64 CoinsForRank1
  2: optional i64 CoinsForRank2
  3: optional i64 CoinsForRank3
  4: optional i64 CoinsForRange1
  5: optional i64 CoinsForRange2
  10: optional i32 Range1Start
  11: optional i32 Range1End
  12: optional i32 Range2Start
  13: optional i32 Range2End
  14: optional string TrophyIdForRank1
  15: optional string TrophyIdForRank2
  16: optional string TrophyIdForRank3
}
