include "shared/Collectables.thrift"

namespace cpp DataMainServer.CollectablesService

enum CollectionModifiedReason {
  DEFAULT = 0,
  ADMIN_MODIFICATION = 1,
  IAP_UNLOCK_SET = 2,
  GIFTBOX_OPEN = 3,
}

struct CollectableItemInfo {
  1: optional i32 Id
  2: optional i32 Tier // 1 common, 2 rare, 3 legendary
  3: optional bool CanDropInGiftbox
  4: optional bool IsUnlockedByDefault
  5: optional string MinimalClientVersion
  6: optional i32 SetId = 0 // DefaultSetId
  7: optional i32 BoundSeasonPassNumber = -1 // UnassignedBoundSeasonPassNumber
}

struct CollectionInfo {
  1: optional string Id
  2: optional list<CollectableItemInfo> CollectableItems
  3: optional i32 PiecesRequiredToUnlockItem
}

struct CollectionInfoWithUserState {
  1: optional CollectionInfo Info
  2: optional Collectables.GetCollectionRes UserState
}

struct CollectionModifiedEvt {
  1: optional string CollectionId
  2: optional Collectables.GetCollectionRes CollectionAfterModification
  3: optional CollectionModifiedReason CollectionModifiedReason
}

struct GetCollectionReq {
  1: optional string UserId
  2: optional string CollectionId
}

struct DEBUG_MarkAllAsCollectedReq {
  1: optional string CollectionId
  2: optional i32 SetId = -1
}

struct DEBUG_MarkAllAsCollectedRes {
  1: optional Collectables.GetCollectionRes StateAfter
}

struct DEBUG_MarkAllAsUncollectedReq {
  1: optional string CollectionId
}

struct DEBUG_MarkAllAsUncollectedRes {
  1: optional Collectables.GetCollectionRes StateAfter
}

struct DEBUG_MarkAsCollectedReq {
  1: optional string CollectionId
  2: optional i32 ItemId
}

struct DEBUG_MarkAsCollectedRes {
  1: optional Collectables.GetCollectionRes StateAfter
}

struct DEBUG_MarkAsUncollectedReq {
  1: optional string CollectionId
  2: optional i32 ItemId
}

struct DEBUG_MarkAsUncollectedRes {
  1: optional Collectables.GetCollectionRes StateAfter
}

struct GetAllUserCollectionsStateReq {}

struct GetAllUserCollectionsStateRes {
  1: optional list<CollectionInfoWithUserState> Collections
}

service CollectablesService {
  void CollectionModified(1: CollectionModifiedEvt event) (event = "4101")
  Collectables.GetCollectionRes GetCollection(1: GetCollectionReq request) (id = "4100")
  DEBUG_MarkAllAsCollectedRes DEBUG_MarkAllAsCollected(1: DEBUG_MarkAllAsCollectedReq request) (id = "4102")
  DEBUG_MarkAllAsUncollectedRes DEBUG_MarkAllAsUncollected(1: DEBUG_MarkAllAsUncollectedReq request) (id = "4103")
  DEBUG_MarkAsCollectedRes DEBUG_MarkAsCollected(1: DEBUG_MarkAsCollectedReq request) (id = "4104")
  DEBUG_MarkAsUncollectedRes DEBUG_MarkAsUncollected(1: DEBUG_MarkAsUncollectedReq request) (id = "4105")
  GetAllUserCollectionsStateRes GetAllUserCollectionsState(1: GetAllUserCollectionsStateReq request) (id = "4106")
}
