include "shared/Giftbox.thrift"

namespace cpp DataMainServer.Giftboxes

enum OpenBoxStatus {
  SUCCESS = 0,
  NO_TICKETS = 1,
}

enum ClaimExtraRewardsStatus {
  SUCCESS = 0,
  REWARD_UNAVAILABLE = 1,
}

enum ClaimWinPointBoxResult {
  SUCCESS = 0,
  NOT_ENOUGH_POINTS = 1,
}

// What one tier can drop. A chance below 1 is a probability, from 1 on a number of cards.
struct GiftboxTypeInfo {
  1: optional double Tier1CardChance
  2: optional double Tier2CardChance
  3: optional double Tier3CardChance
  4: optional i32 CoinDropRangeStart
  5: optional i32 CoinDropRangeEnd
}

struct GiftboxTicketCountChangedEvt {
  1: optional Giftbox.GiftboxTicketInfo GiftboxTicketInfo
}

struct WinPointsChangedEvt {
  1: optional i32 CurrentWinPointCount
}

struct GetGiftboxTypeInfoReq {}

struct GetGiftboxTypeInfoRes {
  1: optional map<Giftbox.GiftboxType, GiftboxTypeInfo> BoxTypeInfo
}

struct OpenBoxReq {
  1: optional Giftbox.GiftboxType TypeToOpen
}

struct OpenBoxRes {
  1: optional OpenBoxStatus Status = OpenBoxStatus.SUCCESS
  2: optional list<Giftbox.BoxRewardItem> Rewards // in the order in which they are revealed
  3: optional Giftbox.GiftboxTicketInfo PostOpenTicketInfo
  4: optional string ExtraRewardsSecurityGuid (secret = "") // ClaimExtraRewards must send it back
  5: optional i32 ExtraRewardCount
}

struct ClaimWinPointBoxReq {}

struct ClaimWinPointBoxRes {
  1: optional ClaimWinPointBoxResult Result = ClaimWinPointBoxResult.SUCCESS
  2: optional Giftbox.GiftboxType EarnedBoxType
}

struct AddWinPointsReq {
  1: optional i32 WinPointCount // may be negative
}

struct AddWinPointsRes {}

struct AddGiftboxTicketReq {
  1: optional Giftbox.GiftboxType TypeToGive
  2: optional i32 BoxCount
}

struct AddGiftboxTicketRes {}

struct ClaimExtraRewardsReq {
  1: optional string Guid (secret = "") // the ExtraRewardsSecurityGuid of the last opened box
}

struct ClaimExtraRewardsRes {
  1: optional ClaimExtraRewardsStatus Status = ClaimExtraRewardsStatus.SUCCESS
  2: optional list<Giftbox.BoxRewardItem> Rewards
}

service GiftboxesService {
  void GiftboxTicketCountChanged(1: GiftboxTicketCountChangedEvt event) (event = "2700")
  void WinPointsChanged(1: WinPointsChangedEvt event) (event = "2703")
  GetGiftboxTypeInfoRes GetGiftboxTypeInfo(1: GetGiftboxTypeInfoReq request) (id = "2701")
  OpenBoxRes OpenBox(1: OpenBoxReq request) (id = "2702")
  ClaimWinPointBoxRes ClaimWinPointBox(1: ClaimWinPointBoxReq request) (id = "2704")
  AddWinPointsRes DEBUG_AddWinPoints(1: AddWinPointsReq request) (id = "2705")
  AddGiftboxTicketRes DEBUG_AddGiftboxTicket(1: AddGiftboxTicketReq request) (id = "2706")
  ClaimExtraRewardsRes ClaimExtraRewards(1: ClaimExtraRewardsReq request) (id = "2707")
}
