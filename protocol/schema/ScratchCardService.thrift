include "shared/ScratchCard.thrift"

namespace cpp DataMainServer.ScratchCardService

struct ScratchCardTicketsEarnedEvt {
  1: optional ScratchCard.UserScratchCardInfo UserScratchCardInfo
}

struct ScratchCardContent {
  1: optional list<ScratchCard.ScratchCardReward> RewardsInSquares
}

struct ClaimScratchCardReq {
  1: optional i32 Tier
}

struct ClaimScratchCardRes {
  1: optional ScratchCardContent CardContent
  2: optional ScratchCard.ScratchCardReward EarnedReward
  3: optional ScratchCard.UserScratchCardInfo UserScratchCardInfo
}

struct ClaimTier0TicketReq {
}

struct ClaimTier0TicketRes {
  1: optional ScratchCard.UserScratchCardInfo UserScratchCardInfo
}

service ScratchCardService {
  void ScratchCardTicketsEarned(1: ScratchCardTicketsEarnedEvt event) (event = "3402")

  ClaimScratchCardRes ClaimScratchCard(1: ClaimScratchCardReq request) (id = "3400")
  ClaimTier0TicketRes ClaimTier0Ticket(1: ClaimTier0TicketReq request) (id = "3401")
}
