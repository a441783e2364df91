include "ActiveItems.thrift"
include "Arena.thrift"
include "AuthFeatureStructs.thrift"
include "BattlePass.thrift"
include "BoardsForWins.thrift"
include "Charges.thrift"
include "Club.thrift"
include "ClubClash.thrift"
include "Collectables.thrift"
include "DataStorage.thrift"
include "EmailLogin.thrift"
include "FreeRewards.thrift"
include "Friends.thrift"
include "GameEvents.thrift"
include "Giftbox.thrift"
include "HotBoard.thrift"
include "HourlyBonus.thrift"
include "KeyGameEvent.thrift"
include "LeaderboardEvent.thrift"
include "LuckyBox.thrift"
include "PersistentNotifications.thrift"
include "PiggyBank.thrift"
include "PricingSegment.thrift"
include "PrivateChat.thrift"
include "Purchases.thrift"
include "Quests.thrift"
include "RankedTournament.thrift"
include "RoomInfos.thrift"
include "ScratchCard.thrift"
include "Sets.thrift"
include "SpinTheWheel.thrift"
include "User.thrift"
include "UserXPInfo.thrift"
include "WelcomeBonus.thrift"

namespace cpp DataMainServer.Auth

enum AuthenticationResult {
  SUCCESS = 1,
  SERVICE_DEGRADED = 2, // try again later
  NOT_FOUND_IN_DB = 3, // none of the tokens belongs to an account
}

// The answer to a log-in: the player's whole starting state, a part or a few for each feature.
struct AuthenticateRes {
  1: optional AuthenticationResult Result = AuthenticationResult.SUCCESS
  23: optional string AuthTokenUsed (secret = "")
  2: optional User.UserRep UserRep
  3: optional RoomInfos.RoomInfos RoomInfos
  8: optional RankedTournament.GetTournamentInfoRes TournamentInfo
  4: optional UserXPInfo.UserXPInfo UserXPInfo
  5: optional HourlyBonus.HourlyBonusInfo HourlyBonusInfo
  6: optional Arena.UserArenaInfo UserArenaInfo
  7: optional Quests.UserQuestsInfo UserQuestsInfo
  9: optional i64 FacebookLoginBonusCoins
  10: optional GameEvents.GameEventsInfo GameEventsInfo
  11: optional PersistentNotifications.PersistentNotificationsData PersistentNotifications
  12: optional i32 TotalIAPCount = 0
  13: optional PiggyBank.PiggyBankInfo PiggyBankInfo
  14: optional Purchases.UserIAPInfo UserIAPInfo
  15: optional i64 MaxCoinsReached = 0
  16: optional list<Purchases.PurchaseItemInfo> IAPInfos
  17: optional Friends.FriendsInfo FriendsInfo
  18: optional i32 __OBSOLETE__SpinTheWheelDeluxeTickets = 0
  19: optional PrivateChat.PrivateChatAuthInfo PrivateChatInfo
  20: optional PricingSegment.IAPPricingSegmentData IAPPricingSegmentData
  21: optional Charges.ChargesAuthInfo ChargesInfo
  22: optional Giftbox.GiftboxAuthInfo GiftboxInfo
  24: optional FreeRewards.FreeRewardsInfo FreeRewardsInfo
  25: optional i32 SpinTheWheelBaseSpinTickets = 0
  26: optional LeaderboardEvent.LeaderboardEventInfoPerUser LeaderboardEventInfoPerUser
  27: optional KeyGameEvent.KeyGameEventInfoPerUser KeyGameEventInfoPerUser
  28: optional ScratchCard.ScratchCardFullInfo ScratchCardInfo
  29: optional bool PromptForVersionUpdate = false
  30: optional i64 PiggyCoinLimit
  31: optional SpinTheWheel.WheelFullInfo SpinTheWheelFullInfo
  32: optional BattlePass.BattlePassFullInfo BattlePassFullInfo
  33: optional Club.FullClubInfoForMembers FullClubInfoForMembers
  34: optional Club.UserClubInvitationsData UserClubInvitationsData
  35: optional Club.GeneralClubFeatureInfo GeneralClubFeatureInfo
  36: optional bool DidEverBelongToClub
  37: optional HotBoard.HotBoardState HotBoardState
  38: optional ActiveItems.AllUserActivatableCollectionsState AllUserActivatableCollectionsState
  39: optional Collectables.CollectablesAuthInfo CollectablesAuthInfo
  40: optional BoardsForWins.BoardsForWinsProgress BoardsForWinsProgress
  41: optional Sets.ClaimedSetsInfo ClaimedSetsInfo
  42: optional EmailLogin.EmailLoginInfoForAuth EmailLoginInfoForAuth
  43: optional i32 HighestPlayedSeasonPassNumber = -1
  44: optional map<string, DataStorage.AuthKeyValueItem> RequestedUserDataStorageValues // by key
  45: optional LuckyBox.LuckyBoxFullInfo LuckyBoxInfo
  46: optional WelcomeBonus.WelcomeBonusInfo WelcomeBonusInfo
  47: optional ClubClash.ClubClashGeneralFeatureInfo ClubClashGeneralFeatureInfo
  48: optional ClubClash.ClubClashStateOfClub_MediumInfo ClubClashStateOfClub_MediumInfo
  50: optional AuthFeatureStructs.AuthFeatureStructs AuthFeatureStructs
}
