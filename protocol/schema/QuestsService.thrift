include "shared/Quests.thrift"
include "shared/Reward.thrift"

namespace cpp DataMainServer.Quests

enum ClaimQuestResult {
  SUCCESS = 1,
  FAIL = 2,
}

enum RenewSlotResult {
  SUCCESS = 1,
  CANT_RENEW = 2,
}

struct QuestsUpdatedEvt {
  1: optional Quests.UserQuestsInfo QuestsInfo
}

struct SetSlotProgressReq {
  1: optional i64 SlotNo // 64 bits here only
  2: optional i32 Progress // the whole new progress, not a step
}

struct SetSlotProgressRes {
  1: optional bool Completed
}

struct GetActiveQuestsReq {
}

struct GetActiveQuestsRes {
  1: optional Quests.UserQuestsInfo QuestsInfo
}

struct RenewSlotReq {
  1: optional i32 SlotNo
  2: optional bool PaidRenew
  3: optional bool AllowModifyRenewPriceTier = true
  4: optional bool AllowModifyLastRenewDate = true
}

struct RenewSlotRes {
  1: optional RenewSlotResult Result
  2: optional Quests.Quest quest
  3: optional i32 NextRenewChargesCost
}

struct ClaimQuestReq {
  1: optional i32 SlotNo
  2: optional i32 RewardMultiplier = 1
  3: optional bool CanHandleWeeklyQuests = false
}

struct ClaimQuestRes {
  1: optional ClaimQuestResult Result
  2: optional i64 RewardCoins
  3: optional Quests.Quest NewQuest
  4: optional Quests.UserQuestsInfo QuestsInfo
  5: optional Quests.WeeklyQuestsState WeeklyQuestState
  6: optional Reward.Reward ClaimedWeeklyProgressionReward // present when this claim reached one
}

service QuestsService {
  void QuestsUpdated(1: QuestsUpdatedEvt event) (event = "1604")

  SetSlotProgressRes SetSlotProgress(1: SetSlotProgressReq request) (id = "1600")
  GetActiveQuestsRes GetActiveQuests(1: GetActiveQuestsReq request) (id = "1601")
  RenewSlotRes RenewSlot(1: RenewSlotReq request) (id = "1602")
  ClaimQuestRes ClaimQuest(1: ClaimQuestReq request) (id = "1603")
}
