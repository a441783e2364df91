namespace cpp kivo

// The switches that the player sets on this device; stored there as JSON.
struct Settings {
  1: optional i32 Version = 9
  2: optional bool LowPowerMode = false
  3: optional bool MenuMusicEnabled = true
  7: optional bool SoundFXEnabled = true
  5: optional bool SpeechBubbleEnabled = true
  9: optional bool GameAmbienceSoundEnabled = true
  8: optional bool HourlyBonusNotificationsEnabled = true
  10: optional bool CheckerHighlight = true
  11: optional bool ComeBackNotificationsEnabled = true
  12: optional bool CheckerColor = true
  13: optional bool PersonalizedAds = true
  14: optional bool FriendOnlinePopup = true
  15: optional bool DoubleTapToUseCard = true
  16: optional bool AllowSwitchingTables = true
  17: optional bool HapticFeedbackEnabled = true
}
