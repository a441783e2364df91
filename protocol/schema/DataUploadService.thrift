namespace cpp DataMainServer.DataUploadService

// The bytes go to the signed address by HTTP PUT between the two calls.

enum DataType {
  PRIVATE_CHAT_PHOTO = 1,
  PRIVATE_CHAT_VOICE = 2,
  INGAME_VOICE = 3,
}

struct BeginUploadReq {
  1: optional DataType DataTypeToUpload
}

struct BeginUploadRes {
  1: optional string ObjectUID
  2: optional string PresignedURL (secret = "")
}

struct FinalizeUploadReq {
  1: optional DataType DataTypeToUpload
  2: optional string ObjectUID
}

struct FinalizeUploadRes {
  1: optional string FinalURL
}

service DataUploadService {
  BeginUploadRes BeginUpload(1: BeginUploadReq request) (id = "3500")
  FinalizeUploadRes FinalizeUpload(1: FinalizeUploadReq request) (id = "3501")
}
