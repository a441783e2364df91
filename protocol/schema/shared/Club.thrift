include "User.thrift"

namespace cpp DataMainServer.ClubService

enum ClubMemberRank {
  NormalMember = 0,
  Officer = 1, // may neither invite nor expel
  Officer_Invites = 2,
  Officer_Expels = 3,
  Officer_InvitesExpels = 4,
  Leader = 5,
}

// How players get in.
enum MemberAquireMethod {
  Join = 0,
  RequestInvitation = 1,
}

enum MessageType {
  NORMAL = 0,
  REQUEST_TO_JOIN = 1,
  USER_KICKED = 3,
  USER_LEFT = 4,
  USER_JOINED = 5,
  USER_PROMOTED = 6,
  USER_DEMOTED = 7,
  ANNOUCEMENT = 8,
  TRANSFER_LEADERSHIP_TARGET = 9, // who received the leadership
  TRANSFER_LEADERSHIP_SOURCE = 10, // who handed it on
  USER_REQUEST_REJECTED = 11,
}

struct BasicClubInfo {
  1: optional string Id
  2: optional string ClubName
  3: optional i64 EmblemData
  4: optional string CountryCode // "??": international
  5: optional i32 MinRequiredLevelToJoinOrRequestInv
  6: optional MemberAquireMethod MemberAquireMethod
  7: optional string Description
  8: optional i32 ClubClashRank
}

struct ClubMember {
  1: optional string UserId
  2: optional ClubMemberRank Rank
  3: optional i64 JoinTimeTicks
  4: optional i64 WeeklyLeaderboardPoints = 0
  5: optional i64 LastOnlineTimeTicks = -1 // the largest i64: online now; negative: not recorded
  6: optional i64 MonthlyLeaderboardPoints = 0
}

struct ClubMemberWithUserRepAndClashPoints {
  1: optional User.UserRep UserRep
  2: optional ClubMember ClubMember
  3: optional i32 CurrentClubClashBattleContributedPoints = 0
  4: optional i32 CurrentClubClashSeasonContributedPoints = 0
}

struct Invitation {
  1: optional string InvitedUserId
  2: optional string InvitingUserId
  3: optional string ClubId
  4: optional User.UserRep InvitingUserRep
}

struct InvitationRequest {
  1: optional string ClubId
  2: optional string Message
  3: optional string InvitingUserId // the player who asks to join
}

struct MessageData {
  1: optional i64 SendTimestamp // UTC ticks
  2: optional MessageType Type
  3: optional string UserId // the author, or whom a system message names
  4: optional string Text
  5: optional list<string> MediaAttachmentsJson // chat bodies
  6: optional string Id // chosen by the sender
  7: optional bool MessageDeleted = false // removed by the club's leadership
}

struct MessageDataWithUserRep {
  1: optional MessageData MessageData
  2: optional User.UserRep UserRep
}

// What a member sees of the own club.
struct FullClubInfoForMembers {
  1: optional BasicClubInfo BasicClubInfo
  2: optional list<InvitationRequest> RequestsToJoinClub
  3: optional list<Invitation> UserIdsInvitedToClub
  4: optional list<ClubMember> MemberList
  5: optional list<string> BlackListedUserIds
  6: optional i32 LastWeekRank // counted from 0; negative: none
  7: optional ClubMemberRank OfficerPowers // the rank that every officer of this club holds
  8: optional MessageDataWithUserRep LastChatMessage
  9: optional list<string> TrophyList // an id repeats when it was won again
  10: optional i64 LastWeekCoins
  11: optional i64 EmblemChangeCostCharges = 5
}

// The player's own invitations and request to join.
struct UserClubInvitationsData {
  1: optional list<string> __OBSOLETE__ClubIdsThatInvitedYou
  2: optional string ClubIdThatYouHaveARequestFor
  3: optional list<Invitation> ClubInvitationsForUser
}

// Settings that hold for every club.
struct GeneralClubFeatureInfo {
  1: optional i32 MaxClubMemberCount
  2: optional i32 CoinsForFirstJoin
}
