include "shared/Club.thrift"
include "shared/Leaderboards.thrift"
include "shared/User.thrift"

namespace cpp DataMainServer.ClubService

// Life of a club

enum ClubCreateStatus {
  SUCCESS = 0,
  FAIL_CLUB_NAME_TAKEN = 1,
  FAIL_INVALID_NAME = 2,
  FAIL_INVALID_COUNTRY = 3,
  FAIL_CREATING_USER_ALREADY_IN_CLUB = 4,
  FAIL_INVALID_DESCRIPTION = 5,
}

struct CreateClubReq {
  1: optional Club.BasicClubInfo BasicClubInfo
  2: optional Club.ClubMemberRank OfficerPowers
}

struct CreateClubRes {
  1: optional ClubCreateStatus ClubCreateStatus
  2: optional string ClubId
}

enum EditClubBasicInfoStatus {
  SUCCESS = 0,
  FAIL_NOT_IN_CLUB = 1,
  FAIL_NO_PERMISSION = 2,
  FAIL_INVALID_DESCRIPTION = 3,
}

// A club keeps the name it was created with.
struct EditClubBasicInfoReq {
  1: optional i64 EmblemData
  2: optional string CountryCode
  3: optional i32 MinRequiredLevelToJoinOrRequestInv
  4: optional Club.MemberAquireMethod MemberAquireMethod
  5: optional string Description
  6: optional Club.ClubMemberRank OfficerPowers
}

struct EditClubBasicInfoRes {
  1: optional EditClubBasicInfoStatus Status
}

enum DisbandClubStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_CLUB_HAS_OTHER_MEMBERS = 2,
}

struct DisbandClubReq {
}

// The field id really is -1.
struct DisbandClubRes {
  -1: optional DisbandClubStatus Status
}

// Members

enum AddUserStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_INVITE_DOESNT_EXIST = 3,
  FAIL_CLUB_FULL = 4,
  FAIL_TARGET_DOESNT_MEET_REQUIREMENTS = 5,
  FAIL_TARGET_BLACKLISTED = 6,
  FAIL_INCORRECT_CLUB_MEMBER_ACQUIRE_METHOD = 7,
  FAIL_TARGET_WAS_ALREADY_IN_CLUB = 8,
  FAIL_CLUB_NO_LONGER_EXISTS = 9,
}

struct JoinClubReq {
  1: optional string ClubId
}

struct JoinClubRes {
  1: optional Club.FullClubInfoForMembers FullClubInfo
  2: optional AddUserStatus Status
}

enum RemoveClubMemberStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_TARGET_DOESNT_BELONG_TO_CLUB = 3,
  FAIL_TARGET_IS_LEADER = 4,
}

struct LeaveClubReq {
}

struct LeaveClubRes {
  1: optional RemoveClubMemberStatus Status
}

struct KickMemberReq {
  1: optional string UserIdToKick
}

struct KickMemberRes {
  1: optional RemoveClubMemberStatus Status
}

enum ChangeMemberRankStatus {
  SUCCESS = 0,
  FAIL_SENDER_NOT_IN_CLUB = 1,
  FAIL_SENDER_NO_PERMISSION = 2,
  FAIL_TARGET_NOT_IN_CLUB = 3,
}

// A promotion sends the club's OfficerPowers, a demotion NormalMember.
struct ChangeMemberRankReq {
  1: optional string TargetUserId
  2: optional Club.ClubMemberRank NewRank
}

struct ChangeMemberRankRes {
  1: optional ChangeMemberRankStatus Status
}

enum TransferLeaderRankStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_TARGET_NOT_IN_CLUB = 3,
}

struct TransferLeaderRankReq {
  1: optional string TargetUserId
}

struct TransferLeaderRankRes {
  1: optional TransferLeaderRankStatus Status
}

struct MemberUserRepChangedEvt {
  1: optional User.UserRep UserRep
}

struct MemberCameOnlineEvt {
  1: optional User.UserRep UserRep
  2: optional i32 MembersOnlineAfter
  3: optional i64 Timestamp // UTC ticks
}

struct MemberCameOfflineEvt {
  1: optional User.UserRep UserRep
  2: optional i32 MembersOnlineAfter
  3: optional i64 Timestamp // UTC ticks, the member's new last-online time
}

// Pages and lists of clubs

struct GetFullClubInfoForMembersReq {
}

struct GetFullClubInfoForMembersRes {
  1: optional Club.FullClubInfoForMembers FullClubInfo
}

struct ClubInfoChangedEvt {
  1: optional Club.FullClubInfoForMembers FullClubInfoForMembers
  2: optional i64 Timestamp // UTC ticks, orders the events
  3: optional list<string> RankChangedMemberUserIds
}

struct FullClubInfoForOutsiders {
  1: optional Club.BasicClubInfo BasicClubInfo
  2: optional list<Club.ClubMemberWithUserRepAndClashPoints> MemberList
  3: optional i32 LastWeekRank // counted from 0; negative: none
  4: optional list<string> TrophyList // an id repeats when it was won again
  5: optional i64 LastWeekCoins
  6: optional i32 LastClashScore // negative: none
  7: optional i32 ClashRank
}

enum GetFullClubInfoForOutsidersStatus {
  SUCCESS = 0,
  FAIL_CLUB_DOESNT_EXIST = 1,
}

struct GetFullClubInfoForOutsidersReq {
  1: optional string ClubId
}

struct GetFullClubInfoForOutsidersRes {
  1: optional FullClubInfoForOutsiders FullClubInfo
  2: optional GetFullClubInfoForOutsidersStatus Status
}

enum GetClubsResItemStatus {
  CAN_TRY_TO_JOIN = 0,
  CANT_TRY_TO_JOIN_CLUB_FULL = 1,
  CANT_TRY_TO_JOIN_BLACKLISTED = 2,
  CANT_TRY_TO_JOIN_REQUIREMENTS_NOT_MET = 3,
}

// One row of a club list.
struct GetSearchClubsResItem {
  1: optional Club.BasicClubInfo ClubInfo
  2: optional i32 MembersCurrently
  3: optional i32 MembersLimit
  4: optional Club.MemberAquireMethod MemberAquireMethod
  5: optional GetClubsResItemStatus Status
}

struct SearchClubReq {
  1: optional string TextToSearch
}

struct SearchClubRes {
  1: optional list<GetSearchClubsResItem> ResultList
}

enum FilterType {
  RECOMMENDED = 0,
  BY_RANKING = 1,
  BY_MEMBER_COUNT = 2,
}

struct GetClubsReq {
  1: optional FilterType FilterType
  2: optional bool OrderTypeAscending
  3: optional string CountryCode // absent: every country
  4: optional bool OnlyNotFull
  5: optional i32 MinRequiredLevel
  6: optional Club.MemberAquireMethod MemberAquireMethod
  7: optional bool IgnoreMemberAquireMethod
  8: optional bool OnlyWithLowerMinLevelThanSender
}

struct GetClubsRes {
  1: optional list<GetSearchClubsResItem> ResultList
}

// Requests to join, invitations, blacklist

enum RequestInviationStatus {
  SUCCESS = 0,
  FAIL_SENDER_ALREADY_IN_CLUB = 1,
  FAIL_SENDER_HAS_MAX_INVITATIONS = 2,
  FAIL_CLUB_DOES_NOT_EXISTS = 3,
  FAIL_SENDER_BLACKLISTED = 4,
  FAIL_CLUB_DOESNT_ACCEPT_INVITATION_REQUESTS = 5,
  FAIL_SENDER_DOESNT_MEET_REQUIREMENTS = 6,
}

struct RequestInvitationReq {
  1: optional Club.InvitationRequest InvitationRequest
}

struct RequestInvitationRes {
  1: optional RequestInviationStatus RequestInviationStatus
}

struct AcceptInvitationRequestReq {
  1: optional string UserId
}

struct AcceptInvitationRequestRes {
  1: optional AddUserStatus Status
}

enum DenyInvitationStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_INVITE_DOESNT_EXIST = 3,
}

struct DenyInvitationRequestReq {
  1: optional string UserId
}

struct DenyInvitationRequestRes {
  1: optional DenyInvitationStatus Status
}

enum SendInviationStatus {
  SUCCESS = 0,
  FAIL_SENDER_NOT_IN_CLUB = 1,
  FAIL_SENDER_NO_PERMISSION = 2,
  FAIL_TARGET_ALREADY_HAS_CLUB = 3,
  FAIL_TARGET_ALREADY_INVITED = 4,
}

struct SendInvitationToUserReq {
  1: optional string TargetUserId
}

struct SendInvitationToUserRes {
  1: optional SendInviationStatus Status
}

struct AcceptInvitationByUserReq {
  1: optional string ClubId
}

struct AcceptInvitationByUserRes {
  1: optional AddUserStatus Status
}

struct DenyInvitationByUserReq {
  1: optional string ClubId
}

struct DenyInvitationByUserRes {
}

enum CancelInvitationByClubStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
}

struct CancelInvitationByClubReq {
  1: optional string UserId
}

struct CancelInvitationByClubRes {
  1: optional CancelInvitationByClubStatus Status
}

struct UserClubInvitationsChangedEvt {
  1: optional string UserId
  2: optional i64 Timestamp // UTC ticks, orders the events
  3: optional Club.UserClubInvitationsData UserClubInvitationsData
}

enum AddToBlacklistStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_ALREADY_BLACKLISTED = 3,
  FAIL_TARGET_IS_MEMBER = 4,
  FAIL_MAX_LIST_CAPACITY_REACHED = 5,
}

struct AddToBlacklistReq {
  1: optional string UserId
}

struct AddToBlacklistRes {
  1: optional AddToBlacklistStatus Status
}

enum RemoveFromBlacklistStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
  FAIL_NOT_BLACKLISTED = 3,
}

struct RemoveFromBlacklistReq {
  1: optional string UserId
}

struct RemoveFromBlacklistRes {
  1: optional RemoveFromBlacklistStatus Status
}

struct GetSelfClubBlacklistReq {
}

struct GetSelfClubBlacklistRes {
  1: optional list<User.UserRep> UserReps
}

struct GetSelfClubRequestsReq {
}

struct GetSelfClubRequestsRes {
  1: optional list<User.UserRep> UserReps
}

// Chat

enum SendChatMsgStatus {
  SUCCESS = 0,
  FAIL_SENDER_DOESNT_BELONG_TO_CLUB = 1,
  FAIL_SENDER_NO_PERMISSIONS = 2,
}

struct SendClubChatMessageReq {
  1: optional string Text
  2: optional list<string> MediaAttachmentsJson // chat bodies
  3: optional string Id // the same as in the sender's own copy of the message
  4: optional bool IsAnnouncement
}

struct SendClubChatMessageRes {
  1: optional SendChatMsgStatus Status
}

// One page, newest first.
struct GetClubChatMessagesReq {
  1: optional i64 PaginationStartTimestamp // 0, or the SendTimestamp of the oldest message already held
  2: optional i32 ItemsToGet
}

struct GetClubChatMessagesRes {
  1: optional list<Club.MessageDataWithUserRep> MessageList
}

struct NewClubChatMessageEvt {
  1: optional Club.MessageDataWithUserRep NewMessage
}

struct RemovePlayerMessagesFromClubChatReq {
  1: optional string UserId
}

struct RemovePlayerMessagesFromClubChatRes {
}

// Leaderboards of clubs

enum ClubLeaderboardId {
  WEEKLY_COINS = 1,
  WEEKLY_COINS_LAST_WEEK = 2,
}

enum GetLeaderboardsCountry {
  GLOBAL = 1,
  SELF_COUNTRY = 2,
  SPECIFIC_COUNTRY = 3,
}

struct LeaderboardItem {
  1: optional Club.BasicClubInfo BasicClubInfo
  2: optional double Score
  3: optional i32 Rank
}

struct GetClubLeaderboardsReq {
  1: optional ClubLeaderboardId Id = ClubLeaderboardId.WEEKLY_COINS
  3: optional GetLeaderboardsCountry Target = GetLeaderboardsCountry.GLOBAL
  6: optional string TargetCountryCode // for SPECIFIC_COUNTRY
  4: optional i32 AroundCountHalf = 0 // entries on each side of the club ClubId
  5: optional i32 TopCount = 50
  7: optional string ClubId
}

struct GetClubLeaderboardsRes {
  1: optional list<LeaderboardItem> Scores
  3: optional i64 ResetTicksUTC = -1
  4: optional Leaderboards.LeaderboardRewards Rewards
}

struct GetSelfClubRankReq {
  1: optional ClubLeaderboardId Id = ClubLeaderboardId.WEEKLY_COINS
  2: optional bool CountrySpecific = false
}

struct GetSelfClubRankRes {
  1: optional i64 SelfRank
  2: optional double SelfScore
}

struct AnnounceClubLeaderboardWinnersEvt {
  1: optional ClubLeaderboardId Id
  2: optional list<LeaderboardItem> TopPlayers
}

service ClubService {
  void MemberUserRepChanged(1: MemberUserRepChangedEvt event) (event = "3924")
  void ClubInfoChanged(1: ClubInfoChangedEvt event) (event = "3927")
  void UserClubInvitationsChanged(1: UserClubInvitationsChangedEvt event) (event = "3928")
  void MemberCameOnline(1: MemberCameOnlineEvt event) (event = "3929")
  void MemberCameOffline(1: MemberCameOfflineEvt event) (event = "3930")
  void NewClubChatMessage(1: NewClubChatMessageEvt event) (event = "3952")
  void AnnounceClubLeaderboardWinners(1: AnnounceClubLeaderboardWinnersEvt event) (event = "3977")

  CreateClubRes CreateClub(1: CreateClubReq request) (id = "3900")
  RequestInvitationRes RequestInvitation(1: RequestInvitationReq request) (id = "3901")
  AcceptInvitationRequestRes AcceptInvitationRequest(1: AcceptInvitationRequestReq request) (id = "3902")
  DenyInvitationRequestRes DenyInvitationRequest(1: DenyInvitationRequestReq request) (id = "3903")
  SendInvitationToUserRes SendInvitationToUser(1: SendInvitationToUserReq request) (id = "3904")
  LeaveClubRes LeaveClub(1: LeaveClubReq request) (id = "3905")
  DisbandClubRes DisbandClub(1: DisbandClubReq request) (id = "3906")
  JoinClubRes JoinClub(1: JoinClubReq request) (id = "3907")
  ChangeMemberRankRes ChangeMemberRank(1: ChangeMemberRankReq request) (id = "3908")
  TransferLeaderRankRes TransferLeaderRank(1: TransferLeaderRankReq request) (id = "3909")
  AddToBlacklistRes AddToBlacklist(1: AddToBlacklistReq request) (id = "3910")
  RemoveFromBlacklistRes RemoveFromBlacklist(1: RemoveFromBlacklistReq request) (id = "3911")
  SearchClubRes SearchClub(1: SearchClubReq request) (id = "3912")
  GetClubsRes GetClubs(1: GetClubsReq request) (id = "3913")
  GetFullClubInfoForOutsidersRes GetFullClubInfoForOutsiders(1: GetFullClubInfoForOutsidersReq request) (id = "3914")
  GetFullClubInfoForMembersRes GetFullClubInfoForMembers(1: GetFullClubInfoForMembersReq request) (id = "3915")
  EditClubBasicInfoRes EditClubBasicInfo(1: EditClubBasicInfoReq request) (id = "3916")
  AcceptInvitationByUserRes AcceptInvitationByUser(1: AcceptInvitationByUserReq request) (id = "3917")
  DenyInvitationByUserRes DenyInvitationByUser(1: DenyInvitationByUserReq request) (id = "3918")
  CancelInvitationByClubRes CancelInvitationByClub(1: CancelInvitationByClubReq request) (id = "3919")
  KickMemberRes KickMember(1: KickMemberReq request) (id = "3920")
  GetSelfClubBlacklistRes GetSelfClubBlacklist(1: GetSelfClubBlacklistReq request) (id = "3921")
  GetSelfClubRequestsRes GetSelfClubRequests(1: GetSelfClubRequestsReq request) (id = "3922")
  SendClubChatMessageRes SendClubChatMessage(1: SendClubChatMessageReq request) (id = "3950")
  GetClubChatMessagesRes GetClubChatMessages(1: GetClubChatMessagesReq request) (id = "3951")
  RemovePlayerMessagesFromClubChatRes RemovePlayerMessagesFromClubChat(1: RemovePlayerMessagesFromClubChatReq request) (id = "3953")
  GetClubLeaderboardsRes GetClubLeaderboards(1: GetClubLeaderboardsReq request) (id = "3975")
  GetSelfClubRankRes GetSelfClubRank(1: GetSelfClubRankReq request) (id = "3976")
}
