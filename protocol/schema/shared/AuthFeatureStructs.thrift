include "NonStandardGameMode.thrift"

namespace cpp DataMainServer.Auth

// Log-in data of single features, pushed again when a part changes. Every member is a record of its
// own type: a feature finds its part by that type.
struct AuthFeatureStructs {
  1: optional NonStandardGameMode.NonStandardGameModeAuthInfo NonStandardGameModeAuthInfo
}
