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
