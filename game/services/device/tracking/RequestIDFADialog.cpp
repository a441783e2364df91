/*
 * Asks the player about tracking before the system's own request, and spaces its appearances out
 * over launches. ShouldShow decides from remote values, the local stats and the state of the
 * permission. Start then counts the showing, sets the next countdown and arranges texts and
 * buttons by the remote version. A click on request closes the dialog and asks the system; a
 * refusal may first need a confirmation.
 */
#include "game/services/device/tracking/RequestIDFADialog.h"

#include "engine/core/Utf.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/Neighbours.h"
#include "game/services/device/tracking/AppTrackingTransparency.h"
#include "game/ui/dialogs/ConfirmationDialog.h"

namespace kivo {

KIVO_COMPONENT(RequestIDFADialog)

namespace {

// In three languages the wording may be tried out from afar.
std::string RemoteWording(const std::string& stem, std::string_view key) {
    const std::string& language = Translator::Instance().CurrentLanguage();
    const bool tried = language == "de" || language == "en" || language == "ar";
    // For German and the stem RequestIDFA_Title, the key is RequestIDFA_Title_DE. An empty remote
    // text, which is also what the other languages get, falls back to the translation.
    const std::string remote = tried ? FirebaseRemote::String(stem + "_" + ToUpper(language, "en"), "") : "";
    return remote.empty() ? Translator::T(key) : ArabicSupportUtils::FixIfRtl(remote);
}

}

bool RequestIDFADialog::ShouldShow(Container& container, bool freshLaunch) {
    auto* service = container.Get<LocalStatsService>();
    const LocalStats& stats = service->Stats();
    if (!FirebaseRemote::Bool("RequestIDFA", false) || stats.TotalWinCount == 0 ||
        !container.Get<IAppTrackingTransparency>()->CanRequestPermission())
        return false;
    // Asking has a side effect: with freshLaunch the countdown drops by one, so a caller should
    // pass true just once per launch. Launches that fail the test above aren't counted.
    if (freshLaunch && stats.RequestIDFAShowAppStartCountdown > 0)
        service->Modify([](LocalStats& s) { --s.RequestIDFAShowAppStartCountdown; });
    // The very first showing doesn't wait for the countdown.
    return stats.RequestIDFAShowCount == 0 || stats.RequestIDFAShowAppStartCountdown < 1;
}

void RequestIDFADialog::Describe(Fields& f) {
    f("requestButton", requestButton)("notNowButton", notNowButton)("closeButton", closeButton);
    f("continueButton", continueButton)("titleText", titleText)("descriptionText", descriptionText);
    f("callToActionText", callToActionText)("yesButtonText", yesButtonText);
}

void RequestIDFADialog::Inject(Container& c) {
    c(dialog, dialogManager, appTrackingTransparency, localStatsService, analytics);
}

void RequestIDFADialog::Start() {
    for (const Ref<Button>& button : {requestButton, continueButton})
        button->OnClick(this, &RequestIDFADialog::OnRequestClick);
    for (const Ref<Button>& button : {notNowButton, closeButton})
        button->OnClick(this, &RequestIDFADialog::OnNotNowClick);
    localStatsService->Modify([](LocalStats& stats) {
        ++stats.RequestIDFAShowCount;
        // The wait doubles and then levels off: the first showing sets 1, the second 2, the third
        // 4, the fourth and later ones 8. The clamp keeps the shift between 0 and 3.
        stats.RequestIDFAShowAppStartCountdown = 1 << std::clamp(stats.RequestIDFAShowCount - 1, 0, 3);
    });
    titleText->SetText(RemoteWording("RequestIDFA_Title", LocKey::IDFA_REQUEST_TITLE));
    descriptionText->SetText(RemoteWording("RequestIDFA_Description", LocKey::IDFA_REQUEST_DESCRIPTION));
    callToActionText->SetText(RemoteWording("RequestIDFA_CallToAction", LocKey::IDFA_REQUEST_CALL_TO_ACTION));
    yesButtonText->SetText(RemoteWording("RequestIDFA_YesButton", LocKey::YES_BUTTON));

    // Version 1 shows the request and close buttons, version 2 the continue button alone, and any
    // other number the request and not-now buttons. The continue button does the same as the
    // request button.
    const int version = FirebaseRemote::Int("RequestIDFA_Version", 0);
    requestButton->SetActive(version != 2);
    notNowButton->SetActive(version != 1 && version != 2);
    closeButton->SetActive(version == 1);
    continueButton->SetActive(version == 2);
    callToActionText->SetActive(version != 2);
    analytics->Event("RequestIDFAShown", {});
}

void RequestIDFADialog::OnRequestClick() {
    dialog->CloseDialog();
    appTrackingTransparency->RequestPermission();
    analytics->Event("RequestIDFARequestClick", {});
}

void RequestIDFADialog::OnNotNowClick() {
    using Look = ConfirmationDialog::ButtonColor;
    if (!FirebaseRemote::Bool("RequestIDFA_AreYouSure", true))
        return CloseDialogNotNow();
    // Confirming leads to CloseDialogNotNow; cancelling has no callback, so the dialog below stays
    // open.
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_QUIT_TEXT(), LocText::IDFA_ARE_YOUR_SURE_CONTENT(),
        {this, &RequestIDFADialog::CloseDialogNotNow}, LocText::YES_BUTTON(), nullptr, LocText::CANCEL_BUTTON(), true,
        nullptr, Look::GREY, Look::GREEN);
}

void RequestIDFADialog::CloseDialogNotNow() {
    dialog->CloseDialog();
    analytics->Event("RequestIDFANotNow", {});
}

}
