namespace cpp DataMainServer.SpinTheWheelService

// Tiers are counted from 0.

struct WheelReward {
  1: optional i64 Coins
}

struct PriceStep {
  1: optional i32 Multiplier // applied to every base prize of the tier
  2: optional string ProductId // sells a ticket of the tier
}

// Entry t of a price step list belongs to paid tier t.
struct WheelTiersInfo {
  1: optional list<WheelReward> BasePaidWheelRewardsList
  2: optional list<PriceStep> PaidWheelPersonalizedPriceStepsForTiers
  4: optional list<PriceStep> PaidWheelPriceStepsForTiers
  3: optional list<WheelReward> BaseFreeRewardsList
}

struct WheelStateInfo {
  1: optional i64 LastClaimTimeTicks // UTC
  2: optional i32 LastClaimedTier
  3: optional bool DidEverClaim
  4: optional map<i32, i32> TiersToTicketCountMap
}

struct SpinsanityState {
  1: optional string LastKnownSpinsanityEventId
  2: optional i32 HighestClaimedPaidTier
}

struct UserWheelInfo {
  1: optional map<i32, i32> TiersToTicketCountMap // paid tickets
  2: optional WheelStateInfo PaidWheelState
  3: optional WheelStateInfo FreeWheelState
  4: optional SpinsanityState SpinsanityState
}

struct WheelFullInfo {
  1: optional WheelTiersInfo TiersInfo
  2: optional UserWheelInfo UserWheelInfo
}
