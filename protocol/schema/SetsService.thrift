include "shared/Reward.thrift"
include "shared/Sets.thrift"

namespace cpp DataMainServer.Sets

struct ClaimRewardForCollectingSetReq {
  1: optional i32 SetId
  2: optional string CollectionId
}

struct ClaimRewardForCollectingSetRes {
  1: optional Sets.ClaimedSetsInfo ClaimedSetsInfo
  2: optional Reward.Reward ClaimedReward
}

service SetsService {
  ClaimRewardForCollectingSetRes ClaimRewardForCollectingSet(1: ClaimRewardForCollectingSetReq request) (id = "4401")
}
