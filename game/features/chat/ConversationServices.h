#pragma once
#include "game/foundation/behaviours/Handlers.h"
#include "game/player/contacts/UnreadConversations.h"

namespace kivo {

class FriendsManager;
class INotificationAudioPlayer;

using DataMainServer::PrivateChat::MessageReceivedEvt;

// The last page of each conversation, for as long as nothing has happened in it.
class ConversationMessagesCache {
public:
    using Request = DataMainServer::PrivateChat::GetMessagesReq;
    using Answer = DataMainServer::PrivateChat::GetMessagesRes;

    void Inject(Container& c);
    void StoreResult(const Request& request, const Answer& answer);
    Shared<Answer> GetCachedMessages(const Request& request) const; // only for the very same request
    void RemoveCache(std::int64_t conversationId) { cachedMessages.erase(conversationId); }

private:
    std::map<std::int64_t, std::pair<Request, Shared<Answer>>> cachedMessages;
};

// Deletes conversations; that with a player who is blocked goes by itself.
class ConversationsManager {
public:
    void Inject(Container& c);
    void RemoveConversation(std::int64_t conversationId,
                            Callback<const DataMainServer::PrivateChat::RemoveConversationRes&> onComplete = {},
                            Callback<> onFail = {});
    void RemoveConversationByUserId(const std::string& userId, Callback<> onComplete = {}, Callback<> onFail = {});

    Event<std::int64_t> OnConversationRemoved;

private:
    MainServerConnection* mainServer = nullptr;
    ConversationMessagesCache* cache = nullptr;
};

// Announces each private message in a banner, unless an open conversation shows it.
class MessageNotificationDisplayer : public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

    HandlerList<const MessageReceivedEvt&> Handlers;

private:
    void Announce(const MessageReceivedEvt& event);

    MainServerConnection* mainServer = nullptr;
    FriendsManager* friendsManager = nullptr;
    INotificationAudioPlayer* audio = nullptr;
};

}
