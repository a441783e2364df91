/*
 * Fills the e-mail log-in dialogs with what they show: an address for three of them, and two
 * players side by side for the account switch. Whoever opens a dialog calls Set on it afterwards.
 */
#include "game/features/login/email/EmailDialogs.h"
#include "engine/ui/Text.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/social/FacebookManager.h"

namespace kivo {

KIVO_COMPONENT(EmailConfirmDialog)
KIVO_COMPONENT(EmailLoginWarningDialog)
KIVO_COMPONENT(AccountIsLinkedWithEmailDialog)
KIVO_COMPONENT(EmailLoginSwitchConfirmDialog)

void EmailAddressLine::Describe(Fields& f) {
    f("emailText", _emailText).Required();
}

void EmailAddressLine::Set(const std::string& email) {
    _emailText->SetText(email);
}

void EmailLoginSwitchConfirmDialog::Describe(Fields& f) {
    f("oldUserView", _oldUserView).Required()("newUserView", _newUserView).Required()("warning", warning).Required();
}

void EmailLoginSwitchConfirmDialog::Inject(Container& c) {
    c(_userRepStorage, emailInfo, facebookManager);
}

// With swapAvatars the current player goes into the new view and the found one into the old view;
// only the places change.
void EmailLoginSwitchConfirmDialog::Set(const UserRepRef& userRepThatPlayerWouldSwitchTo, bool swapAvatars) {
    (swapAvatars ? _newUserView : _oldUserView)->Set(_userRepStorage->UserRepData());
    (swapAvatars ? _oldUserView : _newUserView)->Set(userRepThatPlayerWouldSwitchTo);
    // Either an e-mail or a Facebook log-in is enough to hide the warning.
    warning->SetActive(!emailInfo->IsLinked() && !facebookManager->IsLoggedIn());
}

}
