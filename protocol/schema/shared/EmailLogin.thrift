namespace cpp DataMainServer.AuthEmail

struct EmailLoginInfoForAuth {
  1: optional bool UserAlreadyLoggedInWithEmail = false
  2: optional string LinkedEmail
}
