include "shared/Giftbox.thrift"
include "shared/Purchases.thrift"
include "shared/SpinTheWheel.thrift"

namespace cpp DataMainServer.InAppPurchase

enum ProcessPurchaseResult {
  SUCCESS_NEW_PURCHASE = 1,
  SUCCESS_ALREADY_PROCESSED = 3,
  INVALID_DATA = 2,
  PURCHASE_PENDING = 4,
}

struct AllItemsFromSet {
  1: optional string CollectionId
  2: optional i32 SetId
}

struct SpecificItemFromCollection {
  1: optional string CollectionId
  2: optional i32 CollectableId
}

struct ExtraInfo {
  1: optional bool IsKeyEventSpecialOffer
}

// What the next purchase of a personalized product must grant.
struct PersonalizedIapRewards {
  1: optional i64 Coins
  2: optional i32 Charges
  3: optional bool PiggyBreak
  4: optional map<Giftbox.GiftboxType, i32> Giftboxes = {}
  5: optional map<i32, i32> DiceCards = {}
  6: optional map<i32, i32> ScratchCardTierToTickets
  7: optional map<i32, i32> SpinTheWheelPaidTierToTickets = {}
  8: optional AllItemsFromSet AllItemsFromSet
  9: optional SpecificItemFromCollection SpecificItemFromCollection
  10: optional map<i32, i32> LuckyBoxTierToTickets
  11: optional bool BattlePassBoost
  100: optional ExtraInfo ExtraInfo
  12: optional i32 ClubClashShields = 0
}

struct PurchaseExtraData {
  1: optional double ExtraCoinsMultiplier = 0.0
  2: optional double ExtraPiggyMultiplier = 0.0
}

struct ProcessPurchaseIOSReq {
  12: optional i32 ClubClashShields = 0
  1: optional string ItemId
  2: optional string ReceiptDataBase64 (secret = "")
  3: optional PurchaseExtraData PurchaseExtraData = {}
}

struct ProcessPurchaseGooglePlayReq {
  1: optional string ItemId
  2: optional string OriginalJson (secret = "") // the purchase data, as signed
  3: optional string Signature (secret = "")
  4: optional string TransactionId
  5: optional PurchaseExtraData PurchaseExtraData = {}
}

struct ProcessPurchaseHuaweiReq {
  1: optional string ItemId
  2: optional string DataRawJSON (secret = "")
  3: optional string Signature (secret = "")
  5: optional PurchaseExtraData PurchaseExtraData = {}
}

// A purchase without a platform's store; production servers refuse it.
struct DEBUG_ProcessPurchaseReq {
  1: optional string ItemId
  2: optional PurchaseExtraData PurchaseExtraData = {}
}

struct ProcessPurchaseResExtraInfo {
  1: optional SpinTheWheel.UserWheelInfo UserWheelInfoAfterPurchase
}

struct ProcessPurchaseRes {
  1: optional ProcessPurchaseResult Result = ProcessPurchaseResult.SUCCESS_NEW_PURCHASE
  2: optional i64 PurchasedCoinAmount
  3: optional i64 PurchasedPiggyBankCoinAmount
  4: optional i32 UserLevelBoostedTo
  5: optional string AddedTrophy
  6: optional i32 __OBSOLETE__SpinTheWheelDeluxeTickets = 0
  7: optional i32 DiceCharges = 0
  8: optional map<Giftbox.GiftboxType, i32> Giftboxes = {}
  9: optional Purchases.GiftContent Gift
  10: optional PersonalizedIapRewards PersonalizedIapRewards
  11: optional ProcessPurchaseResExtraInfo ExtraInfo
  12: optional map<i32, i32> SpinTheWheelPaidTierToTickets = {}
}

// Says which dice the next dice purchase unlocks.
struct DeclareDiceReq {
  1: optional i32 DiceId
}

struct DeclareDiceRes {}

struct DeclarePersonalizedIapRewardsReq {
  1: optional PersonalizedIapRewards RequestedPersonalizedRewards
  2: optional ExtraInfo __DEPRACATED__ExtraInfo // travels within the rewards now
}

struct DeclarePersonalizedIapRewardsRes {}

service InAppPurchaseService {
  ProcessPurchaseRes ProcessPurchaseIOS(1: ProcessPurchaseIOSReq request) (id = "1500")
  ProcessPurchaseRes ProcessPurchaseGooglePlay(1: ProcessPurchaseGooglePlayReq request) (id = "1501")
  ProcessPurchaseRes ProcessPurchaseHuawei(1: ProcessPurchaseHuaweiReq request) (id = "1503")
  ProcessPurchaseRes DEBUG_ProcessPurchase(1: DEBUG_ProcessPurchaseReq request) (id = "1502")
  DeclareDiceRes DeclareDice(1: DeclareDiceReq request) (id = "1530")
  DeclarePersonalizedIapRewardsRes DeclarePersonalizedIapRewards(1: DeclarePersonalizedIapRewardsReq request) (id = "1531")
}
