/*
 * Shows one waiting friend request at a time and hands the player's answer to the manager in
 * charge. The store's list is copied into friendRequests, whose front is the one on screen, and
 * the object switches itself off when the copy is empty. Accept, Reject and Block go through
 * Answer, which moves the request from the copy to beingAnswered until the call reports back.
 */
#include "game/player/contacts/FriendRequests.h"
#include "game/player/portraits/views/UserView.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// Above the friends: the first request that waits. An answer makes way for the next one at once; if it doesn't reach
// the server, that request comes back at the end.
class ConversationListFriendRequests : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        using Self = ConversationListFriendRequests;
        f("userView", userView).Required()("blockButton", blockButton).Required();
        f("Accept", &Self::Accept)("Reject", &Self::Reject)("Block", &Self::Block)("ShowAll", &Self::ShowAll);
    }
    void Inject(Container& c) override { c(dialogManager, requests, friendsManager, rejections); }
    void Start() override {
        requests->OnFriendRequestsUpdated.Subscribe(this, &ConversationListFriendRequests::TakeFromStore);
        TakeFromStore();
    }

private:
    void TakeFromStore() {
        friendRequests = requests->GetAll();
        // The store may still list a request whose answer is under way; without this filter an
        // update would bring it back on screen.
        std::erase_if(friendRequests, [this](const auto& user) { return beingAnswered.contains(user->UserId); });
        RefreshList();
    }

    void RefreshList() {
        SetActive(!friendRequests.empty());
        if (friendRequests.empty())
            return;
        userView->Set(friendRequests.front(), true, false);
        blockButton->SetActive(rejections->GetRejectCount(friendRequests.front()->UserId) > 0);
    }

    template <class Store, class Call> void Answer(Store* store, Call call) {
        constexpr double pressUnderWay = 0.5; // the second half of a double click isn't meant for the next one
        // A press at 10.0 blocks all three answers until 10.5. The first press passes even at time
        // 0, as answeredAt starts at -1 and 0 isn't below -0.5.
        if (Time::UnscaledNow() < answeredAt + pressUnderWay)
            return;
        answeredAt = Time::UnscaledNow();
        const Shared<UserRep> user = friendRequests.at(0);
        friendRequests.erase(friendRequests.begin());
        // Noted before the call goes out, so that an update raised during it already leaves this
        // user out.
        beingAnswered.insert(user->UserId);
        RefreshList();
        const Callback<> done(this, [this, user] { beingAnswered.erase(user->UserId); });
        const Callback<> failed(this, [this, user, done] {
            done();
            // The user was in beingAnswered until done() ran, so TakeFromStore can't have listed
            // them meanwhile and push_back makes no double. A request that is no longer in the
            // store stays away.
            if (requests->IsFriendRequested(user->UserId))
                friendRequests.push_back(user);
            RefreshList();
        });
        std::invoke(call, store, user->UserId, done, failed);
    }
    void Accept() { Answer(requests, &FriendRequestsManager::AcceptRequest); }
    void Reject() { Answer(requests, &FriendRequestsManager::RejectRequest); }
    void Block() { Answer(friendsManager, &FriendsManager::BlockUser); }
    void ShowAll() { dialogManager->CreateDialog("UI/FriendRequestListDialog"); }

    Ref<UserView> userView;
    Ref<SceneObject> blockButton;
    std::vector<Shared<UserRep>> friendRequests;
    std::set<std::string> beingAnswered;
    double answeredAt = -1;

    DialogManager* dialogManager = nullptr;
    FriendRequestsManager* requests = nullptr;
    FriendsManager* friendsManager = nullptr;
    FriendRequestsRejectTracker* rejections = nullptr;
};

KIVO_COMPONENT(ConversationListFriendRequests)

}
