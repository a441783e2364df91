include "Club.thrift"
include "Reward.thrift"
include "User.thrift"

namespace cpp DataMainServer.ClubClashService

// All times are UTC ticks. Rank numbers run from 1 to 15, three to a division; 0 is no rank.

enum ClashDivision {
  Bronze = 0,
  Silver = 1,
  Gold = 2,
  Platinum = 3,
  Diamond = 4,
}

struct RequirementsForOnePlayerToGetRewards {
  1: optional i32 MinContributedPoints
}

struct RewardInfo {
  1: optional map<i32, list<Reward.Reward>> RewardListByDivision // by ClashDivision
  2: optional RequirementsForOnePlayerToGetRewards RequirementsForOnePlayerToGetRewards
}

struct ClubClashGeneralFeatureInfo {
  1: optional i64 CurrentSeasonEndTimeUtc
  2: optional RewardInfo ClashRewardsInfo
  3: optional RewardInfo SeasonRewardsInfo
  4: optional i32 ClashPointsLeadRequiredForKnockout = 500
  5: optional string ShieldIapKey = "marlowen.personalized.tier2"
  6: optional bool IsFeatureEnabled
}

struct ClubClashStateOfClub_LowInfo {
  1: optional i32 CurrentDivision
  2: optional i32 CurrentTier
  3: optional i32 CurrentRank
}

// Which of the two clubs is the player's own is found by its id.
struct ClashBattleState {
  1: optional string ClubId1
  2: optional string ClubId2
  3: optional i32 ScoreClub1
  4: optional i32 ScoreClub2
  5: optional i64 EndTimeTicksUtc
  6: optional string ClashId // also ends the name of the battle's broadcast channel
}

struct ClashJoinRequirements {
  1: optional i32 MinPlayerCount
  2: optional i32 RequiredQualificationWins
  3: optional i32 QualificationWinsClubHasNow
}

// The time between two battles.
struct ClashWaitingState {
  1: optional i64 NextClashStartTimeUtc
  2: optional ClashJoinRequirements JoinRequirements
  3: optional i64 TicksUtcAfterWhichTheActualWaitPhaseStarts
  4: optional bool WillSeasonEndAfterEndOfWaitingPhase
}

// The clash points that a win in a bet room earns; a missing room earns none.
struct ClashRoomsPointsInfo {
  1: optional map<string, i32> EarnablePointsByRoomId
}

struct ClubClashStateOfClub_MediumInfo {
  1: optional ClubClashStateOfClub_LowInfo LowInfo
  2: optional ClashBattleState CurrentClashBattleState // present during a battle
  3: optional ClashWaitingState CurrentClashWaitingState // present between battles
  4: optional i32 SeasonNumber
  5: optional i32 CurrentPhaseIndex // counted from 0
  6: optional i32 LastPhaseIndexOfCurrentSeason // counted from 0
  7: optional ClashRoomsPointsInfo ClashRoomsPointsInfo
  8: optional i32 YourClubShieldsCount
  9: optional i64 CurrentSeasonEndTimeTicksUtc
}

struct ClubClashBattleContributionLog {
  1: optional i64 TimestampUtc
  2: optional User.UserRep ContributorUserRep
  3: optional bool ContributedToClub1
  4: optional i32 ContributedPoints
  5: optional i32 LeadForClub1After // negative: club 2 leads
}

// An event of the broadcast channel "ClubClashBattleContributions_" + ClashId.
struct NewClashBattleLogAppearedEvt {
  1: optional ClubClashBattleContributionLog ContributionLog
  2: optional ClashBattleState BattleStateAfterContribution
}

// The contents of three kinds of persistent notification. Their rewards are the notification's own.

struct PnData_ClashBattleEnded {
  1: optional ClashBattleState FinalStateOfBattle
  2: optional i32 RankBefore
  3: optional i32 RankAfter
  4: optional i32 ShieldsBefore
  5: optional i32 ShieldsAfter
  6: optional Club.BasicClubInfo OpponentClubInfo
  7: optional Club.BasicClubInfo YourClubInfo
}

struct PnData_ClashSeasonEnded {
  1: optional i32 FinalDivision
  2: optional i32 FinalTier
  3: optional i32 FinalRank
}

struct PnData_ClashBattleFound {
  1: optional Club.BasicClubInfo OpponentClubInfo
  2: optional Club.BasicClubInfo YourClubInfo
}
