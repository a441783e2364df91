namespace cpp DataGameServer.NetworkCard

enum NetworkCardSuit {
  CLUBS = 1,
  DIAMONDS = 2,
  HEARTS = 3,
  SPADES = 4,
}

struct NetworkCard {
  1: optional i32 UID // tells this card from every other one of the game
  2: optional i32 No // 1 for the ace, then 2 to 13
  3: optional NetworkCardSuit Suit
}

// A card by its face only, for dealing a prepared hand.
struct NetworkCardNoUID {
  1: optional i32 No
  2: optional NetworkCardSuit Suit
}
