/*
 * Shows a form for an e-mail address and asks the server to mail a log-in link there. Each change
 * of the text is checked to switch the send button, and a press leads through TrySend, with a
 * question if the address looks mistyped, to Send. The answer either ends in HandleSent, which
 * swaps the form for one of two "check your mail" states, or in a banner and another try. The
 * request may outlive the dialog, so its callbacks hold a Ref and test it before touching any
 * member.
 */
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/features/login/email/EmailAddress.h"
#include "game/features/login/email/EmailDialogs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/ShowInGameNotificIfAppNotUnfocused.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/AuthEmailService.h"

namespace kivo {

// Takes an address and has the server mail a link to it. Opening that link closes the dialog.
class EmailSignInDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override { _tutorialHand->Stop(); } // a hint of the menu would point into the form

private:
    using Answer = DataMainServer::AuthEmail::SendEmailLoginLinkRes;
    static constexpr float fadeTime = 0.25f;

    // Runs on each change of the input and decides whether the send button can be used.
    void CheckAddress();
    // Writes the tidied address back into the input and returns it, so what is shown and what is
    // sent agree.
    std::string CleanUpAddress();
    void TrySend();
    void Send();
    // belongsToAccount picks the text: a mail to log in with, or one to register with.
    void HandleSent(const std::string& address, bool belongsToAccount);
    void AllowAnotherTry();
    void OpenGmailApp();

    Container* container = nullptr;
    Ref<DialogSimple> _dialog;
    Ref<TutorialHandController> _tutorialHand;

    Ref<InputField> _input;
    Ref<Button> _send;
    Ref<FadeInOut> _preSendState, _postSendState_CheckEmailToRegister, _postSendState_CheckEmailToLogin, _loading,
        _gmailOpenButtonFade, _closeButtonFade;
    Ref<SceneObject> _invalidEmailIndicator, _sendPrompt;
    // isSending is set by Send and cleared by AllowAnotherTry. After a success it stays set, so
    // this dialog sends no second mail.
    bool _emailTypedInAnalyticSent = false, isSending = false;
};
KIVO_COMPONENT(EmailSignInDialog)

void EmailSignInDialog::Describe(Fields& f) {
    f("input", _input)("send", _send)("sendPrompt", _sendPrompt)("invalidEmailIndicator", _invalidEmailIndicator);
    f("preSendState", _preSendState)("loading", _loading)("checkEmailToRegister", _postSendState_CheckEmailToRegister);
    f("checkEmailToLogin", _postSendState_CheckEmailToLogin)("gmailOpenButtonFade", _gmailOpenButtonFade);
    // OpenGmailApp is registered by name along with the fields, as nothing in this class calls it.
    // Renaming it means changing the string's users too.
    f("closeButtonFade", _closeButtonFade)("OpenGmailApp", &EmailSignInDialog::OpenGmailApp);
}

void EmailSignInDialog::Inject(Container& c) {
    container = &c;
    c(_dialog, _tutorialHand);
}

void EmailSignInDialog::Start() {
    Analytics::Event("EmailSignInDialogShown");
    _send->OnClick(this, &EmailSignInDialog::TrySend);
    // The input has not reported a change yet, so the button stays off until CheckAddress has seen
    // a valid address.
    _send->SetInteractable(false);
    _input->OnChanged(this, &EmailSignInDialog::CheckAddress);
    _input->OnEndEdit(this, [this] { CleanUpAddress(); });
    // Submitting from the input presses the button instead of calling TrySend, so both ways share
    // one path.
    _input->submitted.Subscribe(this, [this] { _send->Press(); });
    // The button may be missing or hidden in the scene where the dialog opens; then the fade-out
    // keeps its default.
    auto* menuButton = container->TryGet<RectTransform>("MenuEmailSignInBtn");
    if (menuButton && menuButton->Owner().IsActive())
        GetComponent<DialogFadeTo>()->SetFadeOutTransform(menuButton);
    // Only asks whether the link is of the log-in kind and closes. Following the link is left to
    // others, so the code in it is not used here.
    container->Get<DeepLinkManager>()->OnHandleLink.Subscribe(this, [this](const DeepLinkManager::Link& link) {
        if (DeepLinkParsers::EmailLoginCode.CanParse(*link))
            _dialog->CloseDialog();
    });
}

void EmailSignInDialog::CheckAddress() {
    // Checks the tidied text but leaves the input as typed, since rewriting it at every key would
    // disturb the typing. The rewrite waits for the end of the edit or for the sending.
    const bool isValid = EmailAddress::IsValid(EmailAddress::CleanUp(_input->GetText()));
    if (!isValid && !std::exchange(_emailTypedInAnalyticSent, true))
        Analytics::Event("EmailSignInDialog_ValidEmailTypedIn");
    _invalidEmailIndicator->SetActive(!isValid);
    _sendPrompt->SetActive(isValid);
    _send->SetInteractable(isValid);
}

std::string EmailSignInDialog::CleanUpAddress() {
    const std::string address = EmailAddress::CleanUp(_input->GetText());
    _input->SetText(address);
    return address;
}

void EmailSignInDialog::TrySend() {
    const std::string address = CleanUpAddress();
    if (!EmailAddress::LooksMistyped(address))
        return Send();
    constexpr auto blue = ConfirmationDialog::ButtonColor::BLUE;
    container->Get<DialogManager>()
        ->CreateDialog<ConfirmationDialog>("UI/ConfirmationEmailDialog")
        ->Set(LocText::CONFIRM_AREYOUSURE(), LocText::ARE_YOU_SURE_THIS_EMAIL_IS_CORRECT(), nullptr,
              LocText::NO_BUTTON(), {this, &EmailSignInDialog::Send}, LocText::YES_BUTTON(), true, {}, blue, blue)
        ->GetComponent<EmailConfirmDialog>()
        ->Set(Format("{0}@<b><color=red>{1}</color></b>", address.substr(0, address.find('@')),
                     EmailAddress::DomainOf(address)));
}

void EmailSignInDialog::Send() {
    using DataMainServer::AuthEmail::SendEmailLoginLinkStatus;
    // Sets the flag and reads its old value in one step: a second call while the first request is
    // under way finds true and leaves.
    if (std::exchange(isSending, true))
        return;
    DataMainServer::AuthEmail::SendEmailLoginLinkReq request;
    request.Email = CleanUpAddress();
    _loading->FadeIn(fadeTime);
    // Whoever closes the dialog before the answer hears all the same that no mail is coming.
    const Ref<EmailSignInDialog> self(this);
    // Captures self and not this, as it may run after the dialog has gone. The banner needs no
    // dialog; just the reset of the form does.
    const auto refuse = [self](const std::string& reason) {
        Banners::DisplayNotification(reason, InGameNotificationType::NEGATIVE);
        if (self)
            self->AllowAnotherTry();
    };
    // No target is set, so the end of the dialog does not cancel the callbacks. They must
    // therefore not use this or container directly. The address is copied into the lambda because
    // request ends with this method.
    container->Get<MainServerConnection>()
        ->AuthEmailService->SendEmailLoginLink(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([self, refuse, address = std::string(request.Email)](const Answer& answer) {
            // The rate limit has its own text, because waiting helps there. It must be tested
            // before the general check below, which would catch it too.
            if (answer.Status == SendEmailLoginLinkStatus::RATE_LIMITED)
                return refuse(LocText::TOO_MANY_EMAILS_SENT_NOTIFICAITION());
            if (answer.Status != SendEmailLoginLinkStatus::SUCCESS)
                return refuse(LocText::UNKNOWN_ERROR());
            Analytics::Event("EmailSendClick");
            if (self)
                self->HandleSent(address, answer.IsProvidedEmailAlreadyLinkedToGameAccount);
        })
        .OnFailed([refuse] { refuse(LocText::UNKNOWN_ERROR()); });
}

void EmailSignInDialog::HandleSent(const std::string& address, bool belongsToAccount) {
    _loading->FadeOut(fadeTime);
    _preSendState->FadeOut(fadeTime);
    // The app is asked about only if the domain is that of the web mail; for other addresses the
    // close button appears instead.
    const bool hasApp = EmailAddress::DomainOf(address) == EmailAddress::WebMailDomain &&
        container->Get<IEmailAppOpener>()->CanOpenGmail_CanFalsePositive_CantFalseNegative();
    // Waits until the form has faded out, so that the two states don't overlap: 0.25 seconds out,
    // then 0.25 seconds in. The two choices are copied, as the locals are gone by then.
    RunAfter(fadeTime, [=, this] {
        (hasApp ? _gmailOpenButtonFade : _closeButtonFade)->FadeIn(fadeTime);
        (belongsToAccount ? _postSendState_CheckEmailToLogin : _postSendState_CheckEmailToRegister)->FadeIn(fadeTime);
    });
}

void EmailSignInDialog::AllowAnotherTry() {
    // The form was never faded out on this path, so clearing the flag and hiding the loading sign
    // is enough to send again.
    isSending = false;
    _loading->FadeOut(fadeTime);
}

void EmailSignInDialog::OpenGmailApp() {
    constexpr float patience = 5; // seconds; a browser that isn't running yet needs them for its window
    container->Get<ShowInGameNotificIfAppNotUnfocused>()->TryShowAfter(
        patience, InGameNotificationType::NEGATIVE, LocText::EMAIL_OPEN_GMAIL_FAILED_NOTIFICATION(),
        {this, [this] { container->Get<IEmailAppOpener>()->OpenGmail(); }});
}

}
