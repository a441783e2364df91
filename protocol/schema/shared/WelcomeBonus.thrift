namespace cpp DataMainServer.WelcomeBonus

struct WelcomeBonusInfo {
  1: optional i32 NextClaimedTier // counted from 0; 7 or more: the series is over
  2: optional i64 NextBonusTimestampUTC // UTC ticks
}
