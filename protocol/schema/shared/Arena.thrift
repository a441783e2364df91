namespace cpp DataMainServer.Arena

struct UserArenaRoomInfo {
  1: optional i32 RoomGroupId
  3: optional i32 ConsecutiveWins
}

// The arenas that the player is inside.
struct UserArenaInfo {
  1: optional list<UserArenaRoomInfo> EnteredRooms
}
