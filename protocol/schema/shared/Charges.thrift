namespace cpp DataMainServer.Charges

struct OwnedDicesState {
  1: optional map<i32, i32> DiceIdToOwnedCardCount
}

// The dice charges' part of the log-in answer.
struct ChargesAuthInfo {
  1: optional i32 CurrentChargeAmount
  2: optional i32 FreeChargeLimit // a balance at or above it shows as full
  4: optional OwnedDicesState OwnedDicesState
  5: optional i32 ActiveDiceId
}
