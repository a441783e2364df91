include "shared/User.thrift"

namespace cpp DataMainServer.FriendInvitation

enum ProcessFriendInviteV1Result {
  SUCCESS = 1,
  FAIL = 2,
}

enum ProcessFriendInviteV2Result {
  SUCCESS_BECAME_FRIENDS = 1,
  SUCCESS_WILL_GET_BONUS = 2,
  FAIL = 3,
}

struct ProcessFriendInviteV1Req {
  1: optional string InvitedByUserId
}

struct ProcessFriendInviteV1Res {
  1: optional ProcessFriendInviteV1Result Result = ProcessFriendInviteV1Result.FAIL
  2: optional User.UserRep InviterFriend
}

struct ProcessFriendInviteV2Req {
  1: optional string InvitationId // carried by the link
}

struct ProcessFriendInviteV2Res {
  1: optional ProcessFriendInviteV2Result Result = ProcessFriendInviteV2Result.FAIL
  2: optional User.UserRep InviterFriend
}

struct CreateFriendInvitationLinkReq {
  1: optional bool ShouldGetRewards = true
}

struct CreateFriendInvitationLinkRes {
  1: optional string InvitationURL
}

service FriendInvitationService {
  ProcessFriendInviteV1Res ProcessFriendInviteV1(1: ProcessFriendInviteV1Req request) (id = "2200")
  ProcessFriendInviteV2Res ProcessFriendInviteV2(1: ProcessFriendInviteV2Req request) (id = "2202")
  CreateFriendInvitationLinkRes CreateFriendInvitationLink(1: CreateFriendInvitationLinkReq request) (id = "2201")
}
