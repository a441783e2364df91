namespace cpp kivo

// A finished game on the game server.
struct NetworkGameLog {
  1: optional i32 Version = 3
  2: optional i64 GameEndTimestampUTC // ticks of 100 ns since year 1
  3: optional i64 BetCoins
  4: optional bool Won
  5: optional bool PlayedWithAI
  6: optional string OpponentUserId
}

// Counters and marks that features keep about the player on this device; stored there as JSON.
struct LocalStats {
  1: optional i32 Version = 4
  2: optional i32 AppStartCount = 0
  11: optional i32 TutorialStarted = 0
  12: optional i32 TutorialFinished = 0
  22: optional i32 MenuTutorialStarted = 0
  23: optional i32 MenuTutorialFinished = 0
  15: optional double ShowAdEventAcc = 0.0
  30: optional i32 InterstitialAdsShowAttempts
  31: optional i32 InterstitialAdsShowCompletes
  32: optional i32 RewardedAdStartCount
  33: optional i32 RewardedAdCompleteCount
  14: optional i32 ConsecutiveLoseCount = 0
  16: optional i32 ConsecutiveWinCount = 0
  17: optional i32 TotalWinCount = 0
  18: optional i32 TotalLoseCount = 0
  20: optional i16 RateUsShowAppStartCountdown = 0
  21: optional bool RateUsAppRated = false
  34: optional i16 RateUsShowCount = 0
  24: optional bool GDPR_Accepted = false
  25: optional i64 GDPR_Accepted_Time // ticks of 100 ns since 1601
  26: optional i32 PiggyBankDialogShownCount = 0
  27: optional list<NetworkGameLog> NetworkGameLogs = [] // the newest, oldest first
  40: optional i32 TapCount
  41: optional i32 DragAndDropCount
  42: optional bool DragAndDropTipShown
  51: optional i32 RequestIDFAShowCount = 0
  52: optional i32 RequestIDFAShowAppStartCountdown = 0
}
