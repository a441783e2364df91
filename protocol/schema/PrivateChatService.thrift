include "shared/User.thrift"

namespace cpp DataMainServer.PrivateChat

enum ConversationFilter {
  NORMAL = 1,
  ARCHIVED = 2,
  NORMAL_OR_ARCHIVED = 3,
}

enum SendMessageResult {
  SUCCESS = 1,
  NOT_FRIENDS = 2,
}

struct Conversation {
  1: optional i64 ConversationId
  2: optional User.UserRep UserRep // the other player
  3: optional string LastMessagePreview
  8: optional i64 LastMessageTimestampUTC = 0 // UTC ticks
  5: optional i32 UnreadMessages = 0
  6: optional bool AllowWriting = true
  7: optional bool Archived = false
}

struct ConversationMessage {
  1: optional i64 MessageId
  2: optional string SourceUserId
  3: optional string Message // typed text or a chat body
  4: optional i32 SecondsAgo
  5: optional i64 MessageTimestampUTC // UTC ticks
}

struct MessageReceivedEvt {
  1: optional i64 ConversationId
  2: optional ConversationMessage Message
}

struct SendMessageToUserReq {
  1: optional string TargetUserId
  2: optional string Message
}

struct SendMessageToUserRes {
  1: optional SendMessageResult Result = SendMessageResult.SUCCESS
  2: optional i64 ConversationId
  3: optional ConversationMessage Message
}

struct SendMessageToConversationReq {
  1: optional i64 ConversationId
  2: optional string Message
}

struct SendMessageToConversationRes {
  1: optional SendMessageResult Result = SendMessageResult.SUCCESS
  2: optional ConversationMessage Message
}

struct GetConversationsReq {
  1: optional ConversationFilter Filter = ConversationFilter.NORMAL
}

struct GetConversationsRes {
  1: optional list<Conversation> Conversations
}

struct RemoveConversationReq {
  1: optional i64 ConversationId
}

struct RemoveConversationRes {
}

struct ArchiveConversationReq {
  1: optional i64 ConversationId
}

struct ArchiveConversationRes {
}

struct GetMessagesReq {
  1: optional i64 ConversationId
  2: optional i64 BeforeTimestamp // 0 for the newest messages
  3: optional i32 Count
  4: optional bool CanInterpretJSON = false
}

struct GetMessagesRes {
  1: optional list<ConversationMessage> Messages
  2: optional i32 UnreadMessages = 0
}

struct GetUnreadConversationCountReq {
}

struct GetUnreadConversationCountRes {
  1: optional i32 UnreadConversationCount
}

struct GetTotalUnreadMessageCountReq {
}

struct GetTotalUnreadMessageCountRes {
  1: optional i32 TotalUnreadMessageCount
}

struct MarkConversationAsReadReq {
  1: optional i64 ConversationId
}

struct MarkConversationAsReadRes {
}

struct GetConversationWithUserReq {
  1: optional string UserId
}

struct GetConversationWithUserRes {
  1: optional Conversation Conversation // absent when the two have none yet
}

struct TranslateMessageReq {
  1: optional string SourceLanguage // absent: the server finds out
  2: optional string TargetLanguage
  3: optional string Text
}

struct TranslateMessageRes {
  1: optional string TextTranslated
}

service PrivateChatService {
  void MessageReceived(1: MessageReceivedEvt event) (event = "550")

  SendMessageToUserRes SendMessageToUser(1: SendMessageToUserReq request) (id = "500")
  SendMessageToConversationRes SendMessageToConversation(1: SendMessageToConversationReq request) (id = "501")
  GetConversationsRes GetConversations(1: GetConversationsReq request) (id = "502")
  RemoveConversationRes RemoveConversation(1: RemoveConversationReq request) (id = "503")
  ArchiveConversationRes ArchiveConversation(1: ArchiveConversationReq request) (id = "504")
  ArchiveConversationRes UnarchiveConversation(1: ArchiveConversationReq request) (id = "505")
  GetMessagesRes GetMessages(1: GetMessagesReq request) (id = "506")
  GetUnreadConversationCountRes GetUnreadConversationCount(1: GetUnreadConversationCountReq request) (id = "507")
  GetTotalUnreadMessageCountRes GetTotalUnreadMessageCount(1: GetTotalUnreadMessageCountReq request) (id = "508")
  MarkConversationAsReadRes MarkConversationAsRead(1: MarkConversationAsReadReq request) (id = "509")
  GetConversationWithUserRes GetConversationWithUser(1: GetConversationWithUserReq request) (id = "510")
  TranslateMessageRes TranslateMessage(1: TranslateMessageReq request) (id = "511")
}
