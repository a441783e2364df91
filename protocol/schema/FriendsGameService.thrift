include "shared/GameJoinData.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.FriendsGame

// A private match to which a player invites a friend.

enum InviteFriendResult {
  SENT_ONLINE_INVITE = 1,
  SENT_PUSH_NOTIFICATION_INVITE = 2,
  FAIL_NOT_ONLINE = 3,
  FAIL_NOT_FRIENDS = 4,
  FAIL_EXISTING_INVITE_SELF = 5,
  FAIL_EXISTING_INVITE_FRIEND = 6,
}

enum InviteResponseIntent {
  DECLINE = 1,
  ACCEPT = 2, // after the game the friend is still playing
  READY = 3, // now
}

struct InviteFriendReq {
  1: optional string BetRoomId
  2: optional string FriendUserId
  3: optional i32 TargetGamePoints = 30
}

struct InviteFriendRes {
  1: optional InviteFriendResult Result = InviteFriendResult.SENT_ONLINE_INVITE
}

struct CancelInvitationReq {
}

struct CancelInvitationRes {
}

struct DeclareIntentReq {
  1: optional InviteResponseIntent Intent = InviteResponseIntent.READY
}

struct DeclareIntentRes {
}

struct IntentReceivedEvt {
  1: optional InviteResponseIntent Intent = InviteResponseIntent.READY
}

struct InvitationReceivedEvt {
  1: optional User.UserRep SenderUser
  2: optional string BetRoomId
  3: optional i32 TargetGamePoints
}

struct InvitationCancelledEvt {
  1: optional User.UserRep SenderUser
}

struct GameStartEvt {
  1: optional User.UserRep OpponentUserRep
  2: optional GameJoinData.GameJoinData GameStartData
}

service FriendsGameService {
  void IntentReceived(1: IntentReceivedEvt event) (event = "1404")
  void InvitationReceived(1: InvitationReceivedEvt event) (event = "1405")
  void InvitationCancelled(1: InvitationCancelledEvt event) (event = "1406")
  void GameStart(1: GameStartEvt event) (event = "1407")

  InviteFriendRes InviteFriend(1: InviteFriendReq request) (id = "1400")
  CancelInvitationRes CancelInvitation(1: CancelInvitationReq request) (id = "1401")
  DeclareIntentRes DeclareIntent(1: DeclareIntentReq request) (id = "1402")
}
