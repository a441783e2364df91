namespace cpp DataMainServer.SpinTheWheelService

struct WheelReward {
  1: optional i64 Coins
}

struct PriceStep {
  1: optional i32 Multiplier // of every base prize on this tier
  2: optional string ProductId // sells this tier's ticket
}

struct WheelTiersInfo {
  1: optional list<WheelReward> BasePaidWheelRewardsList
  2: optional list<PriceStep> PaidWheelPersonalizedPriceStepsForTiers
  4: optional list<PriceStep> PaidWheelPriceStepsForTiers
  3: optional list<WheelReward> BaseFreeRewardsList
}

struct WheelStateInfo {
  1: optional i64 LastClaimTimeTicks // 100 ns units since 0001-01-01
  2: optional i32 LastClaimedTier
  3: optional bool DidEverClaim
  4: optional map<i32, i32> TiersToTicketCountMap
}

struct SpinsanityState {
  1: optional string LastKnownSpinsanityEventId
  2: optional i32 HighestClaimedPaidTier
}

// The player's tickets and where both wheels stand.
struct UserWheelInfo {
  1: optional map<i32, i32> TiersToTicketCountMap // paid tiers; one without an entry has none
  2: optional WheelStateInfo PaidWheelState
  3: optional WheelStateInfo FreeWheelState
  4: optional SpinsanityState SpinsanityState
}

struct WheelFullInfo {
  1: optional WheelTiersInfo TiersInfo
  2: optional UserWheelInfo UserWheelInfo
}
