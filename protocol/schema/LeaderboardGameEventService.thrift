include "shared/LeaderboardEvent.thrift"

namespace cpp DataMainServer.LeaderboardEvent

struct JoinLeaderboardEventReq {
  1: optional i32 InitialPointsCount = 0
}

struct JoinLeaderboardEventRes {
  1: optional LeaderboardEvent.LeaderboardEventRoomInfo SelfRoomInfo
}

struct GetSelfLeaderboardEventRoomInfoReq {
}

struct GetSelfLeaderboardEventRoomInfoRes {
  1: optional LeaderboardEvent.LeaderboardEventRoomInfo SelfRoomInfo
}

struct AddLeaderboardEventPointsReq {
  1: optional i32 PointsCount
}

struct AddLeaderboardEventPointsRes {
}

service LeaderboardGameEventService {
  JoinLeaderboardEventRes JoinLeaderboardEvent(1: JoinLeaderboardEventReq request) (id = "3100")
  GetSelfLeaderboardEventRoomInfoRes GetSelfLeaderboardEventRoomInfo(1: GetSelfLeaderboardEventRoomInfoReq request) (id = "3101")
  AddLeaderboardEventPointsRes AddLeaderboardEventPoints(1: AddLeaderboardEventPointsReq request) (id = "3102")
}
