namespace cpp DataMainServer.BoardsForWins

// Winning often enough in every room of a group earns the group's board.

struct ProgressInRoom {
  1: optional i32 RequiredWins
  2: optional i32 WinsPlayerHasNow = 0
}

struct ProgressInGroup {
  1: optional map<i32, ProgressInRoom> ProgressInRoomByBetId
  2: optional ProgressInRoom ProgressInArena
}

struct BoardsForWinsProgress {
  1: optional map<i32, ProgressInGroup> ProgressInGroupByGroupId
}

struct ProgressMadeEvt {
  1: optional BoardsForWinsProgress BoardsForWinsProgress // the whole record after the change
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
