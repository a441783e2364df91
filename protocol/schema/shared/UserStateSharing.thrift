namespace cpp DataMainServer.UserStateSharing

// Where a player is.
enum UserSceneState {
  IN_MENUS = 1,
  IN_GAME = 2,
  SPECTATING = 3,
}

struct UserGameState {
  1: optional string RoomId
  2: optional i64 BetCoins
}

struct UserState {
  1: optional UserSceneState State = UserSceneState.IN_MENUS
  2: optional UserGameState GameState // given with IN_GAME
}
