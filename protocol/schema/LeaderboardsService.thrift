include "shared/Leaderboards.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.Leaderboards

enum LeaderboardId {
  DAILY_COINS = 1,
  DAILY_COINS_YESTERDAY = 5,
  ALLTIME_COINS = 10,
  NON_STANDARD_GAMEMODE_EVENT_GAME_COINS = 20,
}

enum GetLeaderboardsCountry {
  GLOBAL = 1,
  SELF_COUNTRY = 2,
  SPECIFIC_COUNTRY = 3,
}

struct LeaderboardItem {
  1: optional User.UserRep User
  2: optional double Score
  3: optional i32 Rank
}

struct AnnounceLeaderboardWinnersEvt {
  1: optional LeaderboardId Id
  2: optional list<LeaderboardItem> TopPlayers
}

struct GetLeaderboardsReq {
  1: optional LeaderboardId Id = LeaderboardId.ALLTIME_COINS
  3: optional GetLeaderboardsCountry Target = GetLeaderboardsCountry.GLOBAL
  6: optional string TargetCountryCode // for SPECIFIC_COUNTRY
  4: optional i32 AroundCountHalf = 0 // rows on each side of the player
  5: optional i32 TopCount = 50
  7: optional bool IncludeFriends = false
}

struct GetLeaderboardsRes {
  1: optional list<LeaderboardItem> Scores
  3: optional i64 ResetTicksUTC = -1
  4: optional Leaderboards.LeaderboardRewards Rewards
}

struct GetSelfRankReq {
  1: optional LeaderboardId Id = LeaderboardId.ALLTIME_COINS
  2: optional bool CountrySpecific = false
}

struct GetSelfRankRes {
  1: optional i64 SelfRank
  2: optional double SelfScore
}

service LeaderboardsService {
  void AnnounceLeaderboardWinners(1: AnnounceLeaderboardWinnersEvt event) (event = "701")

  GetLeaderboardsRes GetLeaderboards(1: GetLeaderboardsReq request) (id = "700")
  GetSelfRankRes GetSelfRank(1: GetSelfRankReq request) (id = "702")
}
