namespace cpp DataMainServer.FreeRewards

struct FreeRewardsInfo {
  1: optional bool CanClaim
  2: optional i64 ResetTimeUTCTicks // 100 ns units since 0001-01-01; once passed, the next reward can be claimed
  3: optional i64 CurrentCoins
  4: optional i32 CurrentCharges
  5: optional i64 NextCoins
  6: optional i32 NextCharges
  7: optional i64 NextWatchRewardedAdCoins // what the next rewarded advert watched from the store pays
}
