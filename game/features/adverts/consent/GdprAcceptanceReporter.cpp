/*
 * Sends the stored acceptance to the server after each successful log-in, unless the last account
 * reported from this device is the same one.
 */
#include "game/features/adverts/consent/GdprAcceptanceReporter.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/UserService.h"

namespace kivo {

void GdprAcceptanceReporter::Initialize() {
    project->Get<MainServerConnection>()->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success)
            Report();
    });
}

void GdprAcceptanceReporter::Report() {
    static constexpr char reportedKey[] = "GDPR_REPORTED_FOR_USER";
    // Copied, so that the completion stores the account the request was made for, even if another
    // has logged in since.
    const std::string userId = project->Get<UserRepStorage>()->UserId();
    if (!project->Get<LocalStatsService>()->Stats().GDPR_Accepted || KivoPlayerPrefs::GetString(reportedKey) == userId)
        return;
    // The id is written on completion, not on sending, so a request that never completes is
    // repeated at the next log-in. One id is kept: logging in as A, B and A again reports three
    // times.
    project->Get<MainServerConnection>()
        ->UserService->SetGDPRAcceptDate(DataMainServer::User::SetGDPRAcceptDateReq())
        .SetTarget(this)
        .OnComplete([userId] { KivoPlayerPrefs::SetString(reportedKey, userId); });
}

}
