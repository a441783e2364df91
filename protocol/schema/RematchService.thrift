include "shared/GameJoinData.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.Rematch

struct RematchInfo {
  1: optional string RoomId
  2: optional i32 TargetGamePoints = 30
}

struct DeclareIntentReq {
  1: optional string OpponentUserId
  2: optional bool WantRematch
  3: optional RematchInfo RematchInfo
}

struct DeclareIntentRes {
}

struct OpponentIntentChangedEvt {
  1: optional User.UserRep OpponentUserRep
  2: optional bool WantRematch
}

struct JoinNewGameEvt {
  1: optional User.UserRep OpponentUserRep
  2: optional GameJoinData.GameJoinData GameStartData
}

service RematchService {
  void OpponentIntentChanged(1: OpponentIntentChangedEvt event) (event = "601")
  void JoinNewGame(1: JoinNewGameEvt event) (event = "602")

  DeclareIntentRes DeclareIntent(1: DeclareIntentReq request) (id = "600")
}
