include "User.thrift"
include "UserStateSharing.thrift"

namespace cpp DataMainServer.Friends

struct FriendRep {
  1: optional User.UserRep UserRep
  2: optional bool Online
  3: optional UserStateSharing.UserState UserState
}

// The friend part of the log-in answer.
struct FriendsInfo {
  1: optional list<FriendRep> Friends
  2: optional list<User.UserRep> FriendRequests // received, waiting for the player's answer
  3: optional list<User.UserRep> SentFriendRequests
}
