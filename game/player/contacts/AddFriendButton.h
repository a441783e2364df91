/*
 * A seat's player comes in through SetSeat or AssignPlayer, and Refresh derives from it what the
 * button shows. Ask and Befriend are the two steps after a click.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/ui/effects/Highlighters.h"

namespace kivo {

class DialogManager;
class UserRepStorage;

// Beside a seat: asks whoever sits there to be friends, or accepts their request. Template "UI/Chat/AddFriendButton".
class AddFriendButton : public KivoBehaviour, public ISeatFollower {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void AssignPlayer(const Shared<UserRep>& user);
    void SetSeat(const Shared<UserRep>& user) override { AssignPlayer(user); }
    bool OnlyInNetworkGames() const override { return true; }

private:
    void Refresh();
    void Ask();
    void Befriend();

    Ref<Button> addFriendButton;
    Ref<Text> buttonText;
    Ref<Image> buttonImage;
    Ref<UIImageHighlighter> imageHighlighter;
    std::shared_ptr<Sprite> addFriendButtonSprite, acceptFriendButtonSprite;

    // Null while nobody is assigned; the button is hidden then.
    Shared<UserRep> userRep;
    // The first is worked out by each Refresh and read by Ask and Befriend; the second is set in
    // place of sending a request.
    bool hasRequestFromUser = false, _fakeFriendRequestSent = false;

    // Not owned. Inject has to fill these before Start or AssignPlayer runs, as both reach
    // Refresh, which uses them unchecked.
    DialogManager* dialogManager = nullptr;
    FriendsManager* friendsManager = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    FriendRequestsManager* receivedRequests = nullptr;
    FriendSentRequestsManager* sentRequests = nullptr;
    FriendSentRequestsTracker* sentTracker = nullptr;
};

}
