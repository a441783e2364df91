include "shared/FreeRewards.thrift"

namespace cpp DataMainServer.FreeRewards

struct ClaimFreeRewardReq {}

struct ClaimFreeRewardRes {
  1: optional FreeRewards.FreeRewardsInfo RewardsInfo
  2: optional i32 ClaimedDiceChargesAfterFreeLimit // the part of EarnedCharges that was really added
  3: optional i64 EarnedCoins
  4: optional i32 EarnedCharges
}

struct DEBUG_ResetRewardReq {}

struct DEBUG_ResetRewardRes {
  1: optional FreeRewards.FreeRewardsInfo RewardsInfo
}

service FreeRewardsService {
  ClaimFreeRewardRes ClaimFreeReward(1: ClaimFreeRewardReq request) (id = "3000")
  DEBUG_ResetRewardRes DEBUG_ResetReward(1: DEBUG_ResetRewardReq request) (id = "3001")
}
