namespace cpp DataMainServer.ActivatableCollectablesService

struct MarkItemActiveReq {
  1: optional string CollectionId
  2: optional i32 ItemId
}

struct MarkItemActiveRes {}

service ActivatableCollectablesService {
  MarkItemActiveRes MarkItemActive(1: MarkItemActiveReq request) (id = "4201")
}
