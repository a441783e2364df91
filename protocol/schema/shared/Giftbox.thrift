namespace cpp DataMainServer.Giftboxes

enum GiftboxType {
  NORMAL_TIER1 = 0,
  NORMAL_TIER2 = 1,
  NORMAL_TIER3 = 2,
}

enum GiftboxRewardType {
  COLLECTABLE = 1,
  COINS = 2,
  CHARGE = 3,
}

// One reward out of a box, out of the extra rewards, or what a wild card turned into.
struct BoxRewardItem {
  1: optional GiftboxRewardType Type
  2: optional string TypeItemId // for COLLECTABLE: the item's id within its collection, in digits
  3: optional i32 Count // coins, or pieces of the collection item
  4: optional i32 DuplicateCardsConvertedChargesCount
  5: optional string CollectionId
  6: optional i32 DuplicateCardsCount // how many of the Count pieces were duplicates
  7: optional i32 ActuallyEarnedCharges
}

// Unopened tickets by tier; always the whole table, never a change.
struct GiftboxTicketInfo {
  1: optional map<GiftboxType, i32> BoxTypeToTicketCount
}

struct WinPointsInfo {
  1: optional i32 CurrentWinPointCount
}

// The giftbox part of the log-in answer.
struct GiftboxAuthInfo {
  1: optional GiftboxTicketInfo GiftboxTicketInfo
  2: optional WinPointsInfo WinPointsInfo
  3: optional bool DisableGiftboxInAppPurchases // the store then refuses every product with "giftbox" in its id
}
