namespace cpp DataMainServer.FreeCoins

struct GenerateCoinTokenReq {}

struct GenerateCoinTokenRes {
  1: optional i64 RandomToken // names one advert's reward
}

struct WatchedRewardedAdReq {
  1: optional i64 RandomToken
}

struct WatchedRewardedAdRes {
  1: optional i64 CoinsEarned
}

service FreeCoinsService {
  GenerateCoinTokenRes GenerateCoinToken(1: GenerateCoinTokenReq request) (id = "1900")
  WatchedRewardedAdRes WatchedRewardedAd(1: WatchedRewardedAdReq request) (id = "1901")
}
