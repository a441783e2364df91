/*
 * Fills a dialog with up to three steps against another player, each behind a confirmation. Set
 * decides which buttons can be pressed and gives each its step; Offer wires a button to a
 * question, and a yes leads to Take, which runs the step. A step reports through one of two
 * callbacks, and both close the dialog.
 */
#include "game/features/chat/private/ConversationOptionsDialog.h"

#include "game/localization/LocText.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(ConversationOptionsDialog)

void ConversationOptionsDialog::Describe(Fields& f) {
    f("userView", userView).Required()("canvasGroup", canvasGroup).Required();
    f("removeFriendButton", removeFriendButton).Required()("blockUserButton", blockUserButton).Required();
    f("deleteConversationButton", deleteConversationButton).Required();
}

void ConversationOptionsDialog::Inject(Container& c) {
    c(dialog, dialogManager, friendsManager, conversationsManager);
}

void ConversationOptionsDialog::Set(const Shared<Conversation>& conversation, const Shared<UserRep>& user) {
    const std::string userId = user->UserId;
    userView->Set(user);
    // Without a conversation the button cannot be pressed, which keeps the step from dereferencing
    // an empty pointer.
    Offer(deleteConversationButton, bool(conversation), LocKey::DELETE_CONVERSATION_BUTTON,
          [this, conversation](Callback<> onDone, Callback<> onFail) {
              conversationsManager->RemoveConversation(conversation->ConversationId, onDone, onFail);
          });
    // Blocking is open against anyone, but a friend brings an extra warning. The friendship is
    // read here once, so a later change does not alter the buttons of an open dialog.
    Offer(
        blockUserButton, true, LocKey::BLOCK_USER_DIALOG_TITLE,
        [this, userId](Callback<> onDone, Callback<> onFail) { friendsManager->BlockUser(userId, onDone, onFail); },
        friendsManager->IsYourFriend(userId) ? "BLOCK_FRIEND_WARNING" : "");
    Offer(
        removeFriendButton, friendsManager->IsYourFriend(userId), LocKey::REMOVE_FRIEND_BUTTON,
        [this, userId](Callback<> onDone, Callback<> onFail) { friendsManager->RemoveFriend(userId, onDone, onFail); });
}

void ConversationOptionsDialog::Offer(const Ref<Button>& button, bool possible, std::string_view titleKey, Step step,
                                      std::string_view warningKey) {
    button->SetInteractable(possible);
    // The keys are captured as views, not copies, so whatever is passed to Offer must outlive the
    // button, as string literals do.
    button->OnClick(this, [this, titleKey, step, warningKey] {
        // The warning is put on a line of its own above the question; with an empty key the
        // question stands alone.
        const std::string warning = warningKey.empty() ? "" : Translator::T(warningKey) + "\n";
        dialogManager->CreateDialog<ConfirmationDialog>()->Set(
            Translator::T(titleKey), warning + LocText::CONFIRM_AREYOUSURE(), {}, LocText::NO_BUTTON(),
            Callback<>(this, [this, step] { Take(step); }), LocText::YES_BUTTON());
    });
}

// Input is locked before the step starts, so no second step can begin while the first awaits its
// answer. It is not unlocked again, because success and failure both end in closing.
void ConversationOptionsDialog::Take(const Step& step) {
    canvasGroup->SetInteractable(false);
    const Callback<> close(this, [this] { dialog->CloseDialog(); });
    step(close, [close] {
        close();
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON(), InGameNotificationType::NEGATIVE);
    });
}

}
