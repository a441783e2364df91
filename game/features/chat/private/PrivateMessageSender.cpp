/*
 * Sends a player's messages to one recipient and reports each outcome. Without a conversation id a
 * message is addressed to the user, and the first success brings the id that later ones use. Both
 * ways end in Take, which tells the forwarder of a success or fails the message. A refusal by the
 * server also raises OnRefused, while a failed call just fails the message.
 */
#include "game/features/chat/private/PrivateMessageSender.h"

#include "engine/core/Utf.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

namespace talk_wire = DataMainServer::PrivateChat;

PrivateMessageSender::PrivateMessageSender(Container& c, std::string recipientId)
    : recipientId(std::move(recipientId)) {
    c(mainServer, friendsManager, forwarder);
}

// Serves both kinds of answer. The id is passed separately, because a new conversation's comes
// from the answer and a known one's from the request.
template <class Answer>
void PrivateMessageSender::Take(const Answer& answer, std::int64_t id, const OutgoingMessage& message) {
    if (answer.Result == talk_wire::SendMessageResult::SUCCESS) {
        // Must precede the notice: ConversationPanel::ShowSent compares the event's id with this
        // one and would pass over a first message if it were still 0.
        conversationId = id;
        return forwarder->NotifyMessageSent(answer.Message, id);
    }
    Fail(message);
    OnRefused.RaiseGuarded("refused message");
}

// False means the message has failed already; true means no more than that a request is out, whose
// outcome comes later.
bool PrivateMessageSender::Send(const OutgoingMessage& message) {
    if (!friendsManager->IsYourFriend(recipientId)) // an upload may outlast a friendship
        return Fail(message), false;
    const std::string text = message.body.empty() ? message.text : message.body;
    // The callbacks hold the sender, so it lives until the answer even if its panel has closed. It
    // must therefore be owned by a shared_ptr, as MakeSender sees to.
    const auto self = shared_from_this();
    const Callback<> failed = [self, message] { self->Fail(message); };
    // Stays 0 until an answer arrives, so a second message written before then is also addressed
    // to the user.
    if (conversationId == 0) {
        talk_wire::SendMessageToUserReq request;
        request.TargetUserId = recipientId;
        request.Message = text;
        mainServer->PrivateChatService->SendMessageToUser(request)
            .NotSettingTargetOnPurpose()
            .OnComplete([self, message](const talk_wire::SendMessageToUserRes& answer) {
                self->Take(answer, answer.ConversationId, message);
            })
            .OnFailed(failed);
        return true;
    }
    talk_wire::SendMessageToConversationReq request;
    request.ConversationId = conversationId;
    request.Message = text;
    // Gathered now, so that the friend's presence is that of the sending and not of the answer.
    // The length counts UTF-16 units: "Hi" followed by one emoji outside the basic plane gives 4.
    const AnalyticsParameters about = {{"MessageLength", Utf16Length(text)},
                                       {"FriendOnline", friendsManager->IsFriendOnline(recipientId)}};
    mainServer->PrivateChatService->SendMessageToConversation(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([self, message, about, id = conversationId](const talk_wire::SendMessageToConversationRes& answer) {
            self->Take(answer, id, message);
            Analytics::Event("ChatMessageSent", about);
        })
        .OnFailed(failed);
    return true;
}

}
