namespace cpp DataMainServer.ScratchCardService

// Tiers are counted from 0.

struct ScratchCardReward {
  1: optional i64 Coins
}

struct PriceStep {
  1: optional i32 Multiplier // applied to every base prize of the tier
  2: optional string ProductId // sells a ticket of the tier
}

struct ScratchCardTiersInfo {
  1: optional list<ScratchCardReward> BaseRewardsList
  2: optional list<PriceStep> PriceStepsForTiers // by tier
}

struct UserScratchCardInfo {
  1: optional map<i32, i32> TiersToTicketCountMap
  2: optional i64 LastScratchTimeTicks
  3: optional i32 LastScratchedTier
  4: optional bool DidEverScratchCard
}

struct ScratchCardFullInfo {
  1: optional ScratchCardTiersInfo TiersInfo
  2: optional UserScratchCardInfo UserScratchCardInfo
}
