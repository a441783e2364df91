namespace cpp DataMainServer.CoinPromoCodes

enum UsePromoCodeResult {
  SUCCESS = 1,
  INVALID_CODE = 2,
  ALREADY_USED = 3,
}

struct UsePromoCodeReq {
  1: optional string PromoCode
}

struct UsePromoCodeRes {
  1: optional UsePromoCodeResult Result = UsePromoCodeResult.SUCCESS
  2: optional i64 ClaimedCoins
}

service CoinPromoCodesService {
  UsePromoCodeRes UsePromoCode(1: UsePromoCodeReq request) (id = "750")
}
