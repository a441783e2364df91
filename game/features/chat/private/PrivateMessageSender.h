#pragma once
#include "game/features/chat/composing/MessageSender.h"

namespace kivo {

class Container;
class FriendsManager;
class MainServerConnection;
class PrivateChatForwarder;

// To one other player. What the server has taken comes back through the PrivateChatForwarder.
class PrivateMessageSender : public MessageSender, public std::enable_shared_from_this<PrivateMessageSender> {
public:
    PrivateMessageSender(Container& c, std::string recipientId);
    bool Send(const OutgoingMessage& message) override;

    std::int64_t conversationId = 0; // 0: it begins with the first message
    Event<> OnRefused;               // the two are no friends any more

private:
    template <class Answer> void Take(const Answer& answer, std::int64_t id, const OutgoingMessage& message);

    std::string recipientId;
    MainServerConnection* mainServer = nullptr;
    FriendsManager* friendsManager = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
};

}
