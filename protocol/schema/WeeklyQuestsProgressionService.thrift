include "shared/Quests.thrift"

namespace cpp DataMainServer.Quests

struct GetWeeklyQuestsStateReq {
}

struct GetWeeklyQuestsStateRes {
  1: optional Quests.WeeklyQuestsState State
}

struct DEBUG_SetQuestWeeklyPointsReq {
  1: optional i32 PointsToSet
}

struct DEBUG_SetQuestWeeklyPointsRes {
  1: optional Quests.WeeklyQuestsState State
}

struct DEBUG_ResetQuestWeeklyRewardsReq {
}

struct DEBUG_ResetQuestWeeklyRewardsRes {
  1: optional Quests.WeeklyQuestsState State
}

service WeeklyQuestsProgressionService {
  GetWeeklyQuestsStateRes GetWeeklyQuestsState(1: GetWeeklyQuestsStateReq request) (id = "5100")
  DEBUG_SetQuestWeeklyPointsRes DEBUG_SetQuestWeeklyPoints(1: DEBUG_SetQuestWeeklyPointsReq request) (id = "5101")
  DEBUG_ResetQuestWeeklyRewardsRes DEBUG_ResetQuestWeeklyRewards(1: DEBUG_ResetQuestWeeklyRewardsReq request) (id = "5102")
}
