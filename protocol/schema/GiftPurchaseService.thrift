namespace cpp DataMainServer.GiftPurchase

// Says, before a gift is bought, who gets it and how it is wrapped.
struct DeclareGiftReq {
  1: optional string RecipientUserId
  2: optional i32 PackageId
  3: optional string Message
}

struct DeclareGiftRes {}

service GiftPurchaseService {
  DeclareGiftRes DeclareGift(1: DeclareGiftReq request) (id = "2900")
}
