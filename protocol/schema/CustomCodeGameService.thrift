include "shared/GameJoinData.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.CustomCodeGameService

// A private game that another player joins by typing its code.

enum JoinGameResult {
  SUCCESS = 1,
  INVALID_CODE = 2,
  SOMEONE_ALREADY_JOINED = 3,
}

struct CreateNewGameReq {
  1: optional string BetRoomId
}

struct CreateNewGameRes {
  1: optional i32 GameCode // shown and typed as decimal digits
}

struct DestroyGameReq {
}

struct DestroyGameRes {
}

struct JoinGameReq {
  1: optional i32 GameCode
}

struct JoinGameRes {
  1: optional JoinGameResult Result = JoinGameResult.SUCCESS
  2: optional string BetRoomId
  3: optional User.UserRep CreatorUserRep
}

struct LeaveGameReq {
}

struct LeaveGameRes {
}

struct AcceptGameReq {
}

struct AcceptGameRes {
}

struct OpponentChangedEvt {
  1: optional User.UserRep OpponentUserRep // absent when the player who joined has left
}

struct GameDestroyedEvt {
  1: optional i32 GameCode
}

struct GameStartEvt {
  1: optional User.UserRep OpponentUserRep
  2: optional GameJoinData.GameJoinData GameStartData
}

service CustomCodeGameService {
  void OpponentChanged(1: OpponentChangedEvt event) (event = "1105")
  void GameDestroyed(1: GameDestroyedEvt event) (event = "1106")
  void GameStart(1: GameStartEvt event) (event = "1107")

  CreateNewGameRes CreateNewGame(1: CreateNewGameReq request) (id = "1100")
  DestroyGameRes DestroyGame(1: DestroyGameReq request) (id = "1101")
  JoinGameRes JoinGame(1: JoinGameReq request) (id = "1102")
  LeaveGameRes LeaveGame(1: LeaveGameReq request) (id = "1103")
  AcceptGameRes AcceptGame(1: AcceptGameReq request) (id = "1104")
}
