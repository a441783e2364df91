/*
 * Keeps the season pass that a log-in delivers and swaps the user's part of it when newer data
 * comes. SetFullInto replaces the whole pass and has to come before Set, which writes into the
 * pass already held. Points of the running game are kept beside it until they are reported.
 */
#include "game/player/inventory/BattlePassRepresentation.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/BattlePassService.h"

namespace kivo {

namespace pass = DataMainServer::BattlePassService;

void BattlePassRepresentation::Inject(Container& c) {
    c(mainServer);
}

// A purchase tells nobody here: its own celebration shows what it has changed.
void BattlePassRepresentation::Initialize() {
    mainServer->BattlePassService->OnBattlePassPurchaseProcessed.Subscribe(
        this, [this](const pass::BattlePassPurchaseProcessedEvt& event) {
            // Before a log-in has brought a pass there is nothing to update, and the event is
            // dropped.
            if (FullInfo)
                FullInfo->UserInfo = event.UserInfo;
        });
}

void BattlePassRepresentation::SetFullInto(const Shared<pass::BattlePassFullInfo>& fullInfo, int highestPlayed) {
    FullInfo = fullInfo;
    HighestPlayedSeasonPassNumber = highestPlayed;
    LogUtil::Log("HighestPlayedSeasonPassNumber = {0}", highestPlayed);
    OnChanged.RaiseGuarded("change of the pass", false, ChangeReason::Authentication);
}

void BattlePassRepresentation::Set(const Shared<pass::BattlePassUserInfo>& userInfo) {
    FullInfo->UserInfo = userInfo;
    OnChanged.RaiseGuarded("change of the pass", false, ChangeReason::Other);
}

int BattlePassRepresentation::CurrentSeasonNumber() const {
    return FullInfo && FullInfo->PassInfo ? static_cast<int>(FullInfo->PassInfo->SeasonNumber) : -1;
}

void BattlePassRepresentation::SetNotYetReportedPoints(int points) {
    notYetReportedPoints = points;
    // Raised with true, unlike the other changes: the server has not heard of these points yet.
    OnChanged.RaiseGuarded("change of the pass", true, ChangeReason::Other);
}

}
