namespace cpp DataMainServer.LuckyBoxService

struct LuckyBoxTier {
  1: optional i32 MinCoins
  2: optional i32 MaxCoins
  3: optional i32 JackpotCoins
  4: optional i32 CloverBonusPercent = 50
  5: optional string ProductId // sells a ticket of the tier
}

struct UserLuckyBoxInfo {
  1: optional map<i32, i32> TiersToTicketCountMap
  2: optional i64 LastBoxTimeTicks
  3: optional i32 LastBoxTier
  4: optional bool DidEverOpenedBox
}

struct LuckyBoxFullInfo {
  1: optional list<LuckyBoxTier> TiersInfo // by tier, counted from 0
  2: optional UserLuckyBoxInfo UserInfo
}
