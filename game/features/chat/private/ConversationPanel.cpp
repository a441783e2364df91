/*
 * Shows a private conversation and keeps it current: it finds the conversation by its recipient
 * where none was given, loads a page of messages, and adds what arrives or is sent.
 * OpenConversation must set the recipient before Start, which dereferences it. From then on the
 * events of the server, the forwarder and the friends list drive the panel. The conversation may
 * stay empty until the first message; the sender then holds the id 0, and FindConversation fills
 * in both.
 */
#include "game/features/chat/private/ConversationPanel.h"

#include "game/features/chat/FriendActions.h"
#include "game/features/chat/private/ConversationOptionsDialog.h"
#include "game/features/chat/private/PrivateMessageSender.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

KIVO_COMPONENT(ConversationPanel)
KIVO_COMPONENT(ChatDialog)

namespace chat_wire = DataMainServer::PrivateChat;

void ConversationPanel::Describe(Fields& f) {
    ConversationPanelBase::Describe(f);
    f("recipientView", recipientView).Required()("recipientCoins", recipientCoins).Required();
    f("OnPlayClick", &ConversationPanel::OnPlayClick);
    f("OnSendGiftClick", &ConversationPanel::OnSendGiftClick)("OnOptionsClick", &ConversationPanel::OnOptionsClick);
}

void ConversationPanel::Inject(Container& c) {
    ConversationPanelBase::Inject(c);
    // Kept because the sender, the dialogs and the friend actions are made from it later.
    container = &c;
    c(friendsManager, forwarder, cache, banners);
}

void ConversationPanel::OpenConversation(const Shared<Conversation>& known, const Shared<UserRep>& recipientUserRep) {
    conversation = known;
    recipient = recipientUserRep;
}

void ConversationPanel::OnEnable() {
    ConversationPanelBase::OnEnable();
    // Answers true for a message that can be seen here, which keeps its banner away. The handler
    // is held by banners, so it checks through a Ref that the panel still exists.
    const auto shownHere = [self = Ref<ConversationPanel>(this)](const MessageReceivedEvt& event) {
        return self && self->IsSeen() && self->Concerns(event);
    };
    bannerClaim = banners->Handlers.Register(0, shownHere);
}

// Pairs with OnEnable: a disabled panel must not go on claiming messages.
void ConversationPanel::OnDisable() {
    banners->Handlers.Unregister(bannerClaim);
}

void ConversationPanel::Start() {
    ShowRecipient();
    FollowEvents();
    ConversationPanelBase::Start();
}

void ConversationPanel::ShowRecipient() {
    recipientView->Set(recipient, true, true);
    recipientCoins->SetText(CoinFormats::ComaSeparated(recipient->Coins));
}

// Subscribed once, in Start, and not undone in OnDisable. Events thus still come while the panel
// is disabled, which is why Receive and ShowSent test IsActiveAndEnabled before adding rows.
void ConversationPanel::FollowEvents() {
    mainServer->PrivateChatService->OnMessageReceived.Subscribe(this, &ConversationPanel::Receive);
    forwarder->OnMessageSent.Subscribe(this, &ConversationPanel::ShowSent);
    friendsManager->OnFriendsUpdated.Subscribe(
        this, [this] { composer->SetSendingMessages(friendsManager->IsYourFriend(recipient->UserId)); });
    // The new object replaces the old one, because EntryOf makes it the author of the entries
    // built from here on.
    friendsManager->OnFriendUpdated.Subscribe(this, [this](const Shared<FriendRep>& changed) {
        if (changed->UserRep->UserId == recipient->UserId) {
            recipient = changed->UserRep;
            ShowRecipient();
        }
    });
    for (FriendsManager::UserEvent* parting : {&friendsManager->OnUserBlocked, &friendsManager->OnFriendRemoved})
        parting->Subscribe(this, [this](const std::string& userId) {
            if (userId == recipient->UserId)
                Close();
        });
    // While no conversation is known there is no id to compare, and a removal elsewhere leaves the
    // panel open.
    container->Get<ConversationsManager>()->OnConversationRemoved.Subscribe(this, [this](std::int64_t id) {
        if (conversation && conversation->ConversationId == id)
            Close();
    });
}

// --- reading

void ConversationPanel::RefreshConversation() {
    // Friendship decides first whether writing is possible; FindConversation may later withdraw
    // it, but never grants it.
    composer->SetSendingMessages(friendsManager->IsYourFriend(recipient->UserId));
    conversation ? LoadMessages() : FindConversation();
}

void ConversationPanel::FindConversation() {
    chat_wire::GetConversationWithUserReq request;
    request.UserId = recipient->UserId;
    messages->SetLoading(true);
    mainServer->PrivateChatService->GetConversationWithUser(request)
        .SetTarget(this)
        .OnComplete([this](const chat_wire::GetConversationWithUserRes& answer) {
            // No conversation yet is an ordinary answer, not a failure. The list stops loading,
            // and the sender keeps the id 0, so the next message is addressed to the user.
            if (!answer.Conversation)
                return messages->SetLoading(false);
            conversation = answer.Conversation;
            // From here on messages go to the conversation instead of the user. The sender must
            // exist by now, so MakeSender has to come before any answer.
            sender->conversationId = conversation->ConversationId;
            LoadMessages();
            if (!conversation->AllowWriting)
                composer->SetSendingMessages(false);
        })
        .OnFailed([this] { LoadingFailed(); });
}

void ConversationPanel::LoadMessages() {
    chat_wire::GetMessagesReq request;
    request.ConversationId = conversation->ConversationId;
    request.BeforeTimestamp = 0;
    request.Count = 100;
    request.CanInterpretJSON = true;
    // A cached page is shown at once, with no loading sign and no request.
    if (const auto cached = cache->GetCachedMessages(request))
        return ShowPage(*cached);

    messages->SetLoading(true);
    mainServer->PrivateChatService->GetMessages(request)
        .SetTarget(this)
        .OnComplete([this, request](const chat_wire::GetMessagesRes& answer) {
            // Stored before it is shown, since ShowPage drops the page if the panel has been
            // disabled meanwhile; the cache then still has it.
            cache->StoreResult(request, answer);
            ShowPage(answer);
        })
        .OnFailed([this] {
            LoadingFailed();
            LogUtil::LogError("Failed to load conversation: {0}", +conversation->ConversationId);
        });
}

void ConversationPanel::ShowPage(const chat_wire::GetMessagesRes& page) {
    if (!IsActiveAndEnabled()) // it loads again when it comes back
        return;
    std::vector<MessageList::Entry> entries;
    for (const auto& message : page.Messages)
        entries.push_back(EntryOf(*message));
    messages->AddNewest(entries);
    if (page.UnreadMessages > 0)
        MarkAsRead();
}

void ConversationPanel::SendReadMark() {
    chat_wire::MarkConversationAsReadReq request;
    request.ConversationId = conversation->ConversationId;
    // Captures the forwarder and the id but not the panel, so the others hear of the reading even
    // if the panel closes before the answer. The conversation must be known here.
    mainServer->PrivateChatService->MarkConversationAsRead(request).NotSettingTargetOnPurpose().OnComplete(
        [forwarder = forwarder, id = +request.ConversationId] { forwarder->NotifyConversationRead(id); });
}

// The recipient is tested because banners may ask before OpenConversation. A message counts if the
// recipient wrote it, whatever its conversation, or if it belongs to the known one. With
// conversation 7 open, the player's own message in 7 counts and a stranger's in 9 does not.
bool ConversationPanel::Concerns(const MessageReceivedEvt& event) const {
    return recipient && event.Message && !event.Message->SourceUserId.empty() &&
        (event.Message->SourceUserId == recipient->UserId ||
         (conversation && conversation->ConversationId == event.ConversationId));
}

void ConversationPanel::Receive(const MessageReceivedEvt& event) {
    if (!IsActiveAndEnabled() || !Concerns(event))
        return;
    const MessageList::Entry entry = EntryOf(*event.Message);
    // An id already in the list ends it here: no second row, sound or read mark.
    if (messages->ContainsMessage(entry->id))
        return;
    // A known conversation is marked as read at once. An unknown one is looked up first, and the
    // page that follows brings its unread count, from which ShowPage decides on the mark.
    conversation ? MarkAsRead() : FindConversation();
    if (IsSeen()) // else there is a banner, which is heard
        receivedSound->Play();
    messages->AddLive(entry, false);
}

// Turns a wire message into a list entry. One that starts with the JSON prefix goes into body and
// any other into text, never both, and the translate button relies on that. The number 42 becomes
// the id "42", under which the list recognises duplicates.
MessageList::Entry ConversationPanel::EntryOf(const ConversationMessage& message) const {
    const bool isOwn = message.SourceUserId == userRepStorage->UserId();
    const auto entry = std::make_shared<ChatEntry>();
    entry->id = std::to_string(message.MessageId);
    entry->authorId = message.SourceUserId;
    entry->author = isOwn ? userRepStorage->UserRepData() : recipient;
    entry->time = message.MessageTimestampUTC;
    (ChatMessageJsonBase::StartsWithPrefix(message.Message) ? entry->body : entry->text) = message.Message;
    entry->rowTemplate = isOwn ? "UI/Chat/Rows/Sent" : "UI/Chat/Rows/Received";
    return entry;
}

// --- writing

std::shared_ptr<MessageSender> ConversationPanel::MakeSender() {
    sender = std::make_shared<PrivateMessageSender>(*container, recipient->UserId);
    // The sender takes 0 as no conversation yet. It is kept under its own type as well, so that
    // the panel can update this id later.
    sender->conversationId = conversation ? +conversation->ConversationId : 0;
    sender->OnRefused.Subscribe(this, [this] { composer->SetSendingMessages(false); });
    return sender;
}

// Also what was uploaded for an earlier view of this conversation.
void ConversationPanel::ShowSent(const Shared<ConversationMessage>& message, std::int64_t conversationId) {
    // The row below does not wait for this lookup, which also fetches the conversation for later
    // use.
    if (!conversation)
        FindConversation(); // it may have begun with this
    // For a first message the sender has already stored the new id before the event is raised: it
    // goes from 0 to, say, 12, the event carries 12, and the message is shown. One sent to
    // conversation 7 stops here.
    if (conversationId != sender->conversationId)
        return;
    sentSound->Play();
    if (IsActiveAndEnabled())
        messages->AddLive(EntryOf(*message), true);
}

// --- the header's buttons

void ConversationPanel::OnPlayClick() {
    friend_actions::InviteToGame(*container, recipient);
}

void ConversationPanel::OnSendGiftClick() {
    friend_actions::SendGift(*container, recipient);
}

// The conversation may still be empty; the dialog then disables its delete button.
void ConversationPanel::OnOptionsClick() {
    container->Get<DialogManager>()
        ->CreateDialog<ConversationOptionsDialog>("UI/ConversationOptionsDialog")
        ->Set(conversation, recipient);
}

// --- in a dialog

void ChatDialog::Describe(Fields& f) {
    f("panel", panel).Required();
}

void ChatDialog::Inject(Container& c) {
    c(dialog);
}

// The panel merely reports its close button, and the dialog around it does the closing.
void ChatDialog::Start() {
    panel->OnCloseButtonClick.Subscribe(this, [this] { dialog->CloseDialog(); });
}

}
