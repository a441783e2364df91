include "shared/BoardsForWins.thrift"

namespace cpp DataMainServer.BoardsForWins

// Winning often enough in every room of a group earns the group's board.

struct ProgressMadeEvt {
  1: optional BoardsForWins.BoardsForWinsProgress BoardsForWinsProgress // the whole record after the change
  2: optional i32 GroupId // where the progress was made
}

struct ClaimBoardReq {
  1: optional i32 GroupId
}

struct ClaimBoardRes {
}

struct DEBUG_GiveProgressReq {
  1: optional i32 GroupId
  2: optional i32 BetId
}

struct DEBUG_GiveProgressRes {
}

struct DEBUG_ResetReq {
}

struct DEBUG_ResetRes {
}

service BoardsForWinsService {
  void ProgressMade(1: ProgressMadeEvt event) (event = "4302")

  ClaimBoardRes ClaimBoard(1: ClaimBoardReq request) (id = "4301")
  DEBUG_GiveProgressRes DEBUG_GiveProgress(1: DEBUG_GiveProgressReq request) (id = "4303")
  DEBUG_ResetRes DEBUG_Reset(1: DEBUG_ResetReq request) (id = "4304")
}
