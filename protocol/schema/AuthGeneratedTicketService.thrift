include "shared/User.thrift"

namespace cpp DataMainServer.AuthGeneratedTicket

// Moves an account to another device by a numeric code.

enum FindTicketResult {
  FOUND = 1,
  NOT_FOUND = 2,
  RATE_LIMITED = 3,
}

struct GenerateTicketReq {
}

struct GenerateTicketRes {
  1: optional i64 Code (secret = "")
  2: optional i64 ValidUntilUTCTimestamp // 100 ns since year 1
}

struct FindTicketReq {
  1: optional i64 Code (secret = "")
}

struct FindTicketRes {
  1: optional FindTicketResult Result = FindTicketResult.NOT_FOUND
  2: optional string AuthToken (secret = "")
  3: optional User.UserRep FoundUserRep
}

service AuthGeneratedTicketService {
  GenerateTicketRes GenerateTicket(1: GenerateTicketReq request) (id = "240")
  FindTicketRes FindTicket(1: FindTicketReq request) (id = "241")
}
