include "shared/GameEvents.thrift"

namespace cpp DataMainServer.CollectForRewardsEvent

enum EarnItemResult {
  SUCCESS = 1,
  DAILY_LIMIT_REACHED = 2,
}

enum LoseItemResult {
  SUCCESS = 1,
  LOWER_LIMIT_REACHED = 2,
}

struct EventUserState {
  1: optional i32 TotalCollectedItems
  2: optional i32 DailyCollectedItems
  3: optional list<i32> ClaimedRewardStages = {} // from 0, in the order of the event's tiers
}

struct GetUserStateReq {
  1: optional GameEvents.GameEventId GameEvent
}

struct GetUserStateRes {
  1: optional EventUserState UserState
}

struct EarnItemsReq {
  1: optional GameEvents.GameEventId GameEvent
  2: optional i32 Points = 1
}

struct EarnItemsRes {
  1: optional EventUserState UserState
  2: optional EarnItemResult Result = EarnItemResult.SUCCESS
}

struct LoseItemReq {
  1: optional GameEvents.GameEventId GameEvent
}

struct LoseItemRes {
  1: optional EventUserState UserState
  2: optional LoseItemResult Result = LoseItemResult.SUCCESS
}

struct ClaimRewardReq {
  1: optional GameEvents.GameEventId GameEvent
  2: optional i32 RewardStage
  3: optional i64 RewardCoinAmount
  4: optional string RewardTrophyId
  5: optional double RewardMultiplier = 1.0
  6: optional bool HasRewardSpin = false
  7: optional i32 RewardGiftboxTier1Tickets = 0
  8: optional bool HasFreeScratchCard = false
  9: optional bool HasWildCard = false
}

struct ClaimRewardRes {
  1: optional EventUserState UserState
  2: optional bool ClaimSucceeded
}

service CollectForRewardsEventService {
  GetUserStateRes GetUserState(1: GetUserStateReq request) (id = "2400")
  EarnItemsRes EarnItems(1: EarnItemsReq request) (id = "2401")
  LoseItemRes LoseItem(1: LoseItemReq request) (id = "2402")
  ClaimRewardRes ClaimReward(1: ClaimRewardReq request) (id = "2403")
}
