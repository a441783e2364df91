include "shared/WelcomeBonus.thrift"

namespace cpp DataMainServer.WelcomeBonus

enum WelcomeBonusResult {
  SUCCESS = 1,
  FAIL = 2,
}

// Ids of items of the "Dice", "Boards" and "AvatarFrames" collections; -1: none.
struct WelcomeBonusReward {
  1: optional i64 Coins
  2: optional i64 Charges
  3: optional i32 DiceId = -1
  4: optional i32 BoardId = -1
  5: optional i32 FrameId = -1
}

struct ClaimWelcomeBonusReq {
  1: optional i32 RequestedDiceId = -1
  2: optional i32 RequestedBoardId = -1
  3: optional i32 RequestedFrameId = -1
  4: optional i64 ExpectedNextBonusTimestamp // ticks of local time: the coming 03:00
}

struct ClaimWelcomeBonusRes {
  1: optional WelcomeBonusResult Result
  2: optional WelcomeBonusReward Reward
  3: optional WelcomeBonus.WelcomeBonusInfo Info
}

struct DEBUG_SkipTimeToNextTierReq {
  1: optional i32 SecondsToNextTier = 5
}

struct DEBUG_SkipTimeToNextTierRes {
  1: optional WelcomeBonus.WelcomeBonusInfo Info
}

struct DEBUG_ResetWelcomeBonusReq {
}

struct DEBUG_ResetWelcomeBonusRes {
  1: optional WelcomeBonus.WelcomeBonusInfo Info
}

service WelcomeBonusService {
  ClaimWelcomeBonusRes ClaimWelcomeBonus(1: ClaimWelcomeBonusReq request) (id = "4601")
  DEBUG_SkipTimeToNextTierRes DEBUG_SkipTimeToNextTier(1: DEBUG_SkipTimeToNextTierReq request) (id = "4602")
  DEBUG_ResetWelcomeBonusRes DEBUG_ResetWelcomeBonus(1: DEBUG_ResetWelcomeBonusReq request) (id = "4603")
}
