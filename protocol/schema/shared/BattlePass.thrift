include "Reward.thrift"
include "User.thrift"

namespace cpp DataMainServer.BattlePassService

// Levels are counted from 0. Past the listed levels come infinite ones, which all pay the same.
struct BattlePassLevel {
  1: optional Reward.Reward FreeReward
  2: optional Reward.Reward PaidReward
  3: optional i32 RequiredPoints
}

struct BattlePassEventInfo {
  1: optional string GameEventId // the Guid of the live event that runs the pass, not its kind
  2: optional list<BattlePassLevel> BattlePassLevelList
  3: optional i32 SeasonNumber
  4: optional double BoostPointEarningMultiplier
  5: optional i32 BoostAdvanceLevels
  6: optional i32 InfiniteLevelRequiredPts
}

struct BattlePassUserInfo {
  1: optional list<i32> ClaimedFreeRewardNumbers
  2: optional list<i32> ClaimedPaidRewardNumbers
  3: optional bool DidPurchasePaidPass
  4: optional i32 __OBSOLETE__Points
  5: optional string GameEventId
  6: optional i32 CurrentLevel
  7: optional i32 PointsInCurrentLevel
  8: optional double PointEarningMultiplier = 2.0
  9: optional i32 CurrentLevelInfinite // over the listed and the infinite levels
  10: optional i32 PointsInCurrentLevelInfinite
  11: optional BattlePassLevel VisibleInfiniteLevel
}

struct BattlePassFullInfo {
  1: optional BattlePassUserInfo UserInfo
  2: optional BattlePassEventInfo PassInfo
}

// An event of the broadcast channel "battlePassRewardClaimed_v2".
struct BroadcastRewardClaimedEvt {
  1: optional User.UserRep UserRep
  2: optional Reward.Reward Reward
}

// The content of a persistent notification.
struct UncollectedRewardsNotification {
  1: optional list<Reward.Reward> Uncollected
  2: optional i32 SeasonNumber
}
