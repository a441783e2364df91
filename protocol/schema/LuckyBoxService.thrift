include "shared/LuckyBox.thrift"

namespace cpp DataMainServer.LuckyBoxService

struct LuckyBoxTicketsEarnedEvt {
  1: optional LuckyBox.UserLuckyBoxInfo UserLuckyBoxInfo
}

struct LuckyBoxReward {
  1: optional i64 TotalCoins
  2: optional i64 BaseCoins
  3: optional i64 CloverExtraCoins
  4: optional i64 JackpotExtraCoins
}

struct ClaimLuckyBoxReq {
  1: optional i32 Tier
  2: optional bool FoundClover
  3: optional bool DEBUG_ForceJackpot
}

struct ClaimLuckyBoxRes {
  2: optional LuckyBoxReward Reward
  3: optional LuckyBox.UserLuckyBoxInfo UserInfo
}

struct ClaimTier0TicketReq {
}

struct ClaimTier0TicketRes {
  1: optional LuckyBox.UserLuckyBoxInfo UserLuckyBoxInfo
}

struct DEBUG_SetTierReq {
  1: optional i32 Tier
}

struct DEBUG_SetTierRes {
  1: optional LuckyBox.UserLuckyBoxInfo UserLuckyBoxInfo
}

service LuckyBoxService {
  void LuckyBoxTicketsEarned(1: LuckyBoxTicketsEarnedEvt event) (event = "4502")

  ClaimLuckyBoxRes ClaimLuckyBox(1: ClaimLuckyBoxReq request) (id = "4500")
  ClaimTier0TicketRes ClaimTier0Ticket(1: ClaimTier0TicketReq request) (id = "4501")
  DEBUG_SetTierRes DEBUG_SetTier(1: DEBUG_SetTierReq request) (id = "4503")
}
