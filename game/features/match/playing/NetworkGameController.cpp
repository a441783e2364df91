/*
 * Sends the local player's draws, discards, passes and knocks to the game server, and carries a
 * match through to its end dialog. OnStart ties the player's input events to requests, then lets
 * the base class lay the table. When the base class declares a winner, OnNetworkGameWon records
 * the result and opens the dialog that EndDialogOf picks by match type. Resign sets hasGivenUp and
 * turns reconnecting off before it asks the server, and takes both back if the server refuses
 * while the game is still on.
 */
#include "game/features/match/playing/NetworkGameController.h"
#include "engine/core/Input.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/cards/ServerCardExtensions.h"
#include "game/features/match/AfterTheGame.h"
#include "game/features/match/GameLauncher.h"
#include "game/features/match/UserStateSharing.h"
#include "game/features/match/ending/NetworkEndDialogs.h"
#include "game/features/match/playing/Reconnecting.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/GameServerConnection.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/table/board/TableCameras.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/PassButton.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/GameService.h"

namespace kivo {

KIVO_COMPONENT(NetworkGameController)

namespace {

using SentCard = DataGameServer::NetworkCard::NetworkCard;

constexpr float waitForOpponentAfter = 5, resignTimeout = 5;

std::vector<Shared<SentCard>> ToSend(const GameCards& cards) {
    std::vector<Shared<SentCard>> sent;
    for (const GameCardRef& card : cards)
        sent.push_back(ToServerCard<SentCard>(card->card));
    return sent;
}

// Ranked tournaments and the arena get the dialog without a rematch, every other type the one that
// offers it. OnStart preloads by this choice and ShowEndDialog creates by it, so the template
// loaded early is the one used later.
const char* EndDialogOf(MatchType type) {
    return type == MatchType::RANKED_TOURNAMENT || type == MatchType::ARENA ? "UI/GameEndDialog"
                                                                            : "UI/GameEndRematchDialog";
}

}

void NetworkGameController::Inject(Container& c) {
    NetworkGameControllerBase::Inject(c);
    container = &c;
    c(dialogManager, network);
}

// Without match data this yields a default MatchData, so callers read its defaults instead of
// failing.
MatchData NetworkGameController::Match() const {
    return network->Data.MatchData.value_or(MatchData());
}

std::int64_t NetworkGameController::GetBetAmount() const {
    return Match().BetCoins;
}

void NetworkGameController::OnStart() {
    // The input handlers are subscribed before the base OnStart, which may restore a running round
    // and begin its turns at once.
    user->CardTakenFromStockPile.Subscribe(this, [this] { SendDraw(DataGameServer::CardPile::STOCK); });
    user->CardTakenFromDiscardPile.Subscribe(this, [this] { SendDraw(DataGameServer::CardPile::DISCARD); });
    user->CardDiscarded.Subscribe(this, [this](const GameCardRef& card) {
        DataGameServer::EndTurnDiscardCardMsg message;
        message.DiscardedCard = ToServerCard<SentCard>(card->card);
        connection->GameService->EndTurnDiscardCard(message);
    });
    user->PassRequested.Subscribe(this, [this] {
        connection->GameService->EndTurnPass(DataGameServer::EndTurnPassMsg());
        // Turned off without waiting for the server, so that a second press can't send a second
        // pass.
        passButton->SetPassEnabled(false);
    });
    user->KnockOrGinRequested.Subscribe(this, &NetworkGameController::SendKnock);
    NetworkGameControllerBase::OnStart();

    Templates::Load(EndDialogOf(Match().MatchType)); // so that the end comes without a stall
    container->Get<UserStateSharing>()->SetInGameState(Match().BetCoins, Match().RoomId);
    // After the wait, the dialog opens only if no round has begun and the game is still CREATED; a
    // game restored in mid-round doesn't show it.
    RunAfter(waitForOpponentAfter, {this, [this] {
                                        if (!HasRoundStartedEvt() && GameStage == kivo::GameStage::CREATED)
                                            dialogManager->CreateDialog("UI/WaitForOpponentDialog");
                                    }});
}

void NetworkGameController::Update() {
    // For debug builds: with left Ctrl held, pressing W asks the server to end the game.
    if (Device::Current().isDebugBuild && Input::IsKeyDown(Key::LeftControl) &&
        Input::WasKeyPressed(static_cast<Key>('w'))) {
        LogUtil::Log("Ask server to finish game.");
        connection->GameService->DEBUG_WinGame(DataGameServer::DebugWinGameMsg());
    }
}

// --- the player's moves

void NetworkGameController::SendDraw(DataGameServer::CardPile source) {
    DataGameServer::DrawCardMsg message;
    message.Source = source;
    connection->GameService->DrawCard(message);
    // Drawing uses up the chance to pass, so the button and the state tracker are both told here,
    // ahead of any answer from the server.
    passButton->SetPassEnabled(false);
    stateTracker->SetPassEnabled(false);
}

void NetworkGameController::SendKnock() {
    // Sorting comes first because the declaration is read from the hand afterwards. The value()
    // below needs a hand that can be declared and throws on an empty result, so a knock may be
    // requested only while there is one.
    if (hand->WillSortLowerDeadwood())
        hand->SortCards(false, false, false);
    const auto declared = GameCardGroupHelper::Declare(hand->GetAllCards()).value();
    DataGameServer::EndRoundMsg message;
    message.DiscardedCard = ToServerCard<SentCard>(declared.discarded->card);
    message.Deadwood = ToSend(declared.deadwood);
    message.ValidGroups.Edit();
    for (const GameCards& group : declared.groups)
        message.ValidGroups.push_back(ToSend(group));
    connection->GameService->EndRound(message);
    knockGinButton->Hide();
}

void NetworkGameController::Resign() {
    const Ref<IDialog> loading = dialogManager->CreateDialog("UI/LoadingDialog");
    DataGameServer::LeaveGameReq request;
    request.Reason = DataGameServer::LeaveGameReason::RESIGN;
    container->Get<GameLauncher>()->ForgetGame();
    auto* reconnecting = container->Get<GameServerDisconnectHandler>();
    // Nobody is brought back to a game that was given up.
    const bool wasToReturn = std::exchange(reconnecting->ReconnectWhenDisconnected, false);
    // Set before the request goes out, so that HasGivenUp already holds if the win event arrives
    // ahead of the answer.
    hasGivenUp = true;
    connection->GameService->LeaveGame(request)
        .SetTarget(this)
        .SetTimeout(resignTimeout)
        .OnComplete([this, loading, reconnecting, wasToReturn](const DataGameServer::LeaveGameRes& answer) {
            loading->CloseDialog();
            // A refusal matters only while no winner is known; if the game was won meanwhile, the
            // resignation is still reported below. Otherwise the steps taken ahead are undone: the
            // flag, the reconnecting and, by saving the restoration data again, ForgetGame.
            if (!answer.Success && !GameWonEvt()) { // the game goes on
                hasGivenUp = false;
                reconnecting->ReconnectWhenDisconnected = wasToReturn;
                return network->SaveRestorationData();
            }
            Analytics::Event(AnalyticsEvents::Resigned,
                             {{"InitialBet", Match().BetCoins},
                              {"CurrentCoinAmount", container->Get<UserRepStorage>()->UserRepData()->Coins},
                              {"RoomId", Match().RoomId}});
        })
        .OnFailed([this, loading] {
            // Nothing is undone here: hasGivenUp stays set and reconnecting stays off, because the
            // player leaves the table for another scene.
            loading->CloseDialog();
            LogUtil::Log(
                "Resign RPC failed. Probably because of 2sec timeout or disconnect. We can safely load MainMenu.");
            container->Get<SafeMainMenuSceneOpener>()->OpenMainMenuOrAuthSceneIfNotAuthenticated();
        });
}

// --- the end

void NetworkGameController::OnNetworkGameWon(int winnerSeat) {
    const bool weWon = winnerSeat == network->Data.MySeatId();
    // The bookkeeping is done before anything is shown, so it doesn't depend on the losing
    // animation reaching its end.
    container->Get<GameLauncher>()->ForgetGame();
    container->Get<UserWinCountTracker>()->OnGameWon(winnerSeat);
    WriteGameLog(weWon);
    RecordResultOfRun(weWon);
    if (weWon) {
        OnWinDialogShown.RaiseGuarded("won game");
        ShowEndDialog(true);
    } else
        container->Get<GameLoseAnimController>()->PlayAnimation({this, [this] { ShowEndDialog(false); }});
    // Runs on its own timer and doesn't wait for the losing animation's callback. Whoever changes
    // that animation's length has to look at the 3 as well, or AfterEndDialog may be raised before
    // the dialog is there.
    RunAfter(weWon ? 1 : 3,
             {this, [this] { container->Get<MatchEvents>()->AfterEndDialog.RaiseGuarded("end of a match"); }});
}

void NetworkGameController::WriteGameLog(bool weWon) {
    constexpr int logVersion = 3;
    constexpr std::ptrdiff_t logsKept = 100;
    const auto opponent = network->Data.OpponentUserRep();
    NetworkGameLog entry;
    entry.Version = logVersion;
    entry.GameEndTimestampUTC = DateTime::UtcNow().Ticks();
    entry.Won = weWon;
    entry.BetCoins = Match().BetCoins;
    entry.PlayedWithAI = UserRepExtensions::IsFakeProfile(opponent);
    entry.OpponentUserId = opponent->UserId;
    container->Get<LocalStatsService>()->Modify([&](LocalStats& stats) {
        auto& logs = stats.NetworkGameLogs.Edit();
        logs.push_back(entry);
        // Keeps the newest 100 entries. With 101, end minus 100 is begin plus 1, so the oldest one
        // goes. With 40, the min makes it end minus 40, which is begin, and nothing is erased;
        // without the min the iterator would lie before the beginning.
        logs.erase(logs.begin(), logs.end() - std::min(logsKept, std::ssize(logs)));
    });
}

// The menu opens on the tournament or the arena for it.
void NetworkGameController::RecordResultOfRun(bool weWon) {
    TournamentData& tournament = container->Get<TournamentDataProvider>()->Data;
    ArenaData& arena = container->Get<ArenaDataProvider>()->Data;
    // The result is recorded only if both the entered tournament and the player's own rank are
    // present. The stage event needs a win and a known rank on top of that.
    if (Match().MatchType == MatchType::RANKED_TOURNAMENT && tournament.EnteredTournamentInfo &&
        tournament.SelfRankData) {
        tournament.SetLastMatchResult(weWon, tournament.EnteredTournamentInfo->WeekId);
        const auto& self = *tournament.SelfRankData;
        const auto rank = container->Get<RoomInfosRepresentation>()->FindTournamentRankInfo(self.ActiveRankNo);
        if (weWon && rank)
            Analytics::Event(
                AnalyticsEvents::TournamentStageWin,
                {{"Stage",
                  TournamentStage::GetStageNumber(rank->RequiredPoints, self.ActiveRankNo, self.ActiveRankPoints)}});
    } else if (Match().MatchType == MatchType::ARENA && arena.RoomInfoArena && arena.SelfArenaData) {
        // Stored under the arena's group id, win or lose, while the stage event is sent for a win
        // alone.
        arena.SetLastMatchResult(weWon, arena.RoomInfoArena->GroupId);
        if (weWon)
            Analytics::Event(AnalyticsEvents::ArenaStageWin,
                             {{"Stage", ArenaStage::GetStageNumber(arena.SelfArenaData->ConsecutiveWins)}});
    }
}

void NetworkGameController::ShowEndDialog(bool weWon) {
    // Whatever the match type, the chosen template has to carry a NetworkEndDialogBase.
    const auto dialog = dialogManager->CreateDialog<NetworkEndDialogBase>(EndDialogOf(Match().MatchType));
    weWon ? dialog->SetWon() : dialog->SetLost();
}

}
