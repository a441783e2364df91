include "shared/KeyGameEvent.thrift"

namespace cpp DataMainServer.KeyGameEvent

struct ScheduledGiftboxesCancelledEvt {
}

struct AddKeyReq {
}

struct AddKeyRes {
  1: optional KeyGameEvent.KeyGameEventUserState UserState
}

struct OpenLockReq {
  1: optional i32 LockNumber
  2: optional bool doubleRewards
}

struct OpenLockRes {
  1: optional KeyGameEvent.KeyGameEventUserState UserState
  2: optional i64 EarnedCoins
  3: optional i64 EarnedCharges
  4: optional i32 EarnedDiceId // 0 or absent: none
}

struct DEBUG_GiveKeysReq {
  1: optional i32 KeysCount
}

struct DEBUG_GiveKeysRes {
  1: optional KeyGameEvent.KeyGameEventUserState UserState
}

struct ClaimDiceForChargesReq {
}

struct ClaimDiceForChargesRes {
}

service KeyGameEventService {
  void ScheduledGiftboxesCancelled(1: ScheduledGiftboxesCancelledEvt event) (event = "3304")

  AddKeyRes AddKey(1: AddKeyReq request) (id = "3300")
  OpenLockRes OpenLock(1: OpenLockReq request) (id = "3301")
  DEBUG_GiveKeysRes DEBUG_GiveKeys(1: DEBUG_GiveKeysReq request) (id = "3302")
  ClaimDiceForChargesRes ClaimDiceForCharges(1: ClaimDiceForChargesReq request) (id = "3303")
}
