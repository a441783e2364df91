/*
 * Drives the list dialogs for friends, received requests, sent requests and blocked players. Each
 * registers handlers for its button names on the shared PlayerList, and its Fill draws either from
 * a store or from a copy the dialog keeps. A deed that takes a row away goes through OnRemoving:
 * the row leaves, the store is called, and a failure leads to ComeBack. FriendRequestsListDialog
 * keeps its own order of rows and therefore overrides both Leave and ComeBack.
 */
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/features/chat/private/ConversationPanel.h"
#include "game/features/friends/PlayerList.h"
#include "game/features/matchmaking/friends/PlayWithFriendsDialog.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/FriendsService.h"

namespace kivo {

// A dialog around one list. A row goes as soon as its button is pressed, and comes back if the server doesn't agree.
class PlayerListDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("list", list).Required(); }
    void Inject(Container& c) override {
        container = &c;
        c(friendsManager);
    }

protected:
    virtual void Fill() = 0;
    // Removes the row from the shown list only. The source behind Fill stays as it was, which is
    // what lets the default ComeBack restore the row by filling again.
    virtual void Leave(const UserRepRef& user) { list->Remove(user->UserId); }
    virtual void ComeBack(const UserRepRef&) { Fill(); }

    // The store's operation takes the user id, what follows success and what follows failure.
    template <class Store, class Operation> void OnRemoving(std::string deed, Store* store, Operation operation) {
        // The pause starts at registration too, so a press in the first half second after the
        // dialog opens is dropped.
        changedAt = Time::UnscaledNow();
        list->On(std::move(deed), {this, [=, this](const UserRepRef& user) {
                                       // All removing deeds of a dialog share this one clock.
                                       // After a "block" at 10.0 a "remove" at 10.3 is ignored,
                                       // and one at 10.5 goes through.
                                       if (Time::UnscaledNow() < changedAt + pressUnderWay)
                                           return;
                                       changedAt = Time::UnscaledNow();
                                       // Leave comes before the store's operation, so that a
                                       // failure reported at once would still find the row gone
                                       // and ComeBack would have the last word.
                                       Leave(user);
                                       // Success needs no callback, since the row has left
                                       // already. The failure callback keeps its own copy of user,
                                       // because the answer may come long after this handler has
                                       // returned.
                                       std::invoke(operation, store, user->UserId, nullptr,
                                                   Callback<>(this, [this, user] { ComeBack(user); }));
                                   }});
    }

    Container* container = nullptr;
    FriendsManager* friendsManager = nullptr;
    Ref<PlayerList> list;

private:
    // The next player moves up under the pointer, and the second half of a double click isn't meant for them.
    static constexpr double pressUnderWay = 0.5;
    // Unscaled time of the last accepted press or registration. A dropped press doesn't move it,
    // so fast clicking can't prolong the pause.
    double changedAt = 0;
};

class FriendListDialog : public PlayerListDialog {
public:
    void Describe(Fields& f) override {
        PlayerListDialog::Describe(f);
        f("myUserId", myUserId)("userIdInput", userIdInput)("sendRequestButton", sendRequestButton);
    }

    void Start() override {
        myUserId->SetText("My user id: " + container->Get<UserRepStorage>()->UserId());
        sendRequestButton->OnClick(this, &FriendListDialog::SendFriendRequest);
        OnRemoving("block", friendsManager, &FriendsManager::BlockUser);
        OnRemoving("remove", friendsManager, &FriendsManager::RemoveFriend);
        // Playing and writing leave the player in the list, so these two are registered directly,
        // without the pause and the removal of OnRemoving.
        list->On("play", {this, [this](const UserRepRef& user) {
                              container->Get<DialogManager>()->CreateDialog<PlayWithFriendsDialog>()->SetOpponent(user,
                                                                                                                  true);
                          }});
        list->On("write", {this, [this](const UserRepRef& user) {
                               container->Get<DialogManager>()->CreateDialog<ChatDialog>()->StartConversation(user);
                           }});
        friendsManager->OnFriendsUpdated.Subscribe(this, &FriendListDialog::Fill);
        // A change to one friend replaces that entry alone; the rest of the list isn't rebuilt.
        friendsManager->OnFriendUpdated.Subscribe(this,
                                                  [this](const Shared<FriendRep>& one) { list->Change(Listed(one)); });
        // Shows what the store holds now, without waiting for the request below. The subscriptions
        // stand before that request, so an update it causes reaches Fill.
        Fill();
        friendsManager->ScheduleFriendListRequest();
    }

private:
    static ListedPlayer Listed(const Shared<FriendRep>& one) {
        ListedPlayer player;
        player.user = one->UserRep;
        player.isOnline = one->Online;
        return player;
    }

    void Fill() override {
        std::vector<ListedPlayer> players;
        for (const Shared<FriendRep>& one : friendsManager->GetAll())
            players.push_back(Listed(one));
        list->Fill(std::move(players));
    }

    void SendFriendRequest() {
        // An empty input sends nothing and leaves the button enabled.
        if (userIdInput->GetText().empty())
            return;
        // Only one request runs at a time. Both outcomes use allowAnother, as the button would
        // otherwise stay disabled after one of them.
        sendRequestButton->SetInteractable(false);
        const auto allowAnother = [this] { sendRequestButton->SetInteractable(true); };
        DataMainServer::Friends::SendFriendRequestReq request;
        request.TargetUserId = userIdInput->GetText();
        container->Get<MainServerConnection>()
            ->FriendsService->SendFriendRequest(request)
            .SetTarget(this)
            .OnComplete(allowAnother)
            .OnFailed(allowAnother);
    }

    Ref<InputField> myUserId, userIdInput;
    Ref<Button> sendRequestButton;
};
KIVO_COMPONENT(FriendListDialog)

class FriendRequestsListDialog : public PlayerListDialog {
public:
    void Start() override {
        // Has to be set before the OnRemoving calls, which copy the pointer into their handlers.
        requests = container->Get<FriendRequestsManager>();
        OnRemoving("accept", requests, &FriendRequestsManager::AcceptRequest);
        OnRemoving("reject", requests, &FriendRequestsManager::RejectRequest);
        OnRemoving("block", friendsManager, &FriendsManager::BlockUser);
        requests->OnFriendRequestsUpdated.Subscribe(this, &FriendRequestsListDialog::TakeFromStore);
        TakeFromStore();
    }

private:
    void TakeFromStore() {
        // Takes a fresh copy, so the store's order replaces any order that ComeBack has made.
        friendRequests = requests->GetAll();
        Fill();
    }
    void Fill() override { list->Fill(friendRequests); }
    void Leave(const UserRepRef& user) override {
        // Fill draws from friendRequests. If the user stayed in it, the row would reappear as soon
        // as another request failed and filled the list again.
        std::erase_if(friendRequests, [&](const UserRepRef& one) { return one->UserId == user->UserId; });
        PlayerListDialog::Leave(user);
    }
    void ComeBack(const UserRepRef& user) override { // behind those that wait longer
        // An update from the store may have brought the user back already, and adding them again
        // would give two rows. With A, B, C waiting, a failed reject of A ends as B, C, A.
        Leave(user);
        if (requests->IsFriendRequested(user->UserId)) // else it was withdrawn meanwhile
            friendRequests.push_back(user);
        Fill();
    }

    FriendRequestsManager* requests = nullptr;
    std::vector<UserRepRef> friendRequests;
};
KIVO_COMPONENT(FriendRequestsListDialog)

class FriendsSentRequestsDialog : public PlayerListDialog {
public:
    void Start() override {
        requests = container->Get<FriendSentRequestsManager>();
        OnRemoving("cancel", requests, &FriendSentRequestsManager::CancelFriendRequest);
        requests->OnFriendRequestsUpdated.Subscribe(this, &FriendsSentRequestsDialog::Fill);
        Fill();
    }

private:
    // Reads the store each time, so a failed cancel shows the request again if the store still has
    // it.
    void Fill() override { list->Fill(requests->GetAll()); }

    FriendSentRequestsManager* requests = nullptr;
};
KIVO_COMPONENT(FriendsSentRequestsDialog)

class BlockedUsersListDialog : public PlayerListDialog {
public:
    void Start() override {
        OnRemoving("unblock", friendsManager, &FriendsManager::UnblockUser);
        // The user leaves blockedUsers only on this event, not on the press. Until then the copy
        // still holds them, and a failed unblock can be undone by Fill.
        friendsManager->OnUserUnblocked.Subscribe(this, [this](const std::string& userId) {
            std::erase_if(blockedUsers, [&](const UserRepRef& user) { return user->UserId == userId; });
            Fill();
        });
        container->Get<MainServerConnection>()
            ->FriendsService->GetBlockedUsers(DataMainServer::Friends::GetBlockedUsersReq())
            .SetTarget(this)
            .OnComplete([this](const DataMainServer::Friends::GetBlockedUsersRes& answer) {
                blockedUsers = answer.BlockedUsers;
                Fill();
            });
    }

private:
    void Fill() override { list->Fill(blockedUsers); }

    std::vector<UserRepRef> blockedUsers;
};
KIVO_COMPONENT(BlockedUsersListDialog)

}
