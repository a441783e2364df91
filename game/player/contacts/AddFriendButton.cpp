/*
 * Offers friendship to the assigned player, or accepts the request that player has sent. Refresh
 * works out the whole look of the button anew whenever the player, the friends or either list of
 * requests changes. A click leads through Ask and its dialog to Befriend. The flag
 * hasRequestFromUser, set by Refresh, picks the look, the wording and the action alike.
 */
#include "game/player/contacts/AddFriendButton.h"

#include "engine/motion/Tween.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(AddFriendButton)

void AddFriendButton::Describe(Fields& f) {
    f("addFriendButton", addFriendButton).Required()("buttonText", buttonText).Required();
    f("buttonImage", buttonImage).Required()("imageHighlighter", imageHighlighter).Required();
    f("addFriendButtonSprite", addFriendButtonSprite)("acceptFriendButtonSprite", acceptFriendButtonSprite);
}

void AddFriendButton::Inject(Container& c) {
    c(dialogManager, friendsManager, userRepStorage, receivedRequests, sentRequests, sentTracker);
}

void AddFriendButton::Start() {
    addFriendButton->OnClick(this, &AddFriendButton::Ask);
    friendsManager->OnFriendsUpdated.Subscribe(this, &AddFriendButton::Refresh);
    receivedRequests->OnFriendRequestsUpdated.Subscribe(this, &AddFriendButton::Refresh);
    sentRequests->OnFriendRequestsUpdated.Subscribe(this, &AddFriendButton::Refresh);
    // The lists may have been filled before the subscriptions, so their present state is read
    // once.
    Refresh();
}

void AddFriendButton::AssignPlayer(const Shared<UserRep>& user) {
    userRep = user;
    Refresh();
}

void AddFriendButton::Refresh() {
    // Without a player the id is empty, which makes isStranger false and hides the button.
    const std::string userId = userRep ? std::string(userRep->UserId) : std::string();
    const Shared<UserRep> self = userRepStorage->UserRepData();
    hasRequestFromUser = receivedRequests->IsFriendRequested(userId);
    const bool isStranger =
        !userId.empty() && !(self && self->UserId == userId) && !friendsManager->IsYourFriend(userId);
    const bool wasAsked = sentRequests->IsFriendRequested(userId) || _fakeFriendRequestSent;
    // The spam check counts only for new requests: a stranger who has asked us can be accepted
    // even when the tracker reports spamming, but without a request from them the button is
    // hidden.
    const bool shown = isStranger && !wasAsked && (hasRequestFromUser || !sentTracker->IsConsideredAsSpamming(userId));
    addFriendButton->SetActive(shown);
    // Also lifts the lock that Befriend has set, since the button may now stand for another
    // player.
    addFriendButton->SetInteractable(true);
    if (!shown)
        return;

    imageHighlighter->SetEnabled(hasRequestFromUser);
    buttonImage->SetSprite(hasRequestFromUser ? acceptFriendButtonSprite : addFriendButtonSprite);
    buttonText->SetText(hasRequestFromUser ? LocText::ACCEPT_FRIEND_BUTTON() : LocText::ADD_FRIEND_BUTTON());
    if (hasRequestFromUser) {
        // Ends a punch that is still running, so that the new one doesn't start from a scale in
        // mid-swing.
        Tween::Complete(&buttonImage->GetTransform());
        Tween::PunchScale(buttonImage->GetTransform(), Vec3(0.4f), 0.2f);
    }
}

void AddFriendButton::Ask() {
    using Colour = ConfirmationDialog::ButtonColor;
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_ADD_FRIEND_TITLE(),
        hasRequestFromUser ? LocText::CONFIRM_ACCEPT_FRIEND_TEXT() : LocText::CONFIRM_ADD_FRIEND_TEXT(), {},
        LocText::NO_BUTTON(), Callback<>(this, &AddFriendButton::Befriend), LocText::YES_BUTTON(), true, {},
        Colour::RED, Colour::GREEN);
}

void AddFriendButton::Befriend() {
    // Locks the button against a second request until usableAgain or the next Refresh unlocks it.
    addFriendButton->SetInteractable(false);
    const Callback<> usableAgain(this, [this] { addFriendButton->SetInteractable(true); });
    if (hasRequestFromUser)
        receivedRequests->AcceptRequest(userRep->UserId, {}, usableAgain);
    else if (!UserRepExtensions::IsFakeProfile(userRep))
        sentRequests->SendFriendRequest(userRep, {}, usableAgain);
    else {
        // Nothing is sent to a fake profile. The flag alone makes Refresh count the player as
        // asked and hide the button.
        _fakeFriendRequestSent = true;
        Refresh();
    }
}

}
