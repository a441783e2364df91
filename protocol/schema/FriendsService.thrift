include "shared/CoinChangeReason.thrift"
include "shared/Friends.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.Friends

struct FriendRequestAcceptedEvt {
  1: optional Friends.FriendRep Friend
}

struct FriendRequestRejectedEvt {
  1: optional User.UserRep User
}

struct FriendRequestReceivedEvt {
  1: optional User.UserRep User
}

struct FriendRequestCancelledEvt {
  1: optional User.UserRep User
}

struct FriendOnlineStateEvt {
  1: optional string UserId
  2: optional bool Online = false
}

struct FriendCoinsChangedEvt {
  1: optional string UserId
  2: optional i64 CoinsDiff
  3: optional i64 CoinsAfter
  4: optional CoinChangeReason.CoinChangeReason Reason
}

struct FriendLeveledUpEvt {
  1: optional string UserId
  2: optional i32 LevelBefore
  3: optional i32 LevelAfter
}

struct FriendRemovedEvt {
  1: optional string UserId // who removed the player
}

struct FriendUserRepChangedEvt {
  1: optional User.UserRep UserRep
}

struct SendFriendRequestReq {
  1: optional string TargetUserId
}

struct SendFriendRequestRes {
  1: optional bool RequestAdded
}

struct AcceptFriendRequestReq {
  1: optional string TargetUserId
}

struct AcceptFriendRequestRes {
  1: optional bool BecameFriends
  2: optional Friends.FriendRep FriendRep
}

struct RejectFriendRequestReq {
  1: optional string TargetUserId
}

struct RejectFriendRequestRes {
}

struct RemoveFriendReq {
  1: optional string TargetUserId
}

struct RemoveFriendRes {
  1: optional bool RemovedFriend
}

struct BlockUserReq {
  1: optional string TargetUserId
}

struct BlockUserRes {
}

struct GetFriendsReq {
}

struct GetFriendsRes {
  1: optional list<Friends.FriendRep> Friends
}

struct GetFriendRequestsReq {
}

struct GetFriendRequestsRes {
  1: optional list<User.UserRep> FriendRequests
}

struct GetSentFriendRequestsReq {
}

struct GetSentFriendRequestsRes {
  1: optional list<User.UserRep> SentFriendRequests
}

struct CancelFriendRequestReq {
  1: optional string TargetUserId
}

struct CancelFriendRequestRes {
}

struct GetBlockedUsersReq {
}

struct GetBlockedUsersRes {
  1: optional list<User.UserRep> BlockedUsers
}

// By id: TargetUserGuid. By name: the all-zero GUID and FriendName. A random user: neither.
struct DEBUG_AddFriendReq {
  1: optional string TargetUserGuid
  2: optional string FriendName
  3: optional list<string> AvoidThesesUserIds
}

struct DEBUG_AddFriendRes {
  1: optional Friends.FriendRep Friend // absent when nobody was added
}

service FriendsService {
  void FriendRequestAccepted(1: FriendRequestAcceptedEvt event) (event = "420")
  void FriendRequestRejected(1: FriendRequestRejectedEvt event) (event = "421")
  void FriendRequestReceived(1: FriendRequestReceivedEvt event) (event = "422")
  void FriendRequestCancelled(1: FriendRequestCancelledEvt event) (event = "423")
  void FriendOnlineState(1: FriendOnlineStateEvt event) (event = "430")
  void FriendCoinsChanged(1: FriendCoinsChangedEvt event) (event = "431")
  void FriendLeveledUp(1: FriendLeveledUpEvt event) (event = "433")
  void FriendRemoved(1: FriendRemovedEvt event) (event = "432")
  void FriendUserRepChanged(1: FriendUserRepChangedEvt event) (event = "434")

  SendFriendRequestRes SendFriendRequest(1: SendFriendRequestReq request) (id = "400")
  AcceptFriendRequestRes AcceptFriendRequest(1: AcceptFriendRequestReq request) (id = "401")
  RejectFriendRequestRes RejectFriendRequest(1: RejectFriendRequestReq request) (id = "402")
  RemoveFriendRes RemoveFriend(1: RemoveFriendReq request) (id = "403")
  BlockUserRes BlockUser(1: BlockUserReq request) (id = "404")
  BlockUserRes UnblockUser(1: BlockUserReq request) (id = "405")
  GetFriendsRes GetFriends(1: GetFriendsReq request) (id = "406")
  GetFriendRequestsRes GetFriendRequests(1: GetFriendRequestsReq request) (id = "407")
  GetSentFriendRequestsRes GetSentFriendRequests(1: GetSentFriendRequestsReq request) (id = "408")
  CancelFriendRequestRes CancelFriendRequest(1: CancelFriendRequestReq request) (id = "410")
  GetBlockedUsersRes GetBlockedUsers(1: GetBlockedUsersReq request) (id = "409")
  DEBUG_AddFriendRes DEBUG_AddFriend(1: DEBUG_AddFriendReq request) (id = "411")
}
