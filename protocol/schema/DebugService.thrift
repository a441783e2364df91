namespace cpp DataMainServer.DebugService

// Changes to the player's own account on test servers.

struct AddCoinsReq {
  1: optional i64 CoinChangeAmount
}

struct AddCoinsRes {
}

struct AddLevelReq {
  1: optional i32 LevelChangeAmount // senders put the level to reach here
}

struct AddLevelRes {
}

struct AddXPReq {
  1: optional i32 XPChangeAmount
}

struct AddXPRes {
}

struct SetHourlyBonusReq {
  1: optional i32 BonusTier
}

struct SetHourlyBonusRes {
}

service DebugService {
  AddCoinsRes DEBUG_AddCoins(1: AddCoinsReq request) (id = "2800")
  AddLevelRes DEBUG_AddLevel(1: AddLevelReq request) (id = "2801")
  AddXPRes DEBUG_AddXP(1: AddXPReq request) (id = "2802")
  SetHourlyBonusRes DEBUG_SetHourlyBonus(1: SetHourlyBonusReq request) (id = "2803")
}
