/*
 * Mirrors the server's win points and claims the giftbox they earn. The log-in info, pushed events
 * and a successful claim all go through Change, which stores the number before it tells the
 * listeners.
 */
#include "game/player/inventory/giftboxes/WinPointManager.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/GiftboxesService.h"

namespace kivo {

namespace boxes = DataMainServer::Giftboxes;

void WinPointManager::Inject(Container& c) {
    c(mainServer);
}

void WinPointManager::Initialize() {
    mainServer->GiftboxesService->OnWinPointsChanged.Subscribe(this, [this](const boxes::WinPointsChangedEvt& event) {
        Log::Info(Format("GiftboxesService_OnWinPointsChanged {0}", +event.CurrentWinPointCount));
        Change(event.CurrentWinPointCount);
    });
}

void WinPointManager::SetWinPoints(const Shared<boxes::GiftboxAuthInfo>& info) {
    // Missing info leaves the points as they are, and no event is raised.
    if (!info || !info->WinPointsInfo)
        return;
    Log::Info(Format("SetWinPoints {0}", +info->WinPointsInfo->CurrentWinPointCount));
    Change(info->WinPointsInfo->CurrentWinPointCount);
}

void WinPointManager::Change(int points) {
    WinPoints = points;
    OnWinPointsChange.RaiseGuarded("change of the win points", points);
}

void WinPointManager::ClaimGiftbox(Callback<const boxes::ClaimWinPointBoxRes&> onComplete, Callback<> onFail) {
    const auto take = [this](const boxes::ClaimWinPointBoxRes& answer) {
        // Success empties the points at once, without waiting for a pushed event. A refusal keeps
        // them.
        if (answer.Result == boxes::ClaimWinPointBoxResult::SUCCESS)
            Change(0);
        Analytics::Event("WinPointManager_ClaimSuccess", {{"Result", answer.Result}});
    };
    // Judges a lost answer by the points: still at 10, the claim did not happen and the result is
    // null; at 0 they were spent, so a success is made up. This relies on claiming only when
    // CanClaim is true.
    const auto recall = [this] {
        if (CanClaim())
            return Shared<boxes::ClaimWinPointBoxRes>();
        boxes::ClaimWinPointBoxRes answer;
        answer.Result = boxes::ClaimWinPointBoxResult::SUCCESS;
        return Shared<boxes::ClaimWinPointBoxRes>(answer);
    };
    const auto failed = [onFail = std::move(onFail)] {
        onFail();
        Log::Info("Failed to claim the winpoint giftbox.");
    };
    mainServer->SendChange(mainServer->GiftboxesService->ClaimWinPointBox(boxes::ClaimWinPointBoxReq()),
                           {take, recall, std::move(onComplete), failed});
}

}
