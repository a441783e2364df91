namespace cpp DataMainServer.HourlyBonus

// Where the player stands in the chain of timed bonuses; its last stage is a wheel.
struct HourlyBonusInfo {
  1: optional bool CanClaimNow
  2: optional i32 CurrentStage // from 0
  3: optional i64 ClaimTimeUTCTicks // 100 ns units since 0001-01-01
  4: optional i64 ClaimRewardCoins
  6: optional i32 ClaimRewardDiceCharges
  5: optional i32 CurrentStageTotalTimeSeconds
  7: optional i32 FinalStageId
}
