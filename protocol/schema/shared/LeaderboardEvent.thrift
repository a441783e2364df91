include "GameEvents.thrift"
include "User.thrift"

namespace cpp DataMainServer.LeaderboardEvent

struct RewardStep {
  1: optional i32 MinimalRequiredRank
  2: optional i64 CoinsReward = 0
  3: optional i32 GiftboxTier1TicketsReward = 0
  4: optional i32 BaseSpinTheWheelSpins = 0
}

// Times are UTC ticks.
struct LeaderboardEventInfo {
  1: optional i64 QualificationEndTimeTicks
  2: optional i64 EventEndTimeTicks
  3: optional i64 EventStartTimeTicks
  4: optional i32 MaxRoomSize
  5: optional list<RewardStep> SortedRewardSteps
  6: optional GameEvents.GameEventId GameEventId
}

struct LeaderboardEventParticipantInfo {
  1: optional User.UserRep UserRep
  2: optional i64 Score
}

struct LeaderboardEventRoomInfo {
  1: optional list<LeaderboardEventParticipantInfo> ParticipantsSortedByPoints
}

struct LeaderboardEventInfoPerUser {
  1: optional LeaderboardEventInfo EventInfo
  2: optional LeaderboardEventRoomInfo SelfRoomInfo
}
