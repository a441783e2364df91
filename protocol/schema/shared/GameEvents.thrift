namespace cpp DataMainServer.GameEvents

// The kinds of live events. Their names reach stored keys and analytics.
enum GameEventId {
  ALL_ROOMS_UNLOCKED_WEEKEND = 1,
  ALL_ROOMS_UNLOCKED_NORMAL = 2,
  DEPRECATED___EASTER = 3,
  DEPRECATED___VALENTINES = 4,
  DEPRECATED___WINTER = 5,
  CHRISTMAS = 6,
  SUMMER_ROOM_1 = 7,
  SUMMER_ROOM_DYNAMICBET_1 = 8,
  STARTSEQ_STARTERLEVELBOOST1 = 9,
  AUTUMN_ROOM_DYNAMICBET_1 = 10,
  HALLOWEEN = 11,
  DEPRECATED___CHRISTMAS_CANDYCANE_COLLECTION = 12,
  VALENTINES_HEART_COLLECTION = 13,
  CHRISTMAS_CANDYCANE_COLLECTION = 14,
  WINTER_ROOM_DYNAMICBET_1 = 15,
  SPRING_ROOM_DYNAMICBET_1 = 16,
  EASTER_EGG_COLLECTION = 17,
  SPINOMANIA = 18,
  DICE_MADNESS_COLLECTION = 19,
  BOARD_BRAWL = 20,
  LUCKY_SEVEN_COLLECTION = 21,
  DOUBLE_BLAST_COLLECTION = 22,
  SPINOMANIA_HALLOWEEN = 23,
  SPINOMANIA_BLACK_FRIDAY = 24,
  SPINOMANIA_CHRISTMAS = 25,
  SPINNING_FRENZY = 26,
  ADVENT_CALENDAR = 30,
  PEACE_AND_ROLL = 31,
  SCRATCH_CARD = 40,
  PIGGY_SECRET_PRIZE = 41,
  SPINSANITY = 42,
  SPINSANITY_CAPPED = 43,
  SPIN_MYSTERY = 44,
  BATTLE_PASS = 45,
  SPINOMANIA_WILD_SPINS = 46,
  SPINOMANIA_TREASURE_WHEELS = 47,
  SPINOMANIA_WHEELS_ON_FIRE = 48,
  HOT_BOARD = 51,
  LUCKY_BOX = 52,
  JUST_GIN_GAME = 53,
  DEPRECATED___IAPOFFER_4THOFJULY_V1 = 1000,
  IAPOFFER_WEBIMAGE_V1 = 1001,
  IAPOFFER_BREAKTHEBANK_V1 = 1002,
  DEPRECATED___IAPOFFER_GOLDFEVER_V1 = 1003,
  DEPRECATED___IAPOFFER_TORVELSDEAL_V1 = 1004,
  DEPRECATED___IAPOFFER_HAPPYHOUR_V1 = 1005,
  IAPOFFER_WEBIMAGE_FRIENDINVITE_V1 = 1006,
  DEPRECATED___IAPOFFER_GOLDENOPPORTUNITY_V1 = 1007,
  IAPOFFER_PURCHASEREMOVEADS_V1 = 1008,
  IAPOFFER_WEBIMAGE_PIGGYBANK_V1 = 1009,
}

// One scheduled live event and the players it is meant for. All ranges include both ends.
struct GameEvent {
  1: optional string Guid // of this occurrence; several may share a kind
  2: optional GameEventId EventId
  3: optional i64 StartTimestampUTC // 100 ns units since 0001-01-01
  4: optional i64 EndTimestampUTC
  5: optional i32 LevelRangeStart = 0 // 0 stands for the kind's own lowest level
  6: optional i32 LevelRangeEnd = 1000000000
  7: optional string TargetCountries
  8: optional string ExcludeCountries
  9: optional string ExtraDataJSON // settings of the event's own
  10: optional i32 IAPCountRangeStart = 0
  11: optional i32 IAPCountRangeEnd = 1000000000
  12: optional i64 CoinRangeStart = 0
  13: optional i64 CoinRangeEnd = 9223372036854775807
}

struct GameEventsInfo {
  1: optional list<GameEvent> ActiveEvents
  2: optional list<GameEvent> UpcomingEvents
}
