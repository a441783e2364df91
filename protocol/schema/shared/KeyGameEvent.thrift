namespace cpp DataMainServer.KeyGameEvent

struct Reward {
  1: optional i64 Coins
  2: optional i64 Charges
}

struct RewardWithCost {
  1: optional Reward Reward
  2: optional i32 KeysCost
}

struct EarnableDice {
  1: optional i32 DiceId
  2: optional i32 RequiredDiceParts
}

// Moments are UTC ticks.
struct KeyGameEventInfo {
  1: optional i64 LastMomentWhenCanUnlockTicks
  2: optional i32 MaxKeysEarnablePerDay
  3: optional i32 UnlockableElementsCount
  4: optional i32 GiftboxPiecesRequiredToGetGiftbox
  5: optional EarnableDice EarnableDice
  6: optional i64 TimePlayersHaveToWaitForGiftboxTicks
}

struct KeyGameEventUserState {
  1: optional i32 KeysCount
  2: optional i32 KeysEarnedTodayCount
  3: optional i32 GiftboxPiecesCount
  4: optional bool HasIncomingGiftboxDelivery
  5: optional i64 NextGiftboxDeliveryTimeTicks
  6: optional list<i32> UnlockedItemNumbers // counted from 1
  7: optional i32 DicePiecesCount
  8: optional list<RewardWithCost> RewardsInEachItem // entry 0 for item 1
  9: optional i64 LastSaveTimeTicks
}

struct KeyGameEventInfoPerUser {
  1: optional KeyGameEventInfo EventInfo
  2: optional KeyGameEventUserState UserState
}
