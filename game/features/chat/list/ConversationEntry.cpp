/*
 * Joins friends and conversations into one sorted list with a single entry for each user. Merge
 * builds it, and ConversationList uses ComesBefore again to move an entry that has changed.
 */
#include "game/features/chat/list/ConversationEntry.h"

#include "engine/core/Utf.h"
#include "game/localization/Translator.h"

namespace kivo {

void ConversationEntry::TakePresence(const FriendRep& friendRep) {
    user = friendRep.UserRep;
    areFriends = true;
    isOnline = friendRep.Online;
    userState = friendRep.UserState;
}

bool ConversationEntry::IsInGame() const {
    return isOnline && userState && userState->State == DataMainServer::UserStateSharing::UserSceneState::IN_GAME;
}

// A later test counts only when the earlier ones tie, so an online friend without a conversation
// precedes an offline one who has just written. Equal entries give false both ways, as sorting
// requires.
bool ConversationEntry::ComesBefore(const ConversationEntry& other) const {
    if (areFriends != other.areFriends)
        return areFriends;
    if (isOnline != other.isOnline)
        return isOnline;
    if (conversation && other.conversation)
        return conversation->LastMessageTimestampUTC > other.conversation->LastMessageTimestampUTC;
    if (conversation || other.conversation)
        return bool(conversation);
    return CompareText(user->Name, other.user->Name, Translator::Instance().CurrentLanguage()) < 0;
}

std::vector<std::shared_ptr<ConversationEntry>>
ConversationEntry::Merge(const std::vector<Shared<FriendRep>>& friends,
                         const std::vector<Shared<Conversation>>& conversations) {
    std::vector<std::shared_ptr<ConversationEntry>> entries;
    std::unordered_map<std::string, ConversationEntry*> byUserId;
    const auto entryOf = [&](const Shared<UserRep>& user) -> ConversationEntry& {
        // A new user gets a null slot here, filled just below. The plain pointers stay valid while
        // the vector grows, because it moves the shared pointers and not the entries.
        ConversationEntry*& entry = byUserId[user->UserId];
        if (!entry) {
            entry = entries.emplace_back(std::make_shared<ConversationEntry>()).get();
            entry->user = user;
        }
        return *entry;
    };
    for (const Shared<FriendRep>& one : friends)
        entryOf(one->UserRep).TakePresence(*one);
    // Conversations without a user are skipped, and of several with the same user the first is
    // kept.
    for (const Shared<Conversation>& one : conversations)
        if (one->UserRep && !entryOf(one->UserRep).conversation)
            entryOf(one->UserRep).conversation = one;
    std::ranges::stable_sort(entries, [](const auto& a, const auto& b) { return a->ComesBefore(*b); });
    return entries;
}

}
