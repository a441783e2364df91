include "shared/AuthenticateRes.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.Auth

enum ClientPlatform {
  UNKNOWN = 0,
  ANDROID = 1,
  IOS = 2,
  EDITOR = 3,
  WEBGL = 4,
  XBOXONE = 5,
  PS4 = 6,
  PC_WINDOWS = 7,
  PC_MACOS = 8,
}

struct ClientCapabilities {
  1: optional bool CanViewJsonPrivateChatMessages = false
  2: optional bool CanHandlePiggyCoinLimit = false
  3: optional i32 HighestQuestTypeIntClientCanHandle
}

struct NewGuestReq {
  1: optional string AvatarData
}

struct NewGuestRes {
  1: optional string AuthToken (secret = "")
}

struct AuthenticateReq {
  1: optional string AuthToken (secret = "")
  5: optional list<string> AuthTokenList (secret = "") // first choice first
  2: optional ClientPlatform ClientPlatform = ClientPlatform.UNKNOWN
  3: optional string ClientVersion
  4: optional string SetUserLanguageCode
  6: optional ClientCapabilities ClientCapabilities
  7: optional string ActiveFacebookAccessToken (secret = "")
  8: optional list<string> RequestedUserDataStorageKeys
}

struct UnauthenticateReq {
}

struct UnauthenticateRes {
}

struct AuthenticatedFromAnotherDeviceEvt {
}

struct GetUserRepsOfTokensReq {
  1: optional list<string> AuthTokens (secret = "")
}

struct GetUserRepsTokenItem {
  1: optional string AuthToken (secret = "")
  2: optional User.UserRep UserRep
  3: optional i64 LastOnlineTimeUTC
}

struct GetUserRepsOfTokensRes {
  1: optional list<GetUserRepsTokenItem> UserReps
}

service AuthService {
  void AuthenticatedFromAnotherDevice(1: AuthenticatedFromAnotherDeviceEvt event) (event = "203")

  NewGuestRes NewGuest(1: NewGuestReq request) (id = "200")
  AuthenticateRes.AuthenticateRes Authenticate(1: AuthenticateReq request) (id = "201")
  UnauthenticateRes Unauthenticate(1: UnauthenticateReq request) (id = "202")
  GetUserRepsOfTokensRes GetUserRepsOfTokens(1: GetUserRepsOfTokensReq request) (id = "204")
}
