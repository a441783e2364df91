/*
 * Leads from a typed code to a change of account in two steps. FindUser parses the code and asks
 * the server; HandleAnswer keeps the token it gets and swaps the input panel for the found user.
 * Accept then authenticates with that token, and the dialog closes when the main server reports
 * that very token as authenticated. Refusals end in Refuse, which makes the input ready for
 * another try.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/features/login/ticket/TicketCode.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/AuthGeneratedTicketService.h"

namespace kivo {

// Takes the code of another device, shows whose it is, and changes to that account.
class TicketAuthInputDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override {
        c(mainServer, authenticationManager, userRepStorage, facebookManager, dialog);
    }
    void Awake() override;

private:
    using Answer = DataMainServer::AuthGeneratedTicket::FindTicketRes;
    static constexpr float fadeTime = 0.3f;

    static void Show(const UserRepRef& user, UserView& view, Text& levelAndCoins);
    void FindUser();
    void HandleAnswer(const Answer& answer);
    void Refuse(const std::string& reason);
    void Refuse();
    void Accept();

    MainServerConnection* mainServer = nullptr;
    AuthenticationManager* authenticationManager = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    IFacebookManager* facebookManager = nullptr;
    Ref<IDialog> dialog;

    Ref<InputField> codeInput;
    Ref<SceneObject> warningText, userInfoPanel, ticketInputPanel;
    Ref<UserView> currentUser, foundUser;
    Ref<Text> currentAccountText, foundAccountText;
    Ref<Button> acceptButton;
    Ref<RectTransform> frame;
    Ref<FadeInOut> loadingPanel;

    std::string currentAuthToken; // of the account that was found
    // Set while a request runs, and cleared only by Refuse. After a user has been found it stays
    // set, so no later search can replace the token behind the account on display.
    bool isSearching = false;
};
KIVO_COMPONENT(TicketAuthInputDialog)

void TicketAuthInputDialog::Describe(Fields& f) {
    f("codeInput", codeInput)("warningText", warningText)("userInfoPanel", userInfoPanel);
    f("ticketInputPanel", ticketInputPanel)("currentUser", currentUser)("foundUser", foundUser);
    f("currentAccountText", currentAccountText)("foundAccountText", foundAccountText)("acceptButton", acceptButton);
    // FindUser is also registered by name, besides being bound to the input's submit event in
    // Awake.
    f("frame", frame)("loadingPanel", loadingPanel)("FindUser", &TicketAuthInputDialog::FindUser);
}

void TicketAuthInputDialog::Awake() {
    acceptButton->OnClick(this, &TicketAuthInputDialog::Accept);
    codeInput->submitted.Subscribe(this, &TicketAuthInputDialog::FindUser);
    // An authentication may also be for another token than the one accepted here. Then the dialog
    // stays, and the button that Accept locked can be used again.
    mainServer->OnAuthenticated.Subscribe(this, [this] {
        if (authenticationManager->AuthenticatedToken() == currentAuthToken)
            dialog->CloseDialog();
        else
            acceptButton->SetInteractable(true);
    });
    Show(userRepStorage->UserRepData(), *currentUser, *currentAccountText);
}

void TicketAuthInputDialog::Show(const UserRepRef& user, UserView& view, Text& levelAndCoins) {
    view.Set(user);
    levelAndCoins.SetText(Translator::T("LEVEL_LABEL", +user->Level) + "\n" +
                          Translator::T("COINS_LABEL", +user->Coins));
}

void TicketAuthInputDialog::FindUser() {
    // An empty input is ignored without a shake or a message. The second check keeps a repeated
    // submit from sending a second request.
    if (codeInput->GetText().empty() || isSearching)
        return;
    const std::optional<std::int64_t> code = TicketCode::Parse(codeInput->GetText());
    // Text that is no number is refused here, without asking the server.
    if (!code)
        return Refuse(LocText::USER_NOT_FOUND_INFO());
    isSearching = true;
    loadingPanel->FadeIn(fadeTime);
    DataMainServer::AuthGeneratedTicket::FindTicketReq request;
    request.Code = *code;
    mainServer->AuthGeneratedTicketService->FindTicket(request)
        .SetTarget(this)
        .OnComplete(this, &TicketAuthInputDialog::HandleAnswer)
        .OnFailed([this] {
            LogUtil::Log("Failed to find ticket");
            Refuse();
        });
}

void TicketAuthInputDialog::HandleAnswer(const Answer& answer) {
    using DataMainServer::AuthGeneratedTicket::FindTicketResult;
    if (answer.Result == FindTicketResult::RATE_LIMITED)
        return Refuse(LocText::CODE_ALREADY_IN_USE());
    // A positive result without a user record counts as not found, because Show reads the level
    // and coins from that record.
    if (answer.Result != FindTicketResult::FOUND || !answer.FoundUserRep)
        return Refuse(LocText::USER_NOT_FOUND_INFO());
    // The token has to be stored before the player can accept, as Accept does nothing while it is
    // empty.
    currentAuthToken = answer.AuthToken;
    // The warning is for players who aren't logged in to the social network.
    warningText->SetActive(!facebookManager->IsLoggedIn());
    ticketInputPanel->SetActive(false);
    userInfoPanel->SetActive(true);
    Show(answer.FoundUserRep, *foundUser, *foundAccountText);
    loadingPanel->FadeOut(fadeTime);
}

void TicketAuthInputDialog::Refuse(const std::string& reason) {
    Banners::DisplayNotification(reason);
    Refuse();
}

// Shared end of a failed search. It can also run before isSearching was set, when the code didn't
// parse.
void TicketAuthInputDialog::Refuse() {
    isSearching = false;
    codeInput->SetText("");
    // A shake still running is brought to its end first, so that the new one starts from the
    // resting position and the frame doesn't drift after quick refusals.
    Tween::Complete(frame);
    Tween::ShakeAnchored(frame, 20, 0.3f, {.vibrato = 20, .randomness = 0});
    loadingPanel->FadeOut(fadeTime);
}

void TicketAuthInputDialog::Accept() {
    if (currentAuthToken.empty())
        return;
    // Locked until OnAuthenticated answers, so a second click can't start the change twice.
    acceptButton->SetInteractable(false);
    authenticationManager->AuthenticateUserAndAddAsPrimaryTokenUponSuccess(currentAuthToken);
}

}
