/*
 * Keeps the number of unread private conversations and shows it, together with the received friend
 * requests, on a badge. The count is never worked out here: a log-in delivers it, and after each
 * event that may change it the server is asked again. Both ways end in Store, whose event makes
 * the badge redraw.
 */
#include "game/player/contacts/UnreadConversations.h"

#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendRequests.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

KIVO_COMPONENT(NotificationCountText)

void UnreadConversationCountStorage::Inject(Container& c) {
    c(mainServer);
    // One method without parameters serves four events that carry different arguments. It needs
    // none of them, as it asks for the total anew.
    const auto ask = &UnreadConversationCountStorage::GetUnreadConversationsCount;
    mainServer->PrivateChatService->OnMessageReceived.Subscribe(this, ask);
    c.Get<PrivateChatForwarder>()->OnConversationRead.Subscribe(this, ask);
    c.Get<FriendsManager>()->OnFriendRemoved.Subscribe(this, ask);
    c.Get<FriendsManager>()->OnUserBlocked.Subscribe(this, ask);
}

void UnreadConversationCountStorage::StorePrivateChatInfo(
    const Shared<DataMainServer::PrivateChat::PrivateChatAuthInfo>& info) {
    // Missing info leaves the old count and raises nothing.
    if (info)
        Store(info->UnreadConversationCount);
}

void UnreadConversationCountStorage::GetUnreadConversationsCount() {
    mainServer->PrivateChatService
        ->GetUnreadConversationCount(DataMainServer::PrivateChat::GetUnreadConversationCountReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([this](const DataMainServer::PrivateChat::GetUnreadConversationCountRes& answer) {
            Store(answer.UnreadConversationCount);
        });
}

void UnreadConversationCountStorage::Store(int unread) {
    // Set before the event, because listeners read the count from here.
    count = unread;
    OnChanged.RaiseGuarded("unread conversations");
}

void NotificationCountText::Describe(Fields& f) {
    f("countText", countText).Required();
}

void NotificationCountText::Inject(Container& c) {
    c(unread, requests);
}

// A log-in fills both stores, so it needs no listener of its own.
void NotificationCountText::Start() {
    unread->OnChanged.Subscribe(this, &NotificationCountText::RefreshLabel);
    requests->OnFriendRequestsUpdated.Subscribe(this, &NotificationCountText::RefreshLabel);
    // Draws once by hand, since the stores may have been filled before this subscribed.
    RefreshLabel();
}

void NotificationCountText::RefreshLabel() {
    // Two unread conversations and three requests show 5.
    const int waiting = unread->UnreadConversationCount() + requests->Count();
    countText->SetText(std::to_string(waiting));
    // At 0 the badge hides itself, and only a later store event can bring it back.
    SetActive(waiting > 0);
}

}
