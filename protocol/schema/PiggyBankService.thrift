include "shared/PiggyBank.thrift"

namespace cpp DataMainServer.PiggyBank

struct PiggyBankInfoChangedEvt {
  1: optional PiggyBank.PiggyBankInfo Info
}

struct GetPiggyBankDataReq {}

struct GetPiggyBankDataRes {
  1: optional PiggyBank.PiggyBankInfo Info
}

struct DEBUG_BreakPiggyBankReq {}

struct DEBUG_BreakPiggyBankRes {}

struct DEBUG_AddPiggyBankCoinsReq {
  1: optional i64 CoinsAmount
}

struct DEBUG_AddPiggyBankCoinsRes {}

service PiggyBankService {
  void PiggyBankInfoChanged(1: PiggyBankInfoChangedEvt event) (event = "2102")
  GetPiggyBankDataRes GetPiggyBankData(1: GetPiggyBankDataReq request) (id = "2100")
  DEBUG_BreakPiggyBankRes DEBUG_BreakPiggyBank(1: DEBUG_BreakPiggyBankReq request) (id = "2101")
  DEBUG_AddPiggyBankCoinsRes DEBUG_AddPiggyBankCoins(1: DEBUG_AddPiggyBankCoinsReq request) (id = "2103")
}
