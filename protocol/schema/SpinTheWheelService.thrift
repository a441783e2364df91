include "shared/SpinTheWheel.thrift"

namespace cpp DataMainServer.SpinTheWheelService

struct ClaimPaidWheelReq {
  1: optional i32 Tier
  2: optional double EarningsMultiplier = 1.0
}

struct ClaimFreeWheelReq {
  1: optional double EarningsMultiplier = 1.0 // 2.0 with a double-reward ticket
}

struct ClaimWheelRes {
  1: optional SpinTheWheel.WheelReward ClaimedReward
  2: optional SpinTheWheel.WheelReward ChosedBaseReward // where the wheel stops
  3: optional SpinTheWheel.UserWheelInfo UserWheelInfo
}

struct DEBUG_SetLastClaimedWheelReq {
  1: optional i32 tier
}

struct DEBUG_SetLastClaimedWheelRes {
  1: optional SpinTheWheel.UserWheelInfo UserWheelInfo
}

struct DEBUG_ResetUserWheelReq {
}

struct DEBUG_ResetUserWheelRes {
  1: optional SpinTheWheel.UserWheelInfo UserWheelInfo
}

service SpinTheWheelService {
  ClaimWheelRes ClaimPaidWheel(1: ClaimPaidWheelReq request) (id = "3700")
  ClaimWheelRes ClaimFreeWheel(1: ClaimFreeWheelReq request) (id = "3701")
  DEBUG_SetLastClaimedWheelRes DEBUG_SetLastClaimedWheel(1: DEBUG_SetLastClaimedWheelReq request) (id = "3702")
  DEBUG_ResetUserWheelRes DEBUG_ResetUserWheel(1: DEBUG_ResetUserWheelReq request) (id = "3703")
}
