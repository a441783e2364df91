namespace cpp DataMainServer.Matchmaking

// How to enter one game. Also stored on the device for rejoining.
struct GameJoinData {
  1: optional string GameServerURL
  2: optional string GameId
  3: optional string GameConnectToken (secret = "") // admits this player to the seat
  4: optional i32 SeatId
  5: optional bool PlayersWereFriendsAtGameStartTime
}

// How to watch a game. Only the stored record of a running game has a place for it.
struct GameSpectateData {
  1: optional string GameServerURL
  2: optional string GameId
  3: optional string RoomId
  4: optional i64 BetCoins
}
