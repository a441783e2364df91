include "Reward.thrift"
include "User.thrift"

namespace cpp DataMainServer.Quests

enum QuestType {
  WIN_GAMES = 1,
  USE_EMOTICONS = 2,
  PLAY_GAMES = 3,
  PLAY_ARENA_GAME = 4,
  PLAY_TOURNAMENT_GAME = 5,
  PLAY_WITH_A_FRIEND = 6,
  COMPLETE_AN_ARENA = 7,
  GIN = 8,
  UNDERCUT = 9,
  WIN_GAME_IN_1_ROUND = 10,
  RANK_UP_IN_TOURNAMENT = 11,
  INVITE_FRIEND_TO_INSTALL = 16,
  OVER_30 = 17,
  OVER_35 = 18,
  OVER_40 = 19,
}

struct Quest {
  1: optional i32 SlotNo
  2: optional QuestType QuestType
  3: optional i32 ProgressTarget
  4: optional i64 RewardCoins
  5: optional i32 ProgressCurrent
  6: optional i64 AcquireTimestamp
  7: optional bool Claimed = false
}

struct UserQuestsInfo {
  1: optional list<Quest> Slots
  2: optional i64 NextRefillTimeUTC // ticks
  3: optional bool CanRenewForFree
  4: optional i32 RenewChargesCost
}

struct QuestReward {
  1: optional Reward.Reward Reward
  2: optional i32 QuestCountRequired
}

struct WeeklyQuestsState {
  1: optional i32 PointsUserHas
  2: optional list<QuestReward> QuestRewards
  3: optional i64 NextResetTimeTicksUtc
}

// An event of the broadcast channel "questsClaimed".
struct BroadcastQuestClaimedEvt {
  1: optional User.UserRep UserRep
  2: optional QuestType QuestType
  3: optional i64 RewardCoins
}
