namespace cpp DataMainServer.BoardsForWins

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
