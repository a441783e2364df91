include "shared/User.thrift"

namespace cpp DataMainServer.Arena

// Runs of wins in one room group, which names the arena.

enum ResumeArenaResult {
  SUCCESS = 1,
  ALREADY_ENTERED = 2,
}

struct EnterArenaReq {
  1: optional i32 RoomGroupId
}

struct EnterArenaRes {
}

struct GetSelfArenaDataReq {
  1: optional i32 RoomGroupId
}

struct GetSelfArenaDataRes {
  1: optional bool Entered
  2: optional i32 ConsecutiveWins
  3: optional bool CanResume // the run lost in the last match
  4: optional i32 ResumeChargesPrice
  5: optional i32 ResumeConsecutiveWins
}

struct ResumeArenaReq {
  1: optional i32 RoomGroupId
}

struct ResumeArenaRes {
  1: optional ResumeArenaResult Result = ResumeArenaResult.SUCCESS
  2: optional bool Entered
  3: optional i32 ConsecutiveWins
}

// An item of the broadcast channel "arenaEnter".
struct BroadcastPlayerEnteredEvt {
  1: optional User.UserRep UserRep
  2: optional i32 RoomGroupId
}

service ArenaService {
  EnterArenaRes EnterArena(1: EnterArenaReq request) (id = "900")
  GetSelfArenaDataRes GetSelfArenaData(1: GetSelfArenaDataReq request) (id = "901")
  ResumeArenaRes ResumeArena(1: ResumeArenaReq request) (id = "902")
}
