#include "engine/ui/Button.h"
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/features/login/social/AppleLogin.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"

// Small things that any screen may carry: each shows itself only while it has something to offer.

namespace kivo {

static bool AreSocialElementsEnabled() {
    return FirebaseRemote::Bool("EnableFbElements", true);
}

// Is seen as long as the player could log in to the social network.
class SocialLoginOffer : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(_facebookManager); }
    void Start() override {
        _facebookManager->OnLoginStateChanged.Subscribe(this, &SocialLoginOffer::Refresh);
        Refresh();
    }

protected:
    IFacebookManager* _facebookManager = nullptr;

private:
    void Refresh() {
        SetActive(AreSocialElementsEnabled() && _facebookManager->IsSupported() && !_facebookManager->IsLoggedIn());
    }
};
KIVO_COMPONENT(SocialLoginOffer)

// On a button. It stays usable after a click: the network says nothing when the player cancels there.
class FacebookLoginButton : public SocialLoginOffer {
public:
    void Start() override {
        GetComponent<Button>()->OnClick(this, [this] { _facebookManager->LogIn(); });
        SocialLoginOffer::Start();
    }
};
KIVO_COMPONENT(FacebookLoginButton)

class AppleLoginButton : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(appleLoginManager); }
    void Awake() override {
        button = GetComponent<Button>();
        button->OnClick(this, [this] {
            button->SetInteractable(false);
            appleLoginManager->Login();
        });
        appleLoginManager->OnLoginStateChanged.Subscribe(this, &AppleLoginButton::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        button->SetInteractable(true);
        SetActive(appleLoginManager->Supported() && !appleLoginManager->LoggedIn());
    }

    IAppleLoginManager* appleLoginManager = nullptr;
    Ref<Button> button;
};
KIVO_COMPONENT(AppleLoginButton)

// An entry of the menu that leads to all ways of keeping the account.
class FacebookMenuLogin : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("loginButton", loginButton).Required(); }
    void Inject(Container& c) override { c(facebookManager, dialogManager); }
    void Awake() override {
        loginButton->OnClick(this, [this] {
            dialogManager->CreateDialog<DialogFadeTo>(SaveYourProgressPromoDialog::resource)
                ->SetFadeOutTransform(&GetRect());
        });
        facebookManager->OnLoginStateChanged.Subscribe(this, &FacebookMenuLogin::Refresh);
        Refresh();
    }

private:
    void Refresh() { SetActive(facebookManager->IsSupported() && !facebookManager->IsLoggedIn()); }

    IFacebookManager* facebookManager = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<Button> loginButton;
};
KIVO_COMPONENT(FacebookMenuLogin)

// Marks, for whoever writes a screen, what belongs to the social profile.
class UiFacebookProfile : public KivoBehaviour {};
KIVO_COMPONENT(UiFacebookProfile)

KIVO_ENUM(RemoteSwitchMoment, OnStart, OneFrameAfterStart)

class DisableFacebookElementIfFirebase : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("when", _when); }
    void Start() override {
        RunAfterFrames(_when == RemoteSwitchMoment::OnStart ? 0 : 1, [this] { SetActive(AreSocialElementsEnabled()); });
    }

private:
    RemoteSwitchMoment _when = RemoteSwitchMoment::OnStart;
};
KIVO_COMPONENT(DisableFacebookElementIfFirebase)

// Shows one of two variants, as the remote values say.
class EmailInsteadOFFacebookElement : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("when", _when)("facebookVariant", _facebookVariant).Required()("emailVariant", _emailVariant).Required();
    }
    void Start() override {
        RunAfterFrames(_when == RemoteSwitchMoment::OnStart ? 0 : 1, [this] {
            const bool useEmail = FirebaseRemote::Bool("UseEmailInsteadOfFacebook", true);
            _emailVariant->SetActive(useEmail);
            _facebookVariant->SetActive(!useEmail);
        });
    }

private:
    RemoteSwitchMoment _when = RemoteSwitchMoment::OnStart;
    Ref<SceneObject> _facebookVariant, _emailVariant;
};
KIVO_COMPONENT(EmailInsteadOFFacebookElement)

}
