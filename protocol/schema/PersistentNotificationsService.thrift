include "shared/PersistentNotifications.thrift"
include "shared/Reward.thrift"

namespace cpp DataMainServer.PersistentNotifications

struct NewNotificationEvt {
  1: optional PersistentNotifications.PersistentNotification Notification
}

struct GetNotificationsReq {
}

struct GetNotificationsRes {
  1: optional list<PersistentNotifications.PersistentNotification> Notifications
}

struct RemoveNotificationReq {
  1: optional string id
}

struct RemoveNotificationRes {
  1: optional PersistentNotifications.PersistentNotificationReward ClaimedReward
  2: optional Reward.ClaimRewardRes RewardClaimingRes
}

// Removing a notification also claims its reward.
service PersistentNotificationsService {
  void NewNotification(1: NewNotificationEvt event) (event = "1003")

  GetNotificationsRes GetNotifications(1: GetNotificationsReq request) (id = "1000")
  RemoveNotificationRes RemoveNotification(1: RemoveNotificationReq request) (id = "1001")
}
