include "shared/User.thrift"

namespace cpp DataMainServer.AuthAppleSignIn

enum FindAppleSignInAuthResult {
  FOUND = 1,
  NOT_VERIFIED = 2,
  NOT_FOUND = 3,
}

struct FindAppleSignInAuthReq {
  1: optional string AppleUserId
  2: optional binary AppleAuthorizationCode (secret = "")
  3: optional binary AppleIdentityToken (secret = "")
}

struct FindAppleSignInAuthRes {
  1: optional FindAppleSignInAuthResult Result = FindAppleSignInAuthResult.FOUND
  2: optional string AuthToken (secret = "")
  3: optional User.UserRep FoundUserRep
}

struct UpgradeToAppleSignInAuthReq {
  1: optional string AuthToken (secret = "")
  2: optional string AppleUserId
  3: optional binary AppleAuthorizationCode (secret = "")
  4: optional binary AppleIdentityToken (secret = "")
}

struct UpgradeToAppleSignInAuthRes {
  1: optional bool Success
  2: optional i64 EarnedBonusCoins
}

service AuthAppleSignInService {
  FindAppleSignInAuthRes FindAppleSignInAuth(1: FindAppleSignInAuthReq request) (id = "250")
  UpgradeToAppleSignInAuthRes UpgradeToAppleSignInAuth(1: UpgradeToAppleSignInAuthReq request) (id = "251")
}
