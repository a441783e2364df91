/*
 * Carries out the dialogs that ask one question about one player. OnePlayerDialog stores the
 * player and draws it, and the derived dialogs act on that stored user when a button is pressed.
 * BlockUserDialog stays open until the server has agreed, whereas FriendRequestAcceptDialog closes
 * first and reports a failure by a banner.
 */
#include "game/features/friends/FriendQuestions.h"
#include "engine/ui/Button.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

KIVO_COMPONENT(BlockUserDialog)
KIVO_COMPONENT(FriendRequestAcceptDialog)

// The dialog has closed as after a success.
static void TellFriendFailure() {
    Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON(), InGameNotificationType::NEGATIVE);
}

void OnePlayerDialog::Describe(Fields& f) {
    f("userView", userView).Required();
}

void OnePlayerDialog::Inject(Container& c) {
    container = &c;
    c(dialog);
}

void OnePlayerDialog::Show(const User& shown) {
    user = shown;
    userView->Set(user);
}

bool OnePlayerDialog::CloseOnce() {
    // While the dialog fades out its buttons may still be pressed. Accept and Reject share this
    // test, so accepting and then quickly rejecting sends only the first answer.
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return false;
    dialog->CloseDialog();
    return true;
}

void BlockUserDialog::Describe(Fields& f) {
    OnePlayerDialog::Describe(f);
    f("blockButton", blockButton)("friendWarning", friendWarning).Required()("Block", &BlockUserDialog::Block);
}

void BlockUserDialog::SetDialog(const User& toBlock) {
    Show(toBlock);
    // Show has to run before this line, which reads the stored user.
    friendWarning->SetActive(container->Get<FriendsManager>()->IsYourFriend(user->UserId));
}

void BlockUserDialog::Block() {
    // For a fake profile the dialog just closes, and no block request is sent.
    if (UserRepExtensions::IsFakeProfile(user))
        return dialog->CloseDialog();
    blockButton->SetInteractable(false);
    // Success closes the dialog. A failure keeps it open and enables the button, so the player can
    // try again.
    container->Get<FriendsManager>()->BlockUser(user->UserId, {dialog.Get(), &IDialog::CloseDialog},
                                                {this, [this] {
                                                     blockButton->SetInteractable(true);
                                                     LogUtil::LogError("Failed to block user.");
                                                 }});
}

void FriendRequestAcceptDialog::Describe(Fields& f) {
    OnePlayerDialog::Describe(f);
    f("Accept", &FriendRequestAcceptDialog::Accept)("Reject", &FriendRequestAcceptDialog::Reject);
}

void FriendRequestAcceptDialog::Accept() {
    // The failure handler is a free function that uses nothing of the dialog, so it can still run
    // when the dialog is gone.
    if (CloseOnce())
        container->Get<FriendRequestsManager>()->AcceptRequest(user->UserId, {}, TellFriendFailure);
}

void FriendRequestAcceptDialog::Reject() {
    if (CloseOnce())
        container->Get<FriendRequestsManager>()->RejectRequest(user->UserId, {}, TellFriendFailure);
}

}
