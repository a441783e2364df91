include "shared/User.thrift"

namespace cpp DataMainServer.AuthGoogleGames

struct FindGoogleGamesAuthReq {
  1: optional string GoogleGamesToken (secret = "")
}

struct FindGoogleGamesAuthRes {
  1: optional bool Found
  2: optional string AuthToken (secret = "")
  3: optional User.UserRep FoundUserRep
}

struct UpgradeToGoogleGamesAuthReq {
  1: optional string AuthToken (secret = "")
  2: optional string GoogleGamesToken (secret = "")
}

struct UpgradeToGoogleGamesAuthRes {
  1: optional bool Success
}

service AuthGoogleGamesService {
  FindGoogleGamesAuthRes FindGoogleGamesAuth(1: FindGoogleGamesAuthReq request) (id = "230")
  UpgradeToGoogleGamesAuthRes UpgradeToGoogleGamesAuth(1: UpgradeToGoogleGamesAuthReq request) (id = "231")
}
