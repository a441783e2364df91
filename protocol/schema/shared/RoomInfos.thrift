namespace cpp DataMainServer.RoomInfosNS

// Every place where a match can be played. A room is named by its RoomId, a bet room also by its
// group and its place in it.

struct RoomInfoBet {
  1: optional string RoomId
  3: optional i32 GroupId = 0
  4: optional i32 BetId = 0 // place within the group, from 0
  2: optional i64 BetCoins // the stake of one game
  5: optional i32 MinLevel = 0
}

struct RoomInfoArena {
  1: optional string RoomId
  5: optional i64 BetCoins // the stake of one game
  2: optional i32 GroupId = 0
  3: optional i64 EntryCoins // paid once to enter
  4: optional i64 RewardCoins
  6: optional string RewardTrophyId
  7: optional i32 MinLevel = 0
}

struct RoomInfoTournamentRank {
  1: optional string RoomId
  6: optional i64 BetCoins // the stake of one game
  2: optional i32 RankNo = 1 // from 1
  3: optional i32 RequiredPoints = 0
  4: optional i64 EntryCoins // paid once to start the rank
  5: optional i64 RewardCoins
}

struct RoomInfos {
  1: optional list<RoomInfoBet> BetRooms
  2: optional list<RoomInfoArena> ArenaRooms
  3: optional list<RoomInfoTournamentRank> TournamentRankRooms
  4: optional list<RoomInfoBet> JustGinRooms
}
