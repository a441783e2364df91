namespace cpp DataMainServer

// The club badge beside a player's name.
struct BasicUserClubInfoRep {
  1: optional string Id
  2: optional string ClubName
  3: optional i64 EmblemData // the emblem packed into all 64 bits
  4: optional string CountryCode
  5: optional bool IsArabic
  6: optional i8 ClubRank
}

// A player as everybody sees them.
struct UserRep {
  1: optional string UserId // empty or the all-zero GUID for a generated opponent
  2: optional string Name
  3: optional string PictureURL // empty when the drawn avatar is shown
  4: optional string AvatarData // the drawn avatar
  5: optional i64 Coins
  6: optional i32 Level
  7: optional string CountryCode // two letters
  8: optional i32 ActiveDiceId
  9: optional BasicUserClubInfoRep BasicClubInfo // absent without a club
  10: optional i32 AvatarFrameId = 0
}
