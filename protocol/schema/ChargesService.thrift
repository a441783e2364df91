namespace cpp DataMainServer.Charges

struct ChargesIncreasedEvt {
  1: optional i32 CurrentChargeAmount // the whole balance after the increase
}

struct ChangeActiveDiceReq {
  1: optional i32 Dice
}

struct ChangeActiveDiceRes {}

struct ConsumeChargeReq {
  1: optional i32 ConsumedChargeCount // spent on the client since the last report
}

struct ConsumeChargeRes {
  1: optional i32 CurrentChargeCount
}

struct GetChargeInfoReq {}

struct GetChargeInfoRes {
  1: optional i32 CurrentChargeAmount
}

struct AddChargeReq {
  1: optional i32 ChargeCount
}

struct AddChargeRes {}

service ChargesService {
  void ChargesIncreased(1: ChargesIncreasedEvt event) (event = "2605")
  ChangeActiveDiceRes ChangeActiveDice(1: ChangeActiveDiceReq request) (id = "2601")
  ConsumeChargeRes ConsumeCharge(1: ConsumeChargeReq request) (id = "2602")
  GetChargeInfoRes GetChargeInfo(1: GetChargeInfoReq request) (id = "2603")
  AddChargeRes DEBUG_AddCharge(1: AddChargeReq request) (id = "2608")
}
