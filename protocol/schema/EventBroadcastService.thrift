namespace cpp DataMainServer.EventBroadcast

// One event of a channel. The channel's name decides which record the bytes hold.
struct BroadcastEventEvt {
  1: optional string Channel
  2: optional binary EventData
}

struct SubscribeReq {
  1: optional string Channel
  2: optional i32 GetLastItemCount = 0
}

struct SubscribeRes {
  1: optional list<binary> LastEvents // oldest first
}

struct GetEventsReq {
  1: optional string Channel
  2: optional i32 GetLastItemCount = 10
}

struct GetEventsRes {
  1: optional list<binary> LastEvents // oldest first
}

struct UnsubscribeReq {
  1: optional string Channel
}

struct UnsubscribeRes {
}

struct UnsubscribeAllReq {
}

struct UnsubscribeAllRes {
}

service EventBroadcastService {
  void BroadcastEvent(1: BroadcastEventEvt event) (event = "1704")

  SubscribeRes Subscribe(1: SubscribeReq request) (id = "1700")
  GetEventsRes GetEvents(1: GetEventsReq request) (id = "1701")
  UnsubscribeRes Unsubscribe(1: UnsubscribeReq request) (id = "1702")
  UnsubscribeAllRes UnsubscribeAll(1: UnsubscribeAllReq request) (id = "1703")
}
