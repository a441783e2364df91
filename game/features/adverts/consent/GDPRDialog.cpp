/*
 * Shows the consent dialog and records its acceptance. The policy and terms buttons just open a
 * web page and leave the dialog as it is; Accept is the one path that ends it here. Accept writes
 * the flag and time to the local stats first, then tells the server if there is a session, then
 * runs the caller's callback and closes.
 */
#include "game/features/adverts/consent/GDPRDialog.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(GDPRDialog)

void GDPRDialog::Describe(Fields& f) {
    f("OpenPolicy", &GDPRDialog::OpenPolicy)("OpenTermsOfService", &GDPRDialog::OpenTermsOfService);
    f("Accept", &GDPRDialog::Accept);
}

void GDPRDialog::Inject(Container& c) {
    c(dialog, keyInputHandler, localStatsService, mainServer);
}

void GDPRDialog::Start() {
    Analytics::Event("GDPRDialog_OpenDialog");
}

void GDPRDialog::OnDisable() {
    // The handler is checked because the reference may be empty by the time the dialog is
    // disabled.
    if (keyInputHandler)
        keyInputHandler->RemoveListener(this);
}

void GDPRDialog::OpenPolicy() {
    Analytics::Event("GDPRDialog_OpenPolicy");
    KivoUrlOpener::Open(Deployment::Current().URL_PRIVACY_POLICY);
}

void GDPRDialog::OpenTermsOfService() {
    Analytics::Event("GDPRDialog_OpenTermsOfService");
    KivoUrlOpener::Open(Deployment::Current().URL_TERMS_OF_SERVICE);
}

void GDPRDialog::Accept() {
    // A second tap while the dialog fades out would otherwise store a later time and run the
    // callback again.
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    Analytics::Event("GDPRDialog_CloseDialog");
    localStatsService->Modify([](LocalStats& stats) {
        stats.GDPR_Accepted = true;
        stats.GDPR_Accepted_Time = (DateTime::UtcNow() - DateTime(1601, 1, 1)).Ticks(); // a file time
    });
    // Without a session nothing is sent from here: the stored flag lets GdprAcceptanceReporter
    // send it after the next log-in. The request has no target, as the dialog closes right after.
    if (mainServer->IsAuthenticated())
        mainServer->UserService->SetGDPRAcceptDate(DataMainServer::User::SetGDPRAcceptDateReq())
            .NotSettingTargetOnPurpose();
    accept.Run("the consent");
    dialog->CloseDialog();
}

}
