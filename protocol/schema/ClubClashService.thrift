include "shared/Club.thrift"
include "shared/ClubClash.thrift"

namespace cpp DataMainServer.ClubClashService

// What became of a finished game's points.
enum ContributionInfo {
  NotInClub = 0,
  WaitingPhase = 1,
  BattlePhase = 2,
}

struct ClashBattleContributionEvt {
  1: optional i32 ContributedPoints
  2: optional i32 PointsBeforeContributorsClub
  3: optional i32 PointsOpponentClub
  4: optional ContributionInfo ContributionInfo
}

// Everything the clash page shows.
struct ClubClashStateOfClub_FullInfo {
  1: optional ClubClash.ClubClashStateOfClub_MediumInfo MediumInfo
  2: optional list<ClubClash.ClubClashBattleContributionLog> ClubClashBattleContributionLogs
  3: optional Club.BasicClubInfo Club1
  4: optional Club.BasicClubInfo Club2
}

struct GetFullClashInfoReq {
  1: optional string ClubId
}

struct GetFullClashInfoRes {
  1: optional ClubClashStateOfClub_FullInfo ClubClashStateOfClub_FullInfo
}

// One finished battle of the season, seen from the asking club.
struct ClubClashSeasonContributionLog {
  1: optional Club.BasicClubInfo OpponentClub
  2: optional i32 SelfClubScore
  3: optional i32 OpponentClubScore
  4: optional i32 SelfClubRankAfter
  5: optional i64 TimeTicksUtc
  6: optional i32 SelfClubRankBefore
  7: optional i32 SelfClubShieldsBefore
  8: optional i32 SelfClubShieldsAfter
}

struct GetClashSeasonLogsReq {
  1: optional string ClubId
}

struct GetClashSeasonLogsRes {
  1: optional list<ClubClashSeasonContributionLog> Logs
}

struct DEBUG_SetRankReq {
  1: optional i32 RankToSet
  2: optional string ClubId
}

struct DEBUG_SetRankRes {
}

struct GetClubMembersClashBattleContributionsReq {
  1: optional string ClubId
  2: optional list<string> UserIds
  3: optional bool UseCurrentSeasonAndPhase
  4: optional i32 SeasonStartYear
  5: optional i32 SeasonStartMonth
  6: optional i32 PhaseIndex // counted from 0
}

struct GetClubMembersClashBattleContributionsRes {
  1: optional map<string, i32> PointsPerUserId
}

struct GetClubMembersClashSeasonContributionsReq {
  1: optional string ClubId
  2: optional list<string> UserIds
  3: optional bool UseCurrentSeasonAndPhase
  4: optional i32 SeasonStartYear
  5: optional i32 SeasonStartMonth
}

struct GetClubMembersClashSeasonContributionsRes {
  1: optional map<string, i32> PointsPerUserId
}

struct DEBUG_GiveClashBattlePointsReq {
  1: optional i32 Diff
  2: optional string ClubId
}

struct DEBUG_GiveClashBattlePointsRes {
}

service ClubClashService {
  void ClashBattleContribution(1: ClashBattleContributionEvt event) (event = "4850")

  GetFullClashInfoRes GetFullClashInfo(1: GetFullClashInfoReq request) (id = "4800")
  GetClashSeasonLogsRes GetClashSeasonLogs(1: GetClashSeasonLogsReq request) (id = "4801")
  DEBUG_SetRankRes DEBUG_SetRank(1: DEBUG_SetRankReq request) (id = "4802")
  GetClubMembersClashBattleContributionsRes GetClubMembersClashBattleContributions(1: GetClubMembersClashBattleContributionsReq request) (id = "4803")
  GetClubMembersClashSeasonContributionsRes GetClubMembersClashSeasonContributions(1: GetClubMembersClashSeasonContributionsReq request) (id = "4804")
  DEBUG_GiveClashBattlePointsRes DEBUG_GiveClashBattlePoints(1: DEBUG_GiveClashBattlePointsReq request) (id = "4806")
}
