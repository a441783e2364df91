#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/localization/LocText.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// On a button that is for players without an address. Links are followed in the menu only, so elsewhere it hides.
class EmailOfferButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("disableObjectAfterLoggedInWithEmail", _disableObjectAfterLoggedInWithEmail);
    }
    void Inject(Container& c) override { c(_dialogManager, emailInfo); }
    void Start() override {
        if (Scenes::ActiveName() != "MainMenu")
            return SetActive(false);
        GetComponent<Button>()->OnClick(this, [this] { Open(); });
        emailInfo->OnUpdate.Subscribe(this, &EmailOfferButton::Refresh);
        Refresh();
    }

protected:
    virtual void Open() = 0;
    virtual void ShowWhetherNeeded() {
        if (emailInfo->IsLinked())
            SetActive(false);
    }

    Ref<DialogManager> _dialogManager;
    EmailLoginInfoForAuthRepStorage* emailInfo = nullptr;

private:
    void Refresh() {
        if (_disableObjectAfterLoggedInWithEmail)
            ShowWhetherNeeded();
    }

    bool _disableObjectAfterLoggedInWithEmail = true;
};

class OpenEmailSignInDialog : public EmailOfferButton {
    // Somebody else who plays on this device has an account as well, and needs a way back to it.
    void Open() override {
        if (emailInfo->IsLinked())
            Banners::DisplayNotification(Translator::T("YOU_RE_ALREADY_LOGGEDIN_WITH_X_NOTIFICATION",
                                                       std::string(emailInfo->Info()->LinkedEmail)));
        _dialogManager->CreateDialog("UI/EmailSignInDialog");
    }
};
KIVO_COMPONENT(OpenEmailSignInDialog)

class OpenSaveYourProgressDialog : public EmailOfferButton {
    void Open() override { _dialogManager->CreateDialog(SaveYourProgressPromoDialog::resource); }
    void ShowWhetherNeeded() override { SetActive(!emailInfo->IsLinked()); }
};
KIVO_COMPONENT(OpenSaveYourProgressDialog)

// On a text: what the first linking earns.
class EmailLinkingCoinsText : public Component {
public:
    void Start() override { GetComponent<Text>()->SetText(Format("+{0}", 500)); }
};
KIVO_COMPONENT(EmailLinkingCoinsText)

}
