/*
 * Takes log-in codes from deep links, has the main server judge them and leads the player through
 * the outcome. TryLink consumes the link and sends the code; the answer then waits at the front of
 * the StartSequence, and Decide runs when its turn comes. Decide opens a dialog, switches the
 * account at once or does nothing. The set of codes underway keeps a code from being sent again
 * while its request or dialog is still open.
 */
#include "game/features/login/email/EmailLoginCodeMainMenuHandler.h"
#include "game/features/login/email/EmailDialogs.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/AuthEmailService.h"

namespace kivo {

namespace {

constexpr int firstLevelWorthAQuestion = 3;
constexpr auto noColor = ConfirmationDialog::ButtonColor::RED, yesColor = ConfirmationDialog::ButtonColor::GREEN;

void TellEmailFailure() {
    Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
}

}

void EmailLoginCodeMainMenuHandler::Inject(Container& c) {
    scene = &c;
    c(mainServer);
}

void EmailLoginCodeMainMenuHandler::Initialize() {
    // Links that came in before this object existed are still unconsumed and raise no new event,
    // so they are fetched here first.
    auto* links = scene->Get<DeepLinkManager>();
    for (const DeepLinkManager::Link& link : links->UnconsumedLinks())
        TryLink(link);
    links->OnHandleLink.Subscribe(this, &EmailLoginCodeMainMenuHandler::TryLink);
}

void EmailLoginCodeMainMenuHandler::TryLink(const std::shared_ptr<DeepLink>& link) {
    // A link with no code, or a blank one, is left unconsumed, as it may be meant for another
    // listener.
    const std::string code = DeepLinkParsers::EmailLoginCode.TryParseValue(*link).value_or("");
    if (link->Consumed || IsBlank(code))
        return;
    // Consumed before the answer is known, so that the handler of a later menu doesn't take it up
    // again. It also comes before the check for duplicates, so a second link with the same code is
    // used up too.
    scene->Get<DeepLinkManager>()->ConsumeLink(link);
    if (!underway.insert(code).second) // opened twice
        return;
    LogUtil::Log("Processing an e-mail log-in code.");
    DataMainServer::AuthEmail::ProcessLoginLinkCodeReq request;
    request.LoginCode = code;
    mainServer->AuthEmailService->ProcessLoginLinkCode(request)
        .DelayUntilAuthenticated()
        .SetTarget(this)
        .OnComplete([this, code](const Answer& answer) {
            LogUtil::Log("The e-mail log-in code was answered with {0}",
                         DataMainServer::AuthEmail::ProcessLoginLinkCodeStatus(answer.Status));
            // The decision is put off until the sequence opens this entry, so it goes by the
            // level, the e-mail and the account of that moment. The answer is copied into the
            // lambda to last that long.
            ShowNext([this, answer, code] {
                const Ref<ConfirmationDialog> question = Decide(answer);
                // Decide may return no dialog, so there may be nothing to subscribe to. With a
                // dialog, the code is free again once that fades out.
                if (question)
                    question->GetComponent<IDialog>()->OnFadingOut.Subscribe(this,
                                                                             [this, code] { underway.erase(code); });
                return question;
            });
        })
        .OnFailed([this, code] {
            // Frees the code, so that another link with it can be tried after a failure.
            underway.erase(code);
            TellEmailFailure();
        });
}

void EmailLoginCodeMainMenuHandler::ShowNext(std::function<Ref<ConfirmationDialog>()> open) {
    // Position 0 puts the entry ahead of those already waiting. The question may be empty, and
    // GetComponent needs an object, so an empty dialog is passed on instead.
    scene->Get<StartSequence>()->InsertDialog(0, [open = std::move(open)] {
        const Ref<ConfirmationDialog> question = open();
        return question ? question->GetComponent<IDialog>() : Ref<IDialog>();
    });
}

Ref<ConfirmationDialog> EmailLoginCodeMainMenuHandler::Open(std::string_view resource) {
    return scene->Get<DialogManager>()->CreateDialog<ConfirmationDialog>(resource);
}

Ref<ConfirmationDialog> EmailLoginCodeMainMenuHandler::Decide(const Answer& answer) {
    using Status = DataMainServer::AuthEmail::ProcessLoginLinkCodeStatus;
    if (answer.Status == Status::CODE_NOT_FOUND)
        return Open(ConfirmationDialog::resource)
            ->Set(LocText::EMAIL_LOGIN_TITLE(), LocText::EMAIL_LOGIN_TEXT_EXPIRED(), nullptr, LocText::OK_BUTTON());
    if (answer.Status == Status::REQUIRES_ACCOUNT_LINKING)
        return AskToLink(answer.Email);
    // Below this point there is an account to compare with: any other status, or a found account
    // without its data, ends without a dialog.
    if (answer.Status != Status::FOUND_EXISTING_ACCOUNT || !answer.FoundUserRep)
        return {};
    auto* authentication = scene->Get<AuthenticationManager>();
    // The code leads to the account that is already in use, so a notice is enough and nothing is
    // switched.
    if (answer.FoundUserRep->UserId == authentication->AuthenticatedUserId())
        return TellIsLinked(answer.Email);
    if (IsWorthAQuestion())
        return AskToSwitch(answer);
    // The current account passed none of the tests for a question, so the switch starts without
    // one and no dialog is returned.
    authentication->AuthenticateUserAndAddAsPrimaryTokenUponSuccess(answer.AuthToken);
    return {};
}

bool EmailLoginCodeMainMenuHandler::IsWorthAQuestion() const {
    // One reason is enough. An account at level 2 with no e-mail and no purchase is left without
    // asking; at level 3 the player is asked.
    return scene->Get<UserRepStorage>()->UserRepData()->Level >= firstLevelWorthAQuestion ||
        scene->Get<EmailLoginInfoForAuthRepStorage>()->IsLinked() || scene->Get<IAPStore>()->TotalIAPCount() > 0;
}

// Only one address leads to an account: whoever had the other one must not lose it unasked.
Ref<ConfirmationDialog> EmailLoginCodeMainMenuHandler::AskToLink(const std::string& email) {
    const auto& own = *scene->Get<EmailLoginInfoForAuthRepStorage>();
    const std::string text = own.IsLinked()
        ? Translator::T("EMAIL_LOGIN_TEXT_REPLACE", std::string(own.Info()->LinkedEmail))
        : LocText::DO_YOU_WANT_LOGIN_EMAIL();
    const Ref<ConfirmationDialog> question = Open("UI/EmailLoginWarningDialog");
    question->GetComponent<EmailLoginWarningDialog>()->Set(email);
    // The address is copied into the callback, because the player may answer long after the
    // server's reply is gone.
    return question->Set(LocText::EMAIL_LOGIN_TITLE(), text, nullptr, LocText::NO_BUTTON(),
                         {this, [this, email] { LinkAccount(email); }}, LocText::YES_BUTTON(), true, {}, noColor,
                         yesColor);
}

Ref<ConfirmationDialog> EmailLoginCodeMainMenuHandler::AskToSwitch(const Answer& answer) {
    const UserRepRef& found = answer.FoundUserRep;
    // Holds its own copy of the token, since the switch waits for the player's consent and the
    // answer may not live that long.
    const Callback<> change(this, [this, token = std::string(answer.AuthToken)] {
        scene->Get<AuthenticationManager>()->AuthenticateUserAndAddAsPrimaryTokenUponSuccess(token);
    });
    const Ref<ConfirmationDialog> question = Open("UI/EmailLoginSwitchConfirmDialog");
    question->GetComponent<EmailLoginSwitchConfirmDialog>()->Set(found);
    const std::string text = Translator::T(
        "EMAIL_LOGIN_TEXT_CONFIRM", UserRepExtensions::GetLocalizationFixedName(found), +found->Level, +found->Coins);
    return question->Set(LocText::EMAIL_LOGIN_TITLE(), text, nullptr, LocText::NO_BUTTON(), change,
                         LocText::YES_BUTTON(), false, {}, noColor, yesColor);
}

// Serves two paths: a code for the account in use, and a link that has just been made.
Ref<ConfirmationDialog> EmailLoginCodeMainMenuHandler::TellIsLinked(const std::string& email) {
    const Ref<ConfirmationDialog> notice = Open("UI/AccountIsLinkedWithEmailDialog");
    notice->GetComponent<AccountIsLinkedWithEmailDialog>()->Set(email);
    return notice->Set(LocText::EMAIL_LOGIN_TITLE(), Translator::T("EMAIL_LOGIN_TEXT_SECURED", ""), nullptr,
                       LocText::OK_BUTTON());
}

void EmailLoginCodeMainMenuHandler::LinkAccount(const std::string& email) {
    DataMainServer::AuthEmail::LinkAccountWithEmailReq request;
    request.Email = email;
    mainServer->AuthEmailService->LinkAccountWithEmail(request)
        .DelayUntilAuthenticated()
        .SetTarget(this)
        .OnComplete([this, email] {
            // Marked only after the server has agreed, so that a failed request doesn't make
            // IsLinked true. The notice goes through the sequence as the question did.
            scene->Get<EmailLoginInfoForAuthRepStorage>()->MarkAsUsing(email);
            ShowNext([this, email] { return TellIsLinked(email); });
        })
        .OnFailed([] { TellEmailFailure(); });
}

}
