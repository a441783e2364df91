include "shared/User.thrift"

namespace cpp DataMainServer.AuthEmail

// A mailed link carries a one-time code that reaches the account of that address.

enum SendEmailLoginLinkStatus {
  SUCCESS = 1,
  RATE_LIMITED = 2,
  FAILED = 3,
}

enum ProcessLoginLinkCodeStatus {
  CODE_NOT_FOUND = 1,
  REQUIRES_ACCOUNT_LINKING = 2, // the address belongs to no account yet
  FOUND_EXISTING_ACCOUNT = 3,
}

struct SendEmailLoginLinkReq {
  1: optional string Email
}

struct SendEmailLoginLinkRes {
  1: optional SendEmailLoginLinkStatus Status = SendEmailLoginLinkStatus.SUCCESS
  2: optional bool IsProvidedEmailAlreadyLinkedToGameAccount
}

struct ProcessLoginLinkCodeReq {
  1: optional string LoginCode (secret = "")
}

struct ProcessLoginLinkCodeRes {
  1: optional ProcessLoginLinkCodeStatus Status = ProcessLoginLinkCodeStatus.CODE_NOT_FOUND
  2: optional string AuthToken (secret = "")
  3: optional User.UserRep FoundUserRep
  4: optional string Email
}

struct LinkAccountWithEmailReq {
  1: optional string Email
}

struct LinkAccountWithEmailRes {
}

struct TryLinkAccountWithEmailIfNotLinkedReq {
  1: optional string Email
}

struct TryLinkAccountWithEmailIfNotLinkedRes {
  1: optional bool Linked
}

service AuthEmailService {
  SendEmailLoginLinkRes SendEmailLoginLink(1: SendEmailLoginLinkReq request) (id = "210")
  ProcessLoginLinkCodeRes ProcessLoginLinkCode(1: ProcessLoginLinkCodeReq request) (id = "211")
  LinkAccountWithEmailRes LinkAccountWithEmail(1: LinkAccountWithEmailReq request) (id = "212")
  TryLinkAccountWithEmailIfNotLinkedRes TryLinkAccountWithEmailIfNotLinked(1: TryLinkAccountWithEmailIfNotLinkedReq request) (id = "213")
}
