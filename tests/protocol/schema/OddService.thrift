// Every odd shape that a record can have.
include "shared/Low.thrift"

namespace cpp Odd.Service

struct Empty {
}

struct Everything {
  -1: optional i32 Negative
  1: optional bool Yes
  2: optional byte Small
  3: optional i16 Short
  4: optional i32 Int
  5: optional i64 Long
  6: optional double Real
  7: optional string Text
  8: optional binary Raw
  9: optional Low.Suit Suit = Low.Suit.HEARTS
  10: optional Low.Defaults Defaults = {}
  11: optional list<Low.Card> Cards
  12: optional list<list<i32>> Grid
  13: optional map<i32, i32> Counts
  14: optional map<string, list<Low.Card>> Hands
  15: optional list<bool> Wins
  16: optional list<string> Names = {}
  17: optional string Token (secret = "")
  40: optional Low.Card Card
  300: optional string messageType
}

// Declared in another order than its ids.
struct Shuffled {
  2: optional i32 Second
  9: optional i32 Last
  1: optional string Class_ (name = "Class")
}

// Contains itself.
struct Nest {
  1: optional Nest Inner
  2: optional list<Nest> Many
}

// An older version of Everything that knows little of it.
struct Little {
  4: optional i64 Int = 7
  7: optional string Text
}

service OddService {
  void Dealt(1: Shuffled event) (event = "110")
  Everything Draw(1: Little request) (id = "317")
  Empty Pass(1: Empty request) (id = "300")
  Empty Fold(1: Empty request) (id = "318")
  oneway void Say(1: Everything message) (id = "5")
}
