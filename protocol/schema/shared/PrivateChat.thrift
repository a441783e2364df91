namespace cpp DataMainServer.PrivateChat

// The private chat part of the log-in answer.
struct PrivateChatAuthInfo {
  1: optional i32 UnreadConversationCount
}

// The kinds of chat body that are more than typed text, in private and in club conversations.
enum CustomJsonType {
  DEPRECATED_IMAGE = 0,
  IMAGE = 1,
  VOICE = 2,
  CLUB_JOIN_SUGGESTION = 3,
  ANIMATED_EMOTE = 4,
}

// The contents of two of these bodies. Their field id really is -1.
struct AnimatedEmoteData {
  -1: optional string EmoteName
}

struct ClubJoinSuggestionData {
  -1: optional string ClubId
}
