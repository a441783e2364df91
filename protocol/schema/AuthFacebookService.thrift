include "shared/User.thrift"

namespace cpp DataMainServer.AuthFacebook

enum FacebookFriendState {
  NOT_FRIENDS = 1,
  FRIENDS = 2,
  RECEIVED_FRIEND_REQUEST = 3,
  SENT_FRIEND_REQUEST = 4,
  BLOCKED = 5,
}

struct FindFacebookAuthReq {
  1: optional string FacebookToken (secret = "")
}

struct FindFacebookAuthRes {
  1: optional bool Found
  2: optional string AuthToken (secret = "")
  3: optional User.UserRep FoundUserRep
}

struct UpgradeToFacebookAuthReq {
  1: optional string AuthToken (secret = "")
  2: optional string FacebookToken (secret = "")
}

struct UpgradeToFacebookAuthRes {
  1: optional bool Success // false when the network's account belongs to another player
  2: optional i64 EarnedBonusCoins
}

struct FindFacebookFriendsReq {
  1: optional string FacebookToken (secret = "")
}

struct FacebookFriend {
  1: optional string FullName
  2: optional string FacebookId
  3: optional User.UserRep UserRep
  4: optional i64 LastLoginTimestampUTC
  5: optional FacebookFriendState FriendState = FacebookFriendState.NOT_FRIENDS
}

struct FindFacebookFriendsRes {
  1: optional list<FacebookFriend> Friends
}

service AuthFacebookService {
  FindFacebookAuthRes FindFacebookAuth(1: FindFacebookAuthReq request) (id = "220")
  UpgradeToFacebookAuthRes UpgradeToFacebookAuth(1: UpgradeToFacebookAuthReq request) (id = "221")
  FindFacebookFriendsRes FindFacebookFriends(1: FindFacebookFriendsReq request) (id = "222")
}
