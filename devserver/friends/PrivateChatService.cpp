/*
 * Carries private messages between friends and keeps each player's own copy of the conversation.
 * Messages from the game, from residents and from the debug page all end in DeliverMessage, which
 * opens the conversation on both sides if needed, stores the message twice and pushes it to a
 * receiver who is online. The handlers for reading and tidying up touch only the caller's copy,
 * found by number through Talk or by the other player through FindTalk. Friendship is checked
 * before sending, not in DeliverMessage.
 */
#include "devserver/friends/PrivateChatService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/friends/SmallTalk.h"
#include "devserver/services/DataUploadService.h"
#include "protocol/server/PrivateChatService.h"

namespace kivo::devserver {

namespace {

namespace talk = DataMainServer::PrivateChat;
using PrivateChatHandler = Service<DevServer::MainServer::PrivateChatServiceHandler>;

// Each of the two keeps a conversation for themselves, so one may delete it while the other reads on.
struct PrivateTalk {
    // The same number on both sides, so an event's conversation id fits the receiver's copy too.
    std::int64_t id = 0;
    std::string otherId;
    std::vector<Shared<talk::ConversationMessage>> messages; // the oldest first; none once it is deleted
    int unread = 0;
    bool archived = false;
    KIVO_KEPT(PrivateTalk, id, otherId, messages, unread, archived)
};

struct PrivateTalks {
    std::vector<PrivateTalk> all;
    KIVO_KEPT(PrivateTalks, all)
};

// Counted for the whole world, so no two conversations or messages share a number, whoever writes
// them.
struct PrivateTalkNumbers {
    std::int64_t lastConversation = 0, lastMessage = 0;
    KIVO_KEPT(PrivateTalkNumbers, lastConversation, lastMessage)
};

// Null if the two never wrote to each other. The pointer leads into the vector, so it may dangle
// once another conversation is added for this player.
PrivateTalk* FindTalk(Player& player, const std::string& otherId) {
    auto& all = player.Get<PrivateTalks>().all;
    const auto found = std::ranges::find(all, otherId, &PrivateTalk::otherId);
    return found == all.end() ? nullptr : &*found;
}

Shared<talk::ConversationMessage> DeliverMessage(Player& receiver, Player& sender, const std::string& text) {
    constexpr std::size_t mostKept = 5'000;
    auto& numbers = sender.world.Get<PrivateTalkNumbers>();
    // Both copies are made together and never taken out, so looking at the sender's side is
    // enough. The number is raised once: the first conversation is 1 for both.
    if (!FindTalk(sender, receiver.Id())) {
        sender.Get<PrivateTalks>().all.push_back({++numbers.lastConversation, receiver.Id(), {}});
        receiver.Get<PrivateTalks>().all.push_back({numbers.lastConversation, sender.Id(), {}});
    }
    // Looked up only after the insertions, which can move the vector's elements.
    PrivateTalk &sent = *FindTalk(sender, receiver.Id()), &received = *FindTalk(receiver, sender.Id());

    const auto message = Shared<talk::ConversationMessage>::New();
    message->MessageId = ++numbers.lastMessage;
    message->SourceUserId = sender.Id();
    message->Message = text;
    message->MessageTimestampUTC = World::UtcTicks();
    // Times must rise strictly within a conversation, because GetMessages pages by them and equal
    // ones would be skipped at a page's edge. If the last message has 1000 and the clock says 1000
    // or 990, the new one gets 1001. Both sides are checked, as one may have been emptied.
    for (const PrivateTalk* side : {&sent, &received})
        if (!side->messages.empty() && side->messages.back()->MessageTimestampUTC >= message->MessageTimestampUTC)
            message->MessageTimestampUTC = side->messages.back()->MessageTimestampUTC + 1;
    for (PrivateTalk* side : {&sent, &received}) {
        side->messages.push_back(message);
        // A new message brings an archived conversation back to the normal list, for the writer as
        // well.
        side->archived = false;
        // One message is added at a time, so dropping one is enough: at 5001 the oldest goes.
        if (side->messages.size() > mostKept)
            side->messages.erase(side->messages.begin());
    }
    ++received.unread;

    talk::MessageReceivedEvt event;
    event.ConversationId = received.id;
    event.Message = message;
    if (auto* service = Online<PrivateChatHandler>(&receiver))
        service->PushMessageReceived(event);
    return message;
}

// Signs stand for media that the reader sent: the game has words only for what others did.
std::string PreviewOf(const std::string& message) {
    // Plain text is its own preview. Otherwise the kind is found by searching the text, not by
    // parsing it, so it must be spelled exactly like this, without a space after the colon. Kinds
    // that aren't listed get the paper clip.
    if (!message.starts_with(mediaMark))
        return message;
    for (const auto& [kind, sign] : {std::pair("\"type\":1", "📷"), {"\"type\":2", "🎤"}, {"\"type\":4", "🙂"}})
        if (message.find(kind) != std::string::npos)
            return sign;
    return "📎";
}

class PrivateChat : public PrivateChatHandler {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.PrivateChatInfo.Edit().UnreadConversationCount = GetUnreadConversationCount({}).UnreadConversationCount;
    }

    std::vector<PrivateTalk>& Talks() const { return GetPlayer().Get<PrivateTalks>().all; }
    // Searches only the caller's conversations, so a number that belongs to other players is
    // refused like one that doesn't exist.
    PrivateTalk& Talk(std::int64_t id) const {
        const auto found = std::ranges::find(Talks(), id, &PrivateTalk::id);
        if (found == Talks().end())
            throw std::runtime_error("there is no such conversation");
        return *found;
    }
    Shared<talk::Conversation> Describe(const PrivateTalk* kept) const {
        // Empty for a missing conversation, a deleted one and one whose other player is gone. This
        // is what keeps deleted conversations out of the lists although their entries remain.
        const Player* other = kept && !kept->messages.empty() ? GetWorld().FindPlayer(kept->otherId) : nullptr;
        if (!other)
            return {};
        talk::Conversation conversation;
        conversation.ConversationId = kept->id;
        conversation.UserRep = other->rep;
        const talk::ConversationMessage& last = *kept->messages.back();
        const bool isReceived = last.SourceUserId == kept->otherId;
        conversation.LastMessagePreview = isReceived ? std::string(last.Message) : PreviewOf(last.Message);
        conversation.LastMessageTimestampUTC = last.MessageTimestampUTC;
        conversation.UnreadMessages = kept->unread;
        // After a friendship ends, the conversation can still be read but not continued.
        conversation.AllowWriting = AreFriends(GetPlayer(), kept->otherId);
        conversation.Archived = kept->archived;
        return conversation;
    }

    talk::SendMessageToUserRes SendMessageToUser(const talk::SendMessageToUserReq& request) override {
        CheckMessage(GetWorld(), request.Message);
        Player& self = GetPlayer();
        Player* other = GetWorld().FindPlayer(request.TargetUserId);
        talk::SendMessageToUserRes answer;
        // An unknown player gets the same answer as one who isn't a friend.
        if (!other || !AreFriends(self, other->Id())) {
            answer.Result = talk::SendMessageResult::NOT_FRIENDS;
            return answer;
        }
        answer.Message = DeliverMessage(*other, self, request.Message);
        answer.ConversationId = FindTalk(self, other->Id())->id;
        // The text is copied, since the request may be gone when the resident answers. Friendship
        // is checked again because it can end in the meantime. The answer goes through WriteTo,
        // which plans no further reply, so it doesn't start an endless exchange.
        if (other->isResident)
            GetWorld().schedule.Later(2.5, [&self, other, heard = std::string(request.Message)] {
                if (AreFriends(self, other->Id()))
                    WriteTo(self, *other, SmallTalk(self.world, heard));
            });
        return answer;
    }
    talk::SendMessageToConversationRes
    SendMessageToConversation(const talk::SendMessageToConversationReq& request) override {
        talk::SendMessageToUserReq toUser;
        // Takes the way of SendMessageToUser, so the friendship check and the resident's reply
        // apply here too.
        toUser.TargetUserId = Talk(request.ConversationId).otherId;
        toUser.Message = request.Message;
        const talk::SendMessageToUserRes sent = SendMessageToUser(toUser);
        talk::SendMessageToConversationRes answer;
        answer.Result = sent.Result;
        answer.Message = sent.Message;
        return answer;
    }

    talk::GetConversationsRes GetConversations(const talk::GetConversationsReq& request) override {
        talk::GetConversationsRes answer;
        answer.Conversations.Edit();
        for (const PrivateTalk& kept : Talks()) {
            // Names the one filter that hides this conversation: NORMAL hides archived ones and
            // ARCHIVED the others. Any other filter value shows both kinds.
            const auto unwanted = kept.archived ? talk::ConversationFilter::NORMAL : talk::ConversationFilter::ARCHIVED;
            if (const auto conversation = Describe(&kept); conversation && request.Filter != unwanted)
                answer.Conversations.push_back(conversation);
        }
        return answer;
    }
    talk::GetConversationWithUserRes GetConversationWithUser(const talk::GetConversationWithUserReq& request) override {
        talk::GetConversationWithUserRes answer;
        answer.Conversation = Describe(FindTalk(GetPlayer(), request.UserId));
        return answer;
    }
    talk::GetMessagesRes GetMessages(const talk::GetMessagesReq& request) override {
        const PrivateTalk& kept = Talk(request.ConversationId);
        // Without a time, reading starts at the newest message. For the next page the game gives
        // the time of the oldest one it has, which is itself left out.
        const std::int64_t before = request.BeforeTimestamp > 0 ? request.BeforeTimestamp : INT64_MAX;
        talk::GetMessagesRes answer;
        answer.UnreadMessages = kept.unread;
        answer.Messages.Edit();
        // Goes from the newest to the oldest, and the answer keeps that order. The limit counts
        // messages taken, not those passed over: a Count of 500 gives at most 200, and 0 or less
        // gives none.
        for (auto message = kept.messages.rbegin();
             message != kept.messages.rend() && std::ssize(answer.Messages) < std::min<int>(request.Count, 200);
             ++message)
            if ((*message)->MessageTimestampUTC < before) {
                // Renewed before the message joins the answer, so the game gets the text as it is
                // afterwards.
                if ((*message)->Message.starts_with(mediaMark))
                    RenewUploads(GetWorld(), (*message)->Message.Edit());
                answer.Messages.push_back(*message);
            }
        return answer;
    }

    talk::RemoveConversationRes RemoveConversation(const talk::RemoveConversationReq& request) override {
        PrivateTalk& kept = Talk(request.ConversationId);
        // The entry stays with its number, so the next message continues under the same id. The
        // other player's copy isn't touched.
        kept.messages.clear();
        kept.unread = 0;
        return {};
    }
    talk::ArchiveConversationRes ArchiveConversation(const talk::ArchiveConversationReq& request) override {
        Talk(request.ConversationId).archived = true;
        return {};
    }
    talk::ArchiveConversationRes UnarchiveConversation(const talk::ArchiveConversationReq& request) override {
        Talk(request.ConversationId).archived = false;
        return {};
    }
    talk::MarkConversationAsReadRes MarkConversationAsRead(const talk::MarkConversationAsReadReq& request) override {
        Talk(request.ConversationId).unread = 0;
        return {};
    }

    // Messages from somebody blocked don't count, but their number is kept and shows again once
    // the block is lifted.
    int UnreadIn(const PrivateTalk& kept) const { return HasBlocked(GetPlayer(), kept.otherId) ? 0 : kept.unread; }
    talk::GetUnreadConversationCountRes
    GetUnreadConversationCount(const talk::GetUnreadConversationCountReq&) override {
        talk::GetUnreadConversationCountRes answer;
        answer.UnreadConversationCount = 0;
        // Adds 1 for a conversation with something unread, however much: 3, 0 and 2 unread
        // messages make 2 here and 5 in GetTotalUnreadMessageCount.
        for (const PrivateTalk& kept : Talks())
            answer.UnreadConversationCount += UnreadIn(kept) > 0;
        return answer;
    }
    talk::GetTotalUnreadMessageCountRes
    GetTotalUnreadMessageCount(const talk::GetTotalUnreadMessageCountReq&) override {
        talk::GetTotalUnreadMessageCountRes answer;
        answer.TotalUnreadMessageCount = 0;
        for (const PrivateTalk& kept : Talks())
            answer.TotalUnreadMessageCount += UnreadIn(kept);
        return answer;
    }

    // It knows no language; it only shows which one was asked for.
    talk::TranslateMessageRes TranslateMessage(const talk::TranslateMessageReq& request) override {
        CheckMessage(GetWorld(), request.Text);
        talk::TranslateMessageRes answer;
        // At most eight bytes of the language are shown: "de" and "Hello" give "(de) Hello".
        answer.TextTranslated = "(" + request.TargetLanguage.substr(0, 8) + ") " + request.Text;
        return answer;
    }
};

const MainService<PrivateChat> privateChatOffered;

const Page writePage("/debug/chat/write", "?count=1&text=…: a resident writes to each friend who is online",
                     [](World& world, const HttpRequest& request) {
                         for (const auto& player : world.Players()) {
                             const std::vector<Player*> friends = FriendsOf(*player);
                             // The first resident among the friends writes all the messages.
                             // Players who are offline or have no resident as a friend get none.
                             const auto resident = std::ranges::find(friends, true, &Player::isResident);
                             if (player->client && resident != friends.end())
                                 for (int i = 0; i < std::min(QueryNumber(request, "count", 1), 5'000.0); ++i)
                                     WriteTo(*player, **resident, QueryText(request, "text", SmallTalk(world, {})));
                         }
                     });

}

// Doesn't ask whether the two are friends, so callers that care must check first.
void WriteTo(Player& receiver, Player& sender, const std::string& message) {
    DeliverMessage(receiver, sender, message);
}

}
