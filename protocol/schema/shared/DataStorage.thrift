namespace cpp DataMainServer.DataStorage

struct AuthKeyValueItem {
  1: optional binary Data
  2: optional i64 LastChangeTimestamp
  3: optional i64 VersionId
}
