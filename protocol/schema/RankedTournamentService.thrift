include "shared/RankedTournament.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.RankedTournament

// A week of ranks, each paid for once and completed by collecting its points.

struct StartRankReq {
  1: optional i32 RankNo
}

struct StartRankRes {
}

struct GetSelfRankDataReq {
}

struct GetSelfRankDataRes {
  1: optional i32 ActiveRankNo // holds while IsActiveInRank
  2: optional i32 CompletedRankNo // the highest one this week, 0 for none
  3: optional i32 ActiveRankPoints
  4: optional bool IsActiveInRank = false
  5: optional bool CanResume // the rank lost in the last match
  6: optional i32 ResumeChargesPrice
  7: optional i32 ResumeActiveRankPoints
}

struct GetTournamentInfoReq {
}

struct ResumeTournamentReq {
}

struct ResumeTournamentRes {
  1: optional i32 ActiveRankPoins
}

struct DEBUG_SetStageReq {
  1: optional i32 RankNumber
}

struct DEBUG_SetStageRes {
}

struct PointsEarnedEvt {
  1: optional i32 PointsEarned
  2: optional i32 ActiveRankPoints
  3: optional bool RankCompleted
  4: optional i32 CompletedRankNo
}

// An item of the broadcast channel "tournamentRankEntered".
struct BroadcastRankEnteredEvt {
  1: optional User.UserRep UserRep
  2: optional i32 RankNo
}

service RankedTournamentService {
  void PointsEarned(1: PointsEarnedEvt event) (event = "810")

  StartRankRes StartRank(1: StartRankReq request) (id = "800")
  GetSelfRankDataRes GetSelfRankData(1: GetSelfRankDataReq request) (id = "802")
  RankedTournament.GetTournamentInfoRes GetTournamentInfo(1: GetTournamentInfoReq request) (id = "803")
  ResumeTournamentRes ResumeTournament(1: ResumeTournamentReq request) (id = "804")
  DEBUG_SetStageRes DEBUG_SetStage(1: DEBUG_SetStageReq request) (id = "805")
}
