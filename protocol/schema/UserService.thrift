include "shared/AuthFeatureStructs.thrift"
include "shared/CoinChangeReason.thrift"
include "shared/Collectables.thrift"
include "shared/User.thrift"
include "shared/UserXPInfo.thrift"

namespace cpp DataMainServer.User

// Coins and experience

struct CoinLogItem {
  1: optional i64 Timestamp // UTC, 100 ns since year 1
  2: optional i64 CoinsDiff
  3: optional i64 CoinsAfter
  4: optional CoinChangeReason.CoinChangeReason Reason
}

struct GetCoinLogReq {
  1: optional i32 SkipItems = 0
  2: optional i32 LogCount = 30
}

struct GetCoinLogRes {
  1: optional list<CoinLogItem> Logs
}

struct CoinsChangedEvt {
  1: optional i64 CoinsDiff
  2: optional i64 CoinsAfter // the balance; never add the difference to a local one
  3: optional CoinChangeReason.CoinChangeReason Reason
}

struct EarnedXPEvt {
  1: optional i32 EarnedXP
  2: optional i32 LevelBefore
  4: optional UserXPInfo.UserXPInfo UserXPInfo // after the gain
}

struct GetCurrentXPReq {
}

struct GetCurrentXPRes {
  1: optional UserXPInfo.UserXPInfo UserXPInfo
}

// The own profile. Country codes have two letters, "??" for none. A frame id of -1 keeps the frame.

struct SetCountryCodeReq {
  1: optional string CountryCode2Chars
}

struct SetCountryCodeRes {
}

struct GetCountryCodeByIpReq {
}

struct GetCountryCodeByIpRes {
  1: optional string CountryCode2Chars
}

struct GetSelfUserRepReq {
}

struct GetSelfUserRepRes {
  1: optional User.UserRep UserRep
}

struct SetPictureUrlReq {
  1: optional string PictureUrl
  2: optional i32 AvatarFrameId = -1
}

struct SetPictureUrlRes {
}

struct SetAvatarDataReq {
  1: optional string AvatarData
  2: optional i32 AvatarFrameId = -1
}

struct SetAvatarDataRes {
}

struct GetAvatarDataReq {
}

struct GetAvatarDataRes {
  1: optional string AvatarData
}

enum SetDisplayNameResult {
  ACCEPTED = 1,
  WAITING_FOR_VERIFICATION = 2,
  REJECTED = 3,
}

struct SetDisplayNameReq {
  1: optional string Name
}

struct SetDisplayNameRes {
  1: optional SetDisplayNameResult Result
}

struct SetUserLanguageReq {
  1: optional string LanguageCode
}

struct SetUserLanguageRes {
}

enum PictureDataSource {
  CUSTOM = 0,
  FACEBOOK = 1,
}

enum SetPictureDataResult {
  SUCCESS = 0,
  ADMIN_BLOCKED = 1,
}

struct SetPictureDataReq {
  1: optional binary PictureDataJpg
  2: optional PictureDataSource Source = PictureDataSource.FACEBOOK
}

struct SetPictureDataRes {
  1: optional string UserPictureURL
  2: optional SetPictureDataResult Result = SetPictureDataResult.SUCCESS
  3: optional i64 BlockedUntilUTC // 100 ns since year 1
}

struct SetAvatarFrameIdReq {
  1: optional i32 AvatarFrameId
}

struct SetAvatarFrameIdRes {
}

// Other players

enum GetProfileInfoResult {
  SUCCESS = 1,
  USER_NOT_FOUND = 2,
}

enum ProfileFrienshipState {
  SELF_PLAYER = 1,
  NONE = 2,
  ALREADY_FRIENDS = 3,
  SENT_FRIEND_REQUEST_PENDING = 4,
  RECEIVED_FRIEND_REQUEST = 5,
  BLOCKED = 6,
}

struct GetProfileInfoReq {
  1: optional string UserId
}

struct GetProfileInfoRes {
  3: optional GetProfileInfoResult Result = GetProfileInfoResult.SUCCESS
  1: optional User.UserRep UserRep
  2: optional ProfileFrienshipState FrienshipState
  10: optional i32 GameWinCount
  11: optional i32 GameLoseCount
  14: optional i32 GameConsecutiveWinCount
  15: optional i32 GameRoundKnockCount
  16: optional i32 GameRoundGinCount
  20: optional list<bool> GameWinHistory
  30: optional map<string, i32> EarnedTrophies // trophy to how often it was earned
  40: optional map<i32, i32> DiceIdToOwnedCardCount
  41: optional Collectables.CollectablesAuthInfo UserCollectionsAuthInfo
}

enum ReportUserReason {
  INAPPROPRIATE_PICTURE = 1,
  INAPPROPRIATE_NAME = 2,
  TOO_SLOW_IN_GAME = 3,
  LEAVES_GAME_WHEN_LOSING = 4,
}

enum ReportResult {
  SUCCESS = 1,
  FAILED_TOO_FREQUENT = 2,
}

struct ReportUserReq {
  1: optional string TargetUserId
  2: optional ReportUserReason Reason = ReportUserReason.INAPPROPRIATE_PICTURE
}

struct ReportUserRes {
  1: optional ReportResult Result = ReportResult.SUCCESS
}

struct ReportCheatingDetectedReq {
  1: optional string TargetUserId
}

struct ReportCheatingDetectedRes {
}

// Push notifications

struct SetFirebaseInstanceIdReq {
  1: optional string FirebaseInstanceId (secret = "")
}

struct SetFirebaseInstanceIdRes {
}

// What the player is notified of. Sent back whole, parts that no screen shows included.
struct PushNotificationConfig {
  1: optional bool PrivateMessage
  2: optional bool FriendRequests
  3: optional bool FacebookFriendJoined
  4: optional bool FriendCameOnline
  5: optional bool ClubClash
}

struct GetPushNotificationConfigReq {
}

struct GetPushNotificationConfigRes {
  1: optional PushNotificationConfig Config
}

struct SetPushNotificationConfigReq {
  1: optional PushNotificationConfig Config
}

struct SetPushNotificationConfigRes {
}

// Consent and deletion concern the account that is logged in.

struct SetGDPRAcceptDateReq {
}

struct SetGDPRAcceptDateRes {
}

struct GDPRDeleteAccountReq {
}

struct GDPRDeleteAccountRes {
}

struct AuthStructModifiedEvt {
  1: optional AuthFeatureStructs.AuthFeatureStructs AuthFeatureStructs // absent parts have not changed
}

service UserService {
  void CoinsChanged(1: CoinsChangedEvt event) (event = "301")
  void EarnedXP(1: EarnedXPEvt event) (event = "305")
  void AuthStructModified(1: AuthStructModifiedEvt event) (event = "350")

  GetCoinLogRes GetCoinLog(1: GetCoinLogReq request) (id = "300")
  SetCountryCodeRes SetCountryCode(1: SetCountryCodeReq request) (id = "302")
  GetCountryCodeByIpRes GetCountryCodeByIp(1: GetCountryCodeByIpReq request) (id = "304")
  GetSelfUserRepRes GetSelfUserRep(1: GetSelfUserRepReq request) (id = "303")
  GetCurrentXPRes GetCurrentXP(1: GetCurrentXPReq request) (id = "306")
  SetPictureUrlRes SetPictureUrl(1: SetPictureUrlReq request) (id = "310")
  SetAvatarDataRes SetAvatarData(1: SetAvatarDataReq request) (id = "311")
  GetAvatarDataRes GetAvatarData(1: GetAvatarDataReq request) (id = "312")
  SetDisplayNameRes SetDisplayName(1: SetDisplayNameReq request) (id = "313")
  SetFirebaseInstanceIdRes SetFirebaseInstanceId(1: SetFirebaseInstanceIdReq request) (id = "314")
  GetPushNotificationConfigRes GetPushNotificationConfig(1: GetPushNotificationConfigReq request) (id = "315")
  SetPushNotificationConfigRes SetPushNotificationConfig(1: SetPushNotificationConfigReq request) (id = "316")
  SetUserLanguageRes SetUserLanguage(1: SetUserLanguageReq request) (id = "317")
  SetGDPRAcceptDateRes SetGDPRAcceptDate(1: SetGDPRAcceptDateReq request) (id = "318")
  GetProfileInfoRes GetProfileInfo(1: GetProfileInfoReq request) (id = "320")
  ReportUserRes ReportUser(1: ReportUserReq request) (id = "330")
  ReportCheatingDetectedRes ReportCheatingDetected(1: ReportCheatingDetectedReq request) (id = "331")
  GDPRDeleteAccountRes GDPRDeleteAccount(1: GDPRDeleteAccountReq request) (id = "332")
  SetPictureDataRes SetPictureData(1: SetPictureDataReq request) (id = "333")
  SetAvatarFrameIdRes SetAvatarFrameId(1: SetAvatarFrameIdReq request) (id = "334")
}
