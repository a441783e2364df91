namespace cpp DataMainServer.RankedTournament

struct GetTournamentInfoRes {
  1: optional i32 weekId
  2: optional string RewardTrophyId
  3: optional list<string> RankBoardIds // the first one belongs to rank 1
  4: optional i64 ResetTimeUTCTicks // the end of the week, 100 ns since year 1
}
