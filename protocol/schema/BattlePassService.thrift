include "shared/BattlePass.thrift"
include "shared/Reward.thrift"

namespace cpp DataMainServer.BattlePassService

enum PassType {
  FREE = 1,
  PAID = 2,
}

struct BattlePassPurchaseProcessedEvt {
  1: optional BattlePass.BattlePassUserInfo UserInfo
}

struct EarnPointsReq {
  1: optional i32 Points
  2: optional bool AllowInfiniteLevelUps = false
}

struct EarnPointsRes {
  1: optional BattlePass.BattlePassUserInfo UserInfo
}

struct ClaimRewardReq {
  1: optional i32 LevelToClaim
  2: optional PassType PassType
  3: optional bool WatchedAd = false
}

struct ClaimRewardRes {
  1: optional BattlePass.BattlePassUserInfo UserInfo
  2: optional Reward.Reward ClaimedReward
  3: optional Reward.ClaimRewardRes ClaimedRewardRes
  4: optional BattlePass.BattlePassLevel NextInfiniteLevel
}

service BattlePassService {
  void BattlePassPurchaseProcessed(1: BattlePassPurchaseProcessedEvt event) (event = "3802")

  EarnPointsRes EarnPoints(1: EarnPointsReq request) (id = "3800")
  ClaimRewardRes ClaimReward(1: ClaimRewardReq request) (id = "3801")
}
