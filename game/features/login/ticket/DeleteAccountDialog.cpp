/*
 * Guards the deletion of an account with a typed code and a second dialog, then asks the server
 * for it. Awake makes the code and keeps the button locked until the input matches; the button
 * leads to AskOnceMore, and only its confirmation reaches Delete. The local data is reset in the
 * success handler, so a failed request leaves the device as it was.
 */
#include "engine/core/Random.h"
#include "engine/ui/InputField.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalDataResetter.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/UserService.h"

namespace kivo {

// The player copies a number and says yes twice. Only when the server has deleted the account is the device wiped.
class DeleteAccountDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("deleteButton", _deleteButton)("randomNumText", _randomNumText);
        f("validationInput", _validationInput)("userIdText", _userIdText);
    }
    void Inject(Container& c) override { c(mainServer, userRepStorage, dialog, dialogManager, resetter); }
    void Awake() override;

private:
    void AskOnceMore();
    void Delete();

    MainServerConnection* mainServer = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    LocalDataResetter* resetter = nullptr;
    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    Ref<Button> _deleteButton;
    Ref<Text> _randomNumText, _userIdText;
    Ref<InputField> _validationInput;
};
KIVO_COMPONENT(DeleteAccountDialog)

void DeleteAccountDialog::Awake() {
    Analytics::Event("DeleteAccountDialogShown");
    std::string code(8, ' ');
    // Eight digits from 1 to 9: an offset of 0 gives '1', an offset of 8 gives '9'. Without zeros,
    // none can be mistaken for the letter O.
    for (char& digit : code)
        digit = static_cast<char>('1' + Random::Shared().Below(9));
    _userIdText->SetText(Translator::T("SETTINGS_USER_ID", userRepStorage->UserId()));
    _randomNumText->SetText(code);
    // OnChanged speaks up only after typing, so the button has to start locked.
    _deleteButton->SetInteractable(false);
    _deleteButton->OnClick(this, &DeleteAccountDialog::AskOnceMore);
    // The code is captured by value because the local string is gone when the player types. The
    // match is exact: one more character locks the button again.
    _validationInput->OnChanged(
        this, [this, code](const std::string& typed) { _deleteButton->SetInteractable(typed == code); });
}

void DeleteAccountDialog::AskOnceMore() {
    using ButtonColor = ConfirmationDialog::ButtonColor;
    Analytics::Event("DeleteAccount_1stButtonClick");
    // Nothing has been sent yet. Cancelling here closes this dialog too, not just the
    // confirmation.
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_QUIT_TEXT(), LocText::THERE_WILL_BE_NO_MORE_WARNINGS(), {this, &DeleteAccountDialog::Delete},
        LocText::DELETE_ACCOUNT_FOREVER(), {this, [this] { dialog->CloseDialog(); }}, LocText::CANCEL_BUTTON(), true,
        {}, ButtonColor::RED, ButtonColor::GREEN);
}

void DeleteAccountDialog::Delete() {
    Analytics::Event("DeleteAccount_2ndButtonClick");
    // The answer must be handled even if this dialog has been closed meanwhile. That is why the
    // success handler captures the resetter itself and not this; using a member there would tie it
    // to the dialog's life.
    mainServer->UserService->GDPRDeleteAccount(DataMainServer::User::GDPRDeleteAccountReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([resetter = resetter] {
            Analytics::Event("DeleteAccount_Success");
            resetter->WARNING_ResetAndQuit();
        })
        .OnFailed([] {
            LogUtil::LogError("DeleteAccount failed.");
            Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
        });
}

}
