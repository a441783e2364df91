include "User.thrift"

namespace cpp DataMainServer.PersistentNotifications

// What happened. Behind each kind, the record that the notification's Data holds, where the game reads one.
enum PersistentNotificationType {
  FriendAccepted = 1,
  FriendRejected = 2,
  LeveledUp = 3, // NotificationLeveledUp
  DailyLeaderboardsYesterdaysRank = 4, // NotificationDailyLeaderboardsYesterdaysRank
  FacebookFriendJoined = 5, // NotificationFacebookFriendJoined
  TournamentRankedUp = 6, // NotificationTournamentRankedUp
  ArenaCompleted = 7, // NotificationArenaCompleted
  FriendInvitationBonus = 8,
  FriendInvitationJoined = 9, // NotificationFriendInvitationJoined
  FriendInvitationProcessed = 10, // NotificationFriendInvitationJoined
  GiftReceived = 11, // NotificationGiftReceived
  GiftClaimed = 12, // NotificationGiftClaimed
  DiceReceived = 13, // NotificationDiceReceived
  AdminMessage = 14, // NotificationAdminMessage
  BoardBrawlReward = 15, // NotificationLeaderboardEventFinishedRank
  KeyEventReward = 16,
  PeaceAndRollReward = 17, // NotificationLeaderboardEventFinishedRank
  UncollectedBattlePassRewards = 18, // the battle pass's UncollectedRewardsNotification
  WeeklyClubLeaderboardRank = 19,
  FirstClubJoin = 20,
  ClashBattleEnded = 21, // the club clash's PnData_ClashBattleEnded
  ClashSeasonEnded = 22, // the club clash's PnData_ClashSeasonEnded
  ClashBattleFound = 23, // the club clash's PnData_ClashBattleFound
}

enum NotificationAdminMessageType {
  Friendly = 1,
  Warning = 2,
}

// The giftbox tiers run 2, 3, 1.
struct PersistentNotificationReward {
  1: optional bool Claimed = false
  2: optional i64 Coins
  3: optional string Trophy // the trophy's id
  4: optional i32 GiftboxTier2Tickets
  5: optional i32 GiftboxTier3Tickets
  6: optional i32 GiftboxTier1Tickets
  7: optional i32 Charges
  8: optional i32 BaseSpinTheWheelTickets
  9: optional i32 DiceIdCardCount
  10: optional i32 DiceIdToGive
  11: optional i32 CollectableItemIdCardCount
  12: optional string CollectableCollectionId
  13: optional i32 CollectableItemId
  14: optional bool HasWildCard = false
}

struct PersistentNotification {
  1: optional PersistentNotificationType Type
  2: optional string Id
  3: optional binary Data // the record that Type names, in the compact protocol
  4: optional i64 TimestampUTC
  6: optional bool RewardClaimed = false
  5: optional PersistentNotificationReward ClaimableReward // paid when the notification is removed
  7: optional i64 ScheduledTimestampUTC // UTC ticks before which it is not yet due; 0 or absent: due at once
}

// The notifications in the log-in answer.
struct PersistentNotificationsData {
  1: optional list<PersistentNotification> Notifications
}

struct NotificationLeveledUp {
  1: optional i32 LevelBefore
  2: optional i32 LevelAfter
}

struct NotificationDailyLeaderboardsYesterdaysRank {
  1: optional string CountryCode // absent: the place is in the global board
  2: optional i32 Rank
  3: optional i64 Score
}

struct NotificationFacebookFriendJoined {
  2: optional string FacebookName
  4: optional string FacebookId
  3: optional User.UserRep UserRep
}

struct NotificationTournamentRankedUp {
  1: optional i32 CompletedRankNo
}

struct NotificationArenaCompleted {
  1: optional i32 RoomGroupId
}

struct NotificationFriendInvitationJoined {
  1: optional User.UserRep FriendUserRep
}

struct NotificationGiftReceived {
  1: optional User.UserRep SenderUserRep
  2: optional string SenderMessage
  3: optional i32 PackageId
}

struct NotificationGiftClaimed {
  1: optional User.UserRep RecipientUserRep
}

struct NotificationDiceReceived {
  1: optional i32 DiceId
}

struct NotificationAdminMessage {
  1: optional NotificationAdminMessageType MessageType = NotificationAdminMessageType.Friendly
  2: optional string MessageText
}

struct NotificationLeaderboardEventFinishedRank {
  1: optional i32 Rank // counted from 0
  2: optional i64 Score
}
