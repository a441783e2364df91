#pragma once
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/ui/lists/ObjectPool.h"

namespace kivo {

// A friend, or somebody else with whom the player has a conversation.
struct ConversationEntry : ObjectPoolItem {
    Shared<UserRep> user;
    Shared<Conversation> conversation; // may be none
    Shared<UserRep> lastSender;        // of its last message, where that came while the list was there
    bool areFriends = false, isOnline = false, isCurrent = false;
    Shared<DataMainServer::UserStateSharing::UserState> userState; // may be none

    void TakePresence(const FriendRep& friendRep);
    bool IsInGame() const;

    // Friends first, of them those online, then the latest conversations, then by name.
    bool ComesBefore(const ConversationEntry& other) const;
    static std::vector<std::shared_ptr<ConversationEntry>>
    Merge(const std::vector<Shared<FriendRep>>& friends, const std::vector<Shared<Conversation>>& conversations);
};

}
