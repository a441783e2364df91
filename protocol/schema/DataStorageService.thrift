namespace cpp DataMainServer.DataStorage

// Versioned values that an account keeps on the server.

enum GetDataResult {
  SUCCESS = 1,
  KEY_DOESNT_EXIST = 2,
}

enum SetDataResult {
  SUCCESS = 1,
  FAIL_VERSION_ID_CHECK = 2,
}

enum DataPermissionState {
  OWNER_RW = 1,
  OWNER_RW_OTHERS_R = 2,
}

struct GetDataReq {
  1: optional string Key
}

struct GetDataRes {
  1: optional GetDataResult Result = GetDataResult.SUCCESS
  2: optional binary Data
  3: optional i64 LastChangeTimestamp
  4: optional i64 VersionId
}

struct GetDataOfUserReq {
  1: optional string UserId
  2: optional string Key
}

struct GetDataOfUserRes {
  1: optional GetDataResult Result = GetDataResult.SUCCESS
  2: optional binary Data
  3: optional i64 LastChangeTimestamp
}

struct SetDataReq {
  1: optional string Key
  2: optional binary Data
  3: optional i64 RequiredVersionId // absent: write whatever the stored version is
  4: optional DataPermissionState Permission = DataPermissionState.OWNER_RW
  5: optional double ExpiryDurationDays = 365.0
  6: optional bool RenewExpiryUponGet = true
}

struct SetDataRes {
  1: optional SetDataResult Result = SetDataResult.SUCCESS
  2: optional i64 NewVersionId
}

struct DeleteDataReq {
  1: optional string Key
}

struct DeleteDataRes {
}

service DataStorageService {
  GetDataRes GetData(1: GetDataReq request) (id = "1300")
  GetDataOfUserRes GetDataOfUser(1: GetDataOfUserReq request) (id = "1301")
  SetDataRes SetData(1: SetDataReq request) (id = "1302")
  DeleteDataRes DeleteData(1: DeleteDataReq request) (id = "1303")
}
