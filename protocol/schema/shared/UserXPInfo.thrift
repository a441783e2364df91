namespace cpp DataMainServer.User

struct UserXPInfo {
  1: optional i32 CurrentXP // gathered within the current level
  2: optional i32 XPNeededToLevelUp // completes the current level
  3: optional i32 CurrentLevel
}
