namespace cpp DataMainServer.SpinningFrenzyEvent

enum AddPointsResult {
  SUCCESS = 1,
  EVENT_NOT_ACTIVE = 2,
}

enum ClaimResult {
  SUCCESS = 1,
  NOT_ENOUGH_POINTS = 2,
  DICE_ALREADY_UNLOCKED = 3,
}

struct SpinningFrenzyUserState {
  1: optional i32 Points
  2: optional i32 ClaimRewardCount
}

struct RewardPointsWithMinWheelTier {
  1: optional list<i32> RewardPoints // by slot of the wheel
  2: optional i32 MinTier
}

struct SpinningFrenzyEventInfo {
  1: optional i32 CoinsIfAllDiceUnlocked
  2: optional i32 MaxPoints // the size of the points bar
  3: optional list<i32> RewardPointsNormalSpin // by slot of the basic wheel, starting over past the end
  4: optional list<i32> DEPRECATED__RewardPointsDeluxeSpin
  5: optional list<RewardPointsWithMinWheelTier> RewardPointsDeluxeSpinWithMinTiers
  6: optional list<i32> DefaultRewardPointsDeluxeSpin // for a tier below every MinTier
}

struct GetStateInfoReq {
}

struct GetStateInfoRes {
  1: optional SpinningFrenzyEventInfo EventInfo
  2: optional SpinningFrenzyUserState UserState
}

struct AddPointsReq {
  1: optional i32 Points
}

struct AddPointsRes {
  1: optional AddPointsResult Result
  2: optional SpinningFrenzyUserState UserState
}

struct SetPointsReq {
  1: optional i32 Points
}

struct SetPointsRes {
  1: optional SpinningFrenzyUserState UserState
}

struct ClaimDiceReq {
  1: optional i32 DiceId
}

struct ClaimDiceRes {
  1: optional ClaimResult Result
  2: optional SpinningFrenzyUserState UserState
}

struct ClaimCoinsReq {
}

struct ClaimCoinsRes {
  1: optional ClaimResult Result
  2: optional SpinningFrenzyUserState UserState
  3: optional i64 ClaimedCoins
}

service SpinningFrenzyEventService {
  GetStateInfoRes GetStateInfo(1: GetStateInfoReq request) (id = "3200")
  AddPointsRes AddPoints(1: AddPointsReq request) (id = "3201")
  SetPointsRes DEBUG_SetPoints(1: SetPointsReq request) (id = "3202")
  ClaimDiceRes ClaimDice(1: ClaimDiceReq request) (id = "3203")
  ClaimCoinsRes ClaimCoins(1: ClaimCoinsReq request) (id = "3204")
}
