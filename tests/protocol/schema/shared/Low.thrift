namespace cpp Odd.Low

enum Suit { CLUBS = 1, HEARTS = 3 }

struct Card {
  1: optional i32 UID
  2: optional i32 No
  3: optional Suit Suit
}

struct Defaults {
  1: optional i64 Coins = 500
  2: optional bool Open = true
}
