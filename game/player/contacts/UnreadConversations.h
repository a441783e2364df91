#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/PrivateChatService.h"
#include "protocol/records/shared/PrivateChat.h"

namespace kivo {

class FriendRequestsManager;
class MainServerConnection;

using DataMainServer::PrivateChat::Conversation;
using DataMainServer::PrivateChat::ConversationMessage;

// Tells lists, counters and caches what happened in an open conversation, once the server has agreed to it.
class PrivateChatForwarder {
public:
    void NotifyMessageSent(const Shared<ConversationMessage>& message, std::int64_t conversationId) const {
        OnMessageSent.RaiseGuarded("sent message", message, conversationId);
    }
    void NotifyConversationRead(std::int64_t conversationId) const {
        OnConversationRead.RaiseGuarded("read conversation", conversationId);
    }

    Event<const Shared<ConversationMessage>&, std::int64_t> OnMessageSent;
    Event<std::int64_t> OnConversationRead;
};

// How many private conversations hold unread messages. The server counts; it is asked whenever that may have changed.
class UnreadConversationCountStorage {
public:
    void Inject(Container& c);

    int UnreadConversationCount() const { return count; }
    void StorePrivateChatInfo(const Shared<DataMainServer::PrivateChat::PrivateChatAuthInfo>& info);
    void GetUnreadConversationsCount();

    Event<> OnChanged;

private:
    void Store(int unread);

    MainServerConnection* mainServer = nullptr;
    int count = 0;
};

// A badge with the number of unread conversations and received friend requests; hidden while there are none.
// Template "UI/Chat/UnreadBadge".
class NotificationCountText : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void RefreshLabel();

    Ref<Text> countText;
    UnreadConversationCountStorage* unread = nullptr;
    FriendRequestsManager* requests = nullptr;
};

}
