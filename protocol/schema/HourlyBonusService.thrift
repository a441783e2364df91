include "shared/HourlyBonus.thrift"
include "shared/SpinTheWheel.thrift"

namespace cpp DataMainServer.HourlyBonus

enum ClaimBonusResult {
  SUCCESS = 1,
  NOT_READY_YET = 2,
}

struct GetBonusInfoReq {}

struct GetBonusInfoRes {
  1: optional HourlyBonus.HourlyBonusInfo BonusInfo
}

struct ClaimBonusReq {
  1: optional double BonusMultiplier = 1.0
}

struct ClaimBonusRes {
  1: optional ClaimBonusResult Result = ClaimBonusResult.SUCCESS
  2: optional HourlyBonus.HourlyBonusInfo BonusInfo
  3: optional i64 ClaimedRewardCoins
  4: optional i32 ClaimedDiceCharges
  5: optional i32 ClaimedDiceChargesAfterFreeLimit // the part that was really added
}

struct GetSpinTheWheelEarningsListReq {}

struct GetSpinTheWheelEarningsListRes {
  1: optional list<i64> EarningsList
}

struct ClaimFinalSpinTheWheelReq {
  1: optional double RewardMultiplier = 1.0
}

struct ClaimFinalSpinTheWheelRes {
  1: optional ClaimBonusResult Result = ClaimBonusResult.SUCCESS
  2: optional HourlyBonus.HourlyBonusInfo BonusInfo
  3: optional i64 ClaimedRewardCoins // multiplier included
  4: optional i64 ChosenBaseRewardCoins // the prize on which the wheel stops
  5: optional SpinTheWheel.UserWheelInfo SpinTheWheelUserInfo
}

struct GetSpinTheWheelDeluxeEarningsListReq {}

struct GetSpinTheWheelDeluxeEarningsListRes {
  1: optional list<i64> EarningsList
}

struct ClaimDeluxeSpinTheWheelReq {
  1: optional double EarningsMultiplier = 1.0
}

struct ClaimDeluxeSpinTheWheelRes {
  1: optional ClaimBonusResult Result = ClaimBonusResult.SUCCESS
  2: optional i64 ClaimedRewardCoins
  3: optional i32 RemainingTicketCount
}

struct ClaimNonHourlySpinTheWheelReq {
  1: optional double EarningsMultiplier = 1.0
}

struct ClaimNonHourlySpinTheWheelRes {
  1: optional i64 ClaimedRewardCoins
  2: optional i64 ChosenBaseRewardCoins
}

service HourlyBonusService {
  GetBonusInfoRes GetBonusInfo(1: GetBonusInfoReq request) (id = "1200")
  ClaimBonusRes ClaimBonus(1: ClaimBonusReq request) (id = "1201")
  GetSpinTheWheelEarningsListRes GetSpinTheWheelEarningsList(1: GetSpinTheWheelEarningsListReq request) (id = "1203")
  ClaimFinalSpinTheWheelRes ClaimFinalSpinTheWheel(1: ClaimFinalSpinTheWheelReq request) (id = "1202")
  GetSpinTheWheelDeluxeEarningsListRes GetSpinTheWheelDeluxeEarningsList(1: GetSpinTheWheelDeluxeEarningsListReq request) (id = "1210")
  ClaimDeluxeSpinTheWheelRes ClaimDeluxeSpinTheWheel(1: ClaimDeluxeSpinTheWheelReq request) (id = "1211")
  ClaimNonHourlySpinTheWheelRes ClaimNonHourlySpinTheWheel(1: ClaimNonHourlySpinTheWheelReq request) (id = "1212")
}
