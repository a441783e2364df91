/*
 * Waits in Tick until the player is authenticated and the preference is set, then asks the server
 * for the levels. Half a second after the answer it removes the waiting notifications, and once
 * each removal has been answered it disconnects.
 */
#include "game/debug/tools/LevelUpTo20.h"

#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "protocol/clients/DebugService.h"

namespace kivo {

void DEBUG_LevelUpTo20HandlerEditor::Tick() {
    auto* connection = project->Get<MainServerConnection>();
    if (!connection->IsAuthenticated() || !KivoPlayerPrefs::GetBool(Constants::DEBUG_LEVEL_UP_TO_20_PREFS_KEY, false))
        return;
    // Cleared before the request goes out, or each following Tick would send another. A failed
    // request is therefore not repeated until the preference is set again.
    KivoPlayerPrefs::SetBool(Constants::DEBUG_LEVEL_UP_TO_20_PREFS_KEY, false);
    DataMainServer::DebugService::AddLevelReq request;
    request.LevelChangeAmount = 20;
    connection->DebugService->DEBUG_AddLevel(request)
        .SetTarget(this)
        .OnComplete([this] {
            Log::Info("DEBUG_LevelUpTo20Handler set lvl to 20.");
            Run::After(0.5f, {this, &DEBUG_LevelUpTo20HandlerEditor::DropNewsAndReconnect});
        })
        .OnFailed([] { Log::Error("DEBUG_LevelUpTo20Handler failed to set lvl to 20."); });
}

void DEBUG_LevelUpTo20HandlerEditor::DropNewsAndReconnect() {
    auto* news = project->Get<PersistentNotificationsManager>();
    const auto waiting = news->GetAll();
    // Copies of the callback share one counter. It starts one above the number of notifications,
    // and the call after the loop takes that extra one: with 3 waiting it goes from 4 to 0. So
    // answers that arrive during the loop can't disconnect early, and with none waiting the
    // disconnect still happens.
    const auto oneLess = [this, left = std::make_shared<std::size_t>(waiting.size() + 1)] {
        if (--*left == 0)
            project->Get<MainServerConnection>()->Disconnect();
    };
    // Success and failure both count down, so one failed removal doesn't block the disconnect.
    for (const auto& notification : waiting)
        news->RemoveNotification(notification->Id, {this, oneLess}, {this, oneLess});
    oneLess();
}

}
