include "Giftbox.thrift"

namespace cpp DataMainServer.InAppPurchase

// What a gift product sends to the friend who gets it.
struct GiftContent {
  1: optional i32 Coins
  2: optional i32 GiftboxTier2Tickets
  3: optional i32 GiftboxTier3Tickets
}

// What one store product grants.
struct PurchaseItemInfo {
  1: optional string ItemId
  7: optional double DefaultUSDPrice // shown when the platform's store gives no price
  2: optional i64 Coins
  3: optional bool PiggyBankBreak
  4: optional double PiggyBankExtraBonusPercentage
  5: optional i32 BoostUserLevelTo = 0
  6: optional string AddTrophy
  8: optional i32 __OBSOLETE__SpinTheWheelDeluxeTickets = 0
  9: optional i32 DiceCharges = 0
  10: optional map<Giftbox.GiftboxType, i32> Giftboxes = {}
  11: optional GiftContent Gift
  12: optional map<i32, i32> SpinTheWheelPaidTierToTickets = {}
  13: optional bool HasBattlePassTicket = false
  14: optional i32 BattlePassAdvanceLevels = 0
  15: optional double BattlePassPointsEarningMultiplier = 1.0
}

struct UserIAPInfo {
  1: optional map<string, i32> PurchaseCounts = {} // by product
}
