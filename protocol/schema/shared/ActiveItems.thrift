namespace cpp DataMainServer.ActivatableCollectablesService

// The equipped item of each collection, part of the log-in answer.
struct AllUserActivatableCollectionsState {
  1: optional map<string, i32> ActiveItemIdByCollectionId
}
