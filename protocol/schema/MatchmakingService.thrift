include "shared/GameJoinData.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.Matchmaking

// Start calls are answered at once and empty; the outcome follows as an event.

enum GameMode {
  NORMAL = 0,
  JUST_GIN = 1,
}

enum AIType {
  NORMAL = 0,
  EASY = 1,
  DUMB = 2,
}

enum MatchCancelledReason {
  INTERNAL_ERROR = 1,
}

struct StartMatchmakingBetReq {
  1: optional string RoomId
  2: optional list<string> DontMatchWithUsers // user ids
  4: optional bool IgnoreAllMatchmakingBlocks = false
  5: optional bool DebugInstantMatchWithAI = false
  7: optional GameMode GameMode = GameMode.NORMAL
}

struct StartMatchmakingBetRes {
}

struct StartMatchmakingTournamentReq {
  1: optional string RoomId
  2: optional list<string> DontMatchWithUsers // user ids
  4: optional bool IgnoreAllMatchmakingBlocks = false
  5: optional bool DebugInstantMatchWithAI = false
}

struct StartMatchmakingTournamentRes {
}

struct StartMatchmakingArenaReq {
  1: optional string RoomId
  2: optional list<string> DontMatchWithUsers // user ids
  4: optional bool IgnoreAllMatchmakingBlocks = false
  5: optional bool DebugInstantMatchWithAI = false
}

struct StartMatchmakingArenaRes {
}

struct StartMatchmakingAIReq {
  1: optional string RoomId
  3: optional double MatchDelaySecs // before the match is announced
  4: optional bool DebugInstantMatchWithAI = false
  5: optional AIType AIType = AIType.NORMAL
}

struct StartMatchmakingAIRes {
}

struct TryCancelMatchmakingReq {
}

struct TryCancelMatchmakingRes {
  1: optional bool CancelSuccess
}

struct MatchFoundEvt {
  1: optional User.UserRep OpponentUserRep // absent for a computer opponent
  2: optional GameJoinData.GameJoinData StartData
}

struct MatchCancelledEvt {
  1: optional MatchCancelledReason Reason
}

service MatchmakingService {
  void MatchFound(1: MatchFoundEvt event) (event = "110")
  void MatchCancelled(1: MatchCancelledEvt event) (event = "111")

  StartMatchmakingBetRes StartMatchmakingBet(1: StartMatchmakingBetReq request) (id = "100")
  StartMatchmakingTournamentRes StartMatchmakingTournament(1: StartMatchmakingTournamentReq request) (id = "101")
  StartMatchmakingArenaRes StartMatchmakingArena(1: StartMatchmakingArenaReq request) (id = "104")
  TryCancelMatchmakingRes TryCancelMatchmaking(1: TryCancelMatchmakingReq request) (id = "103")
  StartMatchmakingAIRes StartMatchmakingAI(1: StartMatchmakingAIReq request) (id = "105")
}
