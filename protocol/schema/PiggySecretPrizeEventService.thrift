namespace cpp DataMainServer.PiggySecretPrizeEvent

struct GetRewardReq {
  1: optional i64 EarnedPiggyCoins // what the purchase paid
}

struct GetRewardRes {
  1: optional i64 Coins // 0 or less: no prize
  2: optional bool ContainsGiftbox
}

service PiggySecretPrizeEventService {
  GetRewardRes GetReward(1: GetRewardReq request) (id = "3600")
}
