#include "game/features/login/email/EmailDialogs.h"
#include "engine/ui/Text.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"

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
    f("oldUserView", _oldUserView).Required()("newUserView", _newUserView).Required();
}

void EmailLoginSwitchConfirmDialog::Inject(Container& c) {
    c(_userRepStorage);
}

void EmailLoginSwitchConfirmDialog::Set(const UserRepRef& userRepThatPlayerWouldSwitchTo, bool swapAvatars) {
    (swapAvatars ? _newUserView : _oldUserView)->Set(_userRepStorage->UserRepData());
    (swapAvatars ? _oldUserView : _newUserView)->Set(userRepThatPlayerWouldSwitchTo);
}

}
