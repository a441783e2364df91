/*
 * Looks after private conversations beside the panels that show them: it caches their messages,
 * deletes them and announces new ones. A cached answer lasts until a message comes or goes, the
 * conversation is read or deleted, or the connection authenticates. Deleting goes through the
 * server, and what follows it drops the cached answer and raises OnConversationRemoved. A received
 * message becomes a banner with a sound, unless one of the Handlers takes it first.
 */
#include "game/features/chat/ConversationServices.h"

#include "engine/core/Utf.h"
#include "game/features/chat/messages/ChatEntry.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/StoreCall.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/NotificationAssets.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

namespace chat_wire = DataMainServer::PrivateChat;

void ConversationMessagesCache::Inject(Container& c) {
    MainServerConnection& mainServer = *c.Get<MainServerConnection>();
    PrivateChatForwarder& forwarder = *c.Get<PrivateChatForwarder>();
    // Whatever happened while there was no connection raised none of the events below, so no
    // single entry can be relied on and all of them go.
    mainServer.OnAuthenticated.Subscribe(this, [this] { cachedMessages.clear(); });
    mainServer.PrivateChatService->OnMessageReceived.Subscribe(
        this, [this](const MessageReceivedEvt& event) { RemoveCache(event.ConversationId); });
    forwarder.OnMessageSent.Subscribe(this, [this](const auto&, std::int64_t id) { RemoveCache(id); });
    forwarder.OnConversationRead.Subscribe(this, &ConversationMessagesCache::RemoveCache);
}

void ConversationMessagesCache::StoreResult(const Request& request, const Answer& answer) {
    // The key is the conversation alone, so an answer to another request for the same conversation
    // replaces the earlier one.
    cachedMessages[request.ConversationId] = {request, answer};
}

Shared<chat_wire::GetMessagesRes> ConversationMessagesCache::GetCachedMessages(const Request& request) const {
    const auto found = cachedMessages.find(request.ConversationId);
    // The requests are compared in serialized form, which covers all that is sent and not just the
    // id. The same conversation asked for with one other value is a miss and gives null.
    const bool fits = found != cachedMessages.end() &&
        NetworkUtil::SerializeThrift(found->second.first) == NetworkUtil::SerializeThrift(request);
    return fits ? found->second.second : nullptr;
}

// --- deleting

void ConversationsManager::Inject(Container& c) {
    c(mainServer, cache);
    c.Get<FriendsManager>()->OnUserBlocked.Subscribe(
        this, [this](const std::string& userId) { RemoveConversationByUserId(userId); });
}

void ConversationsManager::RemoveConversation(std::int64_t conversationId,
                                              Callback<const chat_wire::RemoveConversationRes&> onComplete,
                                              Callback<> onFail) {
    chat_wire::RemoveConversationReq request;
    request.ConversationId = conversationId;
    const auto removed = [this, conversationId] {
        // The cached answer goes before the event is raised, so a listener that loads again can't
        // be given the deleted messages.
        cache->RemoveCache(conversationId);
        OnConversationRemoved.RaiseGuarded("deleted conversation", conversationId);
        Analytics::Event("ConversationDeleted");
    };
    CallForScreen(mainServer->PrivateChatService->RemoveConversation(request), removed, onComplete, onFail);
}

void ConversationsManager::RemoveConversationByUserId(const std::string& userId, Callback<> onComplete,
                                                      Callback<> onFail) {
    // Deleting needs the id of the conversation, and only the user is known here, so the server is
    // asked for it first. If there is no conversation with this user, that counts as done and
    // onComplete is called without deleting.
    chat_wire::GetConversationWithUserReq request;
    request.UserId = userId;
    mainServer->PrivateChatService->GetConversationWithUser(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, onComplete, onFail](const chat_wire::GetConversationWithUserRes& answer) {
            answer.Conversation ? RemoveConversation(answer.Conversation->ConversationId, onComplete, onFail)
                                : onComplete();
        })
        .OnFailed([onFail] { onFail(); });
}

// --- banners

void MessageNotificationDisplayer::Inject(Container& c) {
    c(mainServer, friendsManager, audio);
}

void MessageNotificationDisplayer::Initialize() {
    mainServer->PrivateChatService->OnMessageReceived.Subscribe(this, &MessageNotificationDisplayer::Announce);
}

void MessageNotificationDisplayer::Announce(const MessageReceivedEvt& event) {
    // The checks come before the handlers, so these never get an event without a message or a
    // sender. A handler that takes the event stops both the banner and the sound.
    if (!event.Message || event.Message->SourceUserId.empty() || Handlers.TryHandle(event))
        return;
    const std::string& text = event.Message->Message;
    const auto body = ChatMessageJson::FromText(text);
    // Text with the prefix that can't be parsed would put its raw content into the banner, so it
    // is only logged. Text without the prefix is an ordinary message and goes on.
    if (!body && ChatMessageJsonBase::StartsWithPrefix(text))
        return LogUtil::LogWarning(
            "A message contains prefix but could not be parsed. In-game notification won't show.");

    // Only a friend is announced by name and with the text. Anyone else gets the general notice,
    // and the sound plays in both cases.
    if (const Shared<FriendRep> sender = friendsManager->Get(event.Message->SourceUserId)) {
        std::string name(Utf16Prefix(sender->UserRep->Name, 40));
        // Reads name anew at each call. The first call finds out whether the line runs from right
        // to left, and the one for the banner then has the name as AsOneWord left it.
        const auto line = [&] { return body ? body->WrittenBody(name) : OneLine(name + ": " + text, 100); };
        if (ArabicSupportUtils::IsRtl(line()))
            name = ArabicSupportUtils::AsOneWord(std::move(name));
        Banners::DisplayNotification(line(),
                                     {.type = InGameNotificationType::CHAT, .user = sender->UserRep, .truncate = true});
    } else
        Banners::DisplayNotification(LocText::NOTIFICATION_NEWMESSAGE());
    audio->ChatMessage();
}

}
