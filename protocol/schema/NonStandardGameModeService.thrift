include "shared/User.thrift"

namespace cpp DataMainServer.NonStandardGameMode

enum OfferToShow {
  Piggy = 1,
  Giftbox = 2,
  Charges = 3,
  None = 4,
}

// The player's state of the mode.
struct NonStandardGameModeAuthInfo {
  2: optional string BoundGameEventId
  5: optional OfferToShow OfferToShow
  6: optional double PiggyExtraEarningPercentage = 0.15
  7: optional i32 ChargesOffer = 500 // charges in the charges offer
  9: optional OfferToShow SecondaryOfferToShow
}

struct MarkOfferAsUsedReq {
  1: optional OfferToShow OfferToShow
}

struct MarkOfferAsUsedRes {
  1: optional NonStandardGameModeAuthInfo NewAuthInfo
}

// An item of the broadcast channel "NonStandardGameModeWinner".
struct NonStandardGameModeWinnerEvt {
  1: optional User.UserRep UserRep
  2: optional i64 EarnedCoins
}

service NonStandardGameModeService {
  MarkOfferAsUsedRes MarkOfferAsUsed(1: MarkOfferAsUsedReq request) (id = "4900")
}
