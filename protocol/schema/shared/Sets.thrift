namespace cpp DataMainServer.Sets

// The sets whose reward the player has claimed, by collection.
struct ClaimedSetsInfo {
  1: optional map<string, list<i32>> SetIdsWithClaimedRewardsByCollectionId
}
