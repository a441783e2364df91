/*
 * Lets the player pick a reason from a dropdown and reports another user to the server.
 * SetUserToReport must come first, since it stores the user and fills the list. Report closes the
 * dialog at once and sends the request; the outcome appears as a banner, independent of the
 * dialog.
 */
#include "game/features/profile/ReportUserDialog.h"
#include "engine/ui/DropDown.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(ReportUserDialog)

namespace {

using DataMainServer::User::ReportUserReason;

// The position in the dropdown is used as the index into this table, so both must keep the same
// order.
constexpr struct {
    ReportUserReason reason;
    const char* textKey;
} reportReasons[] = {
    {ReportUserReason::INAPPROPRIATE_PICTURE, "REPORT_REASON_INAPPROPRIATE_PICTURE"},
    {ReportUserReason::INAPPROPRIATE_NAME, "REPORT_REASON_INAPPROPRIATE_NAME"},
    {ReportUserReason::TOO_SLOW_IN_GAME, "REPORT_REASON_TOO_SLOW_IN_GAME"},
    {ReportUserReason::LEAVES_GAME_WHEN_LOSING, "REPORT_REASON_LEAVES_GAME_WHEN_LOSING"},
};
// Cuts the table after its first entries, so reasons open to anybody have to stay at the front.
constexpr std::size_t reasonsForAnybody = 2;

}

void ReportUserDialog::Describe(Fields& f) {
    f("reportReasonDropdown", reportReasonDropdown)("Report", &ReportUserDialog::Report);
}

void ReportUserDialog::Inject(Container& c) {
    c(mainServerConnection, dialog);
}

void ReportUserDialog::SetUserToReport(Shared<DataMainServer::UserRep> userRep, bool allowAllReasons) {
    _userRep = std::move(userRep);
    std::vector<std::string> names;
    for (std::size_t i = 0; i < (allowAllReasons ? std::size(reportReasons) : reasonsForAnybody); ++i)
        names.push_back(Translator::T(reportReasons[i].textKey));
    reportReasonDropdown->SetOptions(std::move(names));
}

void ReportUserDialog::Report() {
    // A second tap while the dialog fades out would send the report twice.
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    dialog->CloseDialog();
    // A made-up player has no account to report. The dialog has closed by now, so it looks like
    // any other report.
    if (UserRepExtensions::IsFakeProfile(_userRep))
        return;
    // Refers to the constant table, not to the dialog, so the callback can still read it after the
    // dialog is gone.
    const auto& chosen = reportReasons[reportReasonDropdown->Value()];
    DataMainServer::User::ReportUserReq request;
    request.TargetUserId = _userRep->UserId;
    request.Reason = chosen.reason;
    // The dialog is already closing when the answer comes. The callbacks therefore use nothing of
    // it, and the request isn't bound to it.
    mainServerConnection->UserService->ReportUser(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([&chosen](const DataMainServer::User::ReportUserRes& answer) {
            if (answer.Result == DataMainServer::User::ReportResult::SUCCESS)
                Banners::DisplayNotification(Translator::T("NOTIFICATION_USERREPORTED", Translator::T(chosen.textKey)));
            else if (answer.Result == DataMainServer::User::ReportResult::FAILED_TOO_FREQUENT)
                Banners::DisplayNotification(LocText::NOTIFICATION_USERALREADYREPORTED());
        })
        .OnFailed([] {
            LogUtil::LogError("Failed to report user");
            Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
        });
}

}
