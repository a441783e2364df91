include "shared/UserStateSharing.thrift"

namespace cpp DataMainServer.UserStateSharing

struct FriendStateChangedEvt {
  1: optional string UserId
  2: optional UserStateSharing.UserState State
}

struct SetUserStateReq {
  1: optional UserStateSharing.UserState State
}

struct SetUserStateRes {
}

service UserStateSharingService {
  void FriendStateChanged(1: FriendStateChangedEvt event) (event = "2001")

  SetUserStateRes SetUserState(1: SetUserStateReq request) (id = "2000")
}
