namespace cpp DataGameServer

enum ChatMessageType {
  PREDEFINED_TEXT = 0,
  EMOTICON = 1,
  ANIMATED_EMOTICON = 2,
}

struct ChatMessageData {
  1: optional ChatMessageType messageType = ChatMessageType.PREDEFINED_TEXT
  2: optional string data // the text's key or the emote's chat code
}

struct SendChatMessageReq {
  1: optional ChatMessageData message = {}
}

struct SendChatMessageRes {
}

// Goes to everybody at the table, the sender included.
struct ChatMessageEvt {
  1: optional i32 senderSeatId
  2: optional ChatMessageData message = {}
  3: optional binary SpectatorUserRep
}

service InGameChatService {
  void ChatMessage(1: ChatMessageEvt event) (event = "301")

  SendChatMessageRes SendChatMessage(1: SendChatMessageReq request) (id = "300")
}
