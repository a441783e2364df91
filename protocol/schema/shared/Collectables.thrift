namespace cpp DataMainServer.CollectablesService

// The five collections, in the order in which everything walks them.
const string BoardsCollectablesId = "Boards"
const string TablesCollectablesId = "Tables"
const string AvatarFramesCollectablesId = "AvatarFrames"
const string EmotesCollectablesId = "Emotes"
const string DiceCollectablesId = "Dice"

const i32 DefaultSetId = 0
const i32 UnassignedBoundSeasonPassNumber = -1

// What a player owns of one collection; it answers GetCollection, too.
struct GetCollectionRes {
  1: optional map<i32, i32> OwnedPiecesByItemId
}

struct CollectionUserState {
  1: optional string CollectionId
  2: optional GetCollectionRes UserState
}

// All collections of one player: in the log-in answer and in a profile.
struct CollectablesAuthInfo {
  1: optional list<CollectionUserState> Collections
}
