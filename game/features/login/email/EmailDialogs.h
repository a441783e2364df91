#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/User.h"

// What the questions of the e-mail log-in show beside their text. Each stands on a ConfirmationDialog.

namespace kivo {

class EmailLoginInfoForAuthRepStorage;
class IFacebookManager;
class Text;
class UserRepStorage;
class UserView;

class EmailAddressLine : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Set(const std::string& email);

private:
    Ref<Text> _emailText;
};
class EmailConfirmDialog : public EmailAddressLine {};
class EmailLoginWarningDialog : public EmailAddressLine {};
class AccountIsLinkedWithEmailDialog : public EmailAddressLine {};

class EmailLoginSwitchConfirmDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const Shared<DataMainServer::UserRep>& userRepThatPlayerWouldSwitchTo, bool swapAvatars = false);

private:
    UserRepStorage* _userRepStorage = nullptr;
    EmailLoginInfoForAuthRepStorage* emailInfo = nullptr;
    IFacebookManager* facebookManager = nullptr;
    Ref<UserView> _oldUserView, _newUserView;
    Ref<SceneObject> warning; // there is no way back to the old account
};

}
