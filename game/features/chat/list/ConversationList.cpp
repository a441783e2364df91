/*
 * Keeps the rows of private conversations up to date. Changes to the set of friends or
 * conversations lead to a reload, which Update starts and Rebuild finishes by merging the answer
 * with the friends. A message, a read mark or a friend's presence goes through Change instead,
 * which edits one entry, moves it if necessary and redraws its row. currentConversationUserId
 * outlasts the entries, so a reload can mark the current one again. At the end, a dialog shows
 * such a list by itself.
 */
#include "game/features/chat/list/ConversationList.h"

#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/features/chat/list/ClubConversationItem.h"
#include "game/features/chat/private/ConversationPanel.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

KIVO_COMPONENT(ConversationList)

namespace chat_wire = DataMainServer::PrivateChat;

void ConversationList::Describe(Fields& f) {
    PooledList::Describe(f);
    f("_clubConversationItem", _clubConversationItem).Required()("emptyListItem", emptyListItem).Required();
    f("loadingPanel", loadingPanel).Required()("_cleanFriendListItem", _cleanFriendListItem).Required();
}

void ConversationList::Inject(Container& c) {
    PooledList::Inject(c);
    c(friendsManager, conversationsManager, mainServer, userRepStorage, forwarder);
    isInMenu = c.Has<MainMenuFriendsPanel>();
}

// Each log-in changes the friends, too.
void ConversationList::Start() {
    friendsManager->OnFriendsUpdated.Subscribe(this, &ConversationList::RequestGetConversations);
    conversationsManager->OnConversationRemoved.Subscribe(this, &ConversationList::RequestGetConversations);
    friendsManager->OnFriendUpdated.Subscribe(this, [this](const Shared<FriendRep>& changed) {
        const std::string& userId = changed->UserRep->UserId;
        // An unknown friend is only logged here, whereas ChangeConversation answers an unknown
        // conversation with a reload.
        if (!Change([&](const ConversationEntry& entry) { return entry.user->UserId == userId; },
                    [&](ConversationEntry& entry) { entry.TakePresence(*changed); }))
            LogUtil::Log("Item not found: {0}", userId);
    });
    mainServer->PrivateChatService->OnMessageReceived.Subscribe(
        this, [this](const MessageReceivedEvt& event) { TakeMessage(*event.Message, event.ConversationId, false); });
    forwarder->OnMessageSent.Subscribe(
        this, [this](const Shared<ConversationMessage>& message, std::int64_t id) { TakeMessage(*message, id, true); });
    forwarder->OnConversationRead.Subscribe(this, [this](std::int64_t id) {
        ChangeConversation(id, [](ConversationEntry& entry) { entry.conversation->UnreadMessages = 0; });
    });
}

void ConversationList::Update() {
    // The order of the tests matters: while a request runs, loadWanted isn't cleared. However many
    // wishes come in meanwhile, they lead to one more load afterwards.
    if (!_getConversationInProgress && std::exchange(loadWanted, false))
        GetConversations();
    PooledList::Update();
}

void ConversationList::GetConversations() {
    _getConversationInProgress = true;
    // Only an empty list shows the loading panel. Otherwise the old rows stay in view until
    // Rebuild replaces them.
    if (Count() == 0)
        loadingPanel->FadeIn(0);
    emptyListItem->FadeOut(0);
    chat_wire::GetConversationsReq request;
    request.Filter = chat_wire::ConversationFilter::NORMAL;
    mainServer->PrivateChatService->GetConversations(request)
        .SetTarget(this)
        .OnComplete([this](const chat_wire::GetConversationsRes& answer) { Rebuild(answer.Conversations); })
        .OnFailed([this] {
            LogUtil::LogError("Failed to get conversation list.");
            // Friends are still listed when the conversations can't be had. Rebuild also ends the
            // progress flag, without which no further load would start.
            Rebuild({});
        });
}

void ConversationList::Rebuild(const std::vector<Shared<Conversation>>& conversations) {
    constexpr int rowsWorthTidying = 21;
    _getConversationInProgress = false;
    Clear();
    for (const Entry& entry : ConversationEntry::Merge(friendsManager->GetAll(), conversations)) {
        // The entries are all new, so the mark has to be set again from the remembered id.
        entry->isCurrent = entry->user->UserId == currentConversationUserId;
        PushTail(entry);
    }
    loadingPanel->FadeOut(0.1f);
    if (Count() == 0)
        emptyListItem->FadeIn(0.5f);
    // Appears only in the menu and from 21 rows on; with 20 it stays hidden.
    _cleanFriendListItem->SetActive(isInMenu && Count() >= rowsWorthTidying);
    ForceRefreshView();
}

// The entry moves to where it belongs now.
bool ConversationList::Change(const std::function<bool(const ConversationEntry&)>& isMeant,
                              const std::function<void(ConversationEntry&)>& change) {
    const auto entryOf = [](const auto& item) -> const ConversationEntry& {
        return static_cast<const ConversationEntry&>(*item);
    };
    const int index = static_cast<int>(std::ranges::find_if(items, isMeant, entryOf) - items.begin());
    if (index == Count())
        return false;
    // Holds the entry itself, as it leaves the list for a moment when it moves.
    const Entry entry = At(index);
    change(*entry);
    // The list was in order before the change, so comparing with the two neighbours is enough to
    // tell whether the entry still fits.
    if ((index > 0 && entry->ComesBefore(*At(index - 1))) ||
        (index + 1 < Count() && At(index + 1)->ComesBefore(*entry))) {
        // Removed before the search, since upper_bound needs the remaining items in order. If
        // online friends have last messages at 30, 20 and 10 and the third gets one at 40, it is
        // taken out, the search yields 0, and it becomes the first.
        RemoveAt(index);
        Insert(static_cast<int>(std::ranges::upper_bound(items, *entry, &ConversationEntry::ComesBefore, entryOf) -
                                items.begin()),
               entry);
        ForceRefreshView();
    }
    // An entry that kept its place has had no refresh, so the row showing it is drawn again here.
    // An entry without a row needs nothing.
    for (const Ref<PooledRow>& row : Rows())
        if (static_cast<const ObjectPoolItemView<ConversationEntry>&>(*row).Data() == entry)
            row->ShowItem(entry);
    return true;
}

void ConversationList::ChangeConversation(std::int64_t id, const std::function<void(ConversationEntry&)>& change) {
    const auto isMeant = [id](const ConversationEntry& entry) {
        return entry.conversation && entry.conversation->ConversationId == id;
    };
    // The first message of a new conversation finds no entry. The reload fetches the conversation
    // whole, so the change isn't applied afterwards.
    if (!Change(isMeant, change))
        RequestGetConversations();
}

void ConversationList::TakeMessage(const ConversationMessage& message, std::int64_t conversationId, bool sentByMe) {
    ChangeConversation(conversationId, [&](ConversationEntry& entry) {
        // Change compares the neighbours after this has run, so the new time is what moves the
        // entry up.
        entry.conversation->LastMessageTimestampUTC = message.MessageTimestampUTC;
        entry.conversation->LastMessagePreview = message.Message;
        entry.conversation->UnreadMessages += sentByMe ? 0 : 1;
        entry.lastSender = sentByMe ? userRepStorage->UserRepData() : entry.user;
    });
}

void ConversationList::SetCurrentConversation(const std::string& userId) {
    const auto mark = [this](bool current) {
        Change([this](const ConversationEntry& entry) { return entry.user->UserId == currentConversationUserId; },
               [current](ConversationEntry& entry) { entry.isCurrent = current; });
    };
    // mark looks for currentConversationUserId, so the old entry has to be unmarked before the id
    // is replaced. An id without an entry changes nothing, and Rebuild sets the mark if the user
    // turns up later.
    mark(false);
    currentConversationUserId = userId;
    mark(true);
    _clubConversationItem->MarkAsCurrent(false);
}

void ConversationList::SetCurrentConversationClub() {
    // Has to come first, because SetCurrentConversation ends by taking the mark off the club's
    // row.
    SetCurrentConversation({});
    _clubConversationItem->MarkAsCurrent(true);
}

// The list by itself; a conversation opens in a dialog over it.
class ConversationListDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("conversationList", conversationList).Required(); }
    void Inject(Container& c) override { c(dialogManager); }
    void Start() override {
        // A friend's entry may have no conversation yet, and then entry.user alone tells the panel
        // who is meant.
        conversationList->OnListItemClick.Subscribe(this, [this](const ConversationEntry& entry) {
            dialogManager->CreateDialog<ConversationPanel>(ChatDialog::resource)
                ->OpenConversation(entry.conversation, entry.user);
        });
    }

private:
    Ref<ConversationList> conversationList;
    DialogManager* dialogManager = nullptr;
};

KIVO_COMPONENT(ConversationListDialog)

}
