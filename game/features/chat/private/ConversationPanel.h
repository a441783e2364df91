#pragma once
#include "game/features/chat/ConversationPanelBase.h"
#include "game/features/chat/ConversationServices.h"

namespace kivo {

class IDialog;
class PrivateMessageSender;
class UserView;

// The conversation with one other player: its last hundred messages, and what comes while it is open. The player's own
// message appears when the server has taken it.
class ConversationPanel : public ConversationPanelBase {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

    // Before its first frame. Without a conversation it looks for one, or begins one with the first message.
    void OpenConversation(const Shared<Conversation>& known, const Shared<DataMainServer::UserRep>& recipientUserRep);
    void StartConversation(const Shared<DataMainServer::UserRep>& recipientUserRep) {
        OpenConversation({}, recipientUserRep);
    }
    void RefreshConversation() override;

private:
    void ShowRecipient();
    void FollowEvents();
    void FindConversation();
    void LoadMessages();
    void ShowPage(const ConversationMessagesCache::Answer& page);
    void SendReadMark() override;
    bool Concerns(const MessageReceivedEvt& event) const;
    void Receive(const MessageReceivedEvt& event);
    std::shared_ptr<MessageSender> MakeSender() override;
    void ShowSent(const Shared<ConversationMessage>& message, std::int64_t conversationId);
    MessageList::Entry EntryOf(const ConversationMessage& message) const;

    void OnPlayClick();
    void OnSendGiftClick();
    void OnOptionsClick();

    Ref<UserView> recipientView;
    Ref<Text> recipientCoins;
    Shared<Conversation> conversation;
    Shared<DataMainServer::UserRep> recipient;
    std::shared_ptr<PrivateMessageSender> sender;
    int bannerClaim = 0;

    Container* container = nullptr;
    FriendsManager* friendsManager = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
    ConversationMessagesCache* cache = nullptr;
    MessageNotificationDisplayer* banners = nullptr;
};

// A conversation in a dialog of its own.
class ChatDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/ChatDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void StartConversation(const Shared<DataMainServer::UserRep>& recipient) { panel->StartConversation(recipient); }

private:
    Ref<IDialog> dialog;
    Ref<ConversationPanel> panel;
};

}
