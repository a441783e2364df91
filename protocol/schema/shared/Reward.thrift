include "CoinChangeReason.thrift"
include "Giftbox.thrift"

namespace cpp DataMainServer.ClaimableReward

struct CoinReward {
  1: optional i64 CoinAmount = 0
  2: optional CoinChangeReason.CoinChangeReason CoinChangeReason
}

// An item of a collection, or pieces of it.
struct CollectableReward {
  1: optional i32 ItemIdToGive // the item's id within its collection
  2: optional i32 ItemPiecesCount
  3: optional string CollectionId // "Boards", "Tables", "Emotes", "AvatarFrames" or "Dice"
}

// What a claim grants. Absent, 0, false or empty means none of that kind.
struct Reward {
  1: optional CoinReward CoinReward
  2: optional i32 _RESERVED // retired, still on the wire
  3: optional i32 Charges = 0
  4: optional string Trophy // the trophy's id
  5: optional i32 GiftboxTier1TicketsReward = 0
  6: optional i32 GiftboxTier2TicketsReward = 0
  7: optional i32 GiftboxTier3TicketsReward = 0
  8: optional i32 DiceToUnlock = 0 // id of a whole item of the "Dice" collection
  9: optional i32 BaseSpinTheWheelSpinTickets = 0 // spins of the basic wheel
  10: optional map<i32, i32> ScratchcardTicketsByTiers // tier to count
  11: optional bool HasWildCard = false
  12: optional CollectableReward CollectableReward
  13: optional map<i32, i32> LuckyBoxTicketsByTiers // tier to count
}

struct ClaimRewardRes {
  1: optional list<Giftbox.BoxRewardItem> WildCardRewards // what the reward's wild card turned into
}
