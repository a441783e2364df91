include "shared/NonStandardGameMode.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.NonStandardGameMode

struct MarkOfferAsUsedReq {
  1: optional NonStandardGameMode.OfferToShow OfferToShow
}

struct MarkOfferAsUsedRes {
  1: optional NonStandardGameMode.NonStandardGameModeAuthInfo NewAuthInfo
}

// An item of the broadcast channel "NonStandardGameModeWinner".
struct NonStandardGameModeWinnerEvt {
  1: optional User.UserRep UserRep
  2: optional i64 EarnedCoins
}

service NonStandardGameModeService {
  MarkOfferAsUsedRes MarkOfferAsUsed(1: MarkOfferAsUsedReq request) (id = "4900")
}
