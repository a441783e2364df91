/*
 * Ends a game against another player: shows who won, tells the server whether the local player
 * wants a rematch, and moves on to the next game or the main menu. The base class reads the
 * opponent in Start and sends each intent through SendIntent, so an intent must not be sent
 * earlier. The rematch dialog keeps the player's own answer in flags and reads the opponent's from
 * a tracker; Refresh turns both into the button text, the spinner and the speech bubble. When the
 * server announces a common new game, the board is loaded first and the game is joined after that.
 */
#include "game/table/ending/NetworkEndDialogs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/table/results/MatchHistory.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "protocol/clients/RematchService.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(GameEndDialog)
KIVO_COMPONENT(GameEndRematchDialog)

using namespace DataMainServer::Rematch;

// --- what both have in common

void NetworkEndDialogBase::Inject(Container& c) {
    GameEndDialogBase::Inject(c);
    c(network, game).Optional(connection);
}

// The opponent's record is read right away, so the network data must already hold it when the
// dialog starts.
void NetworkEndDialogBase::Start() {
    GameEndDialogBase::Start();
    opponentUserRep = network->Data.OpponentUserRep();
    opponentUserId = opponentUserRep->UserId;
}

const DataGameServer::GameWonEvt& NetworkEndDialogBase::GameWonEvt() const {
    return *dynamic_cast<INetworkGame&>(*game).GameWonEvt();
}

void NetworkEndDialogBase::SetWon() {
    // The result is dropped, but the call throws while there is no won event, so the win header
    // isn't reached without one.
    GameWonEvt();
    ShowResult(true, LocText::MATCH_WIN_HEADER(), WinnerSide::RIGHT);
}

void NetworkEndDialogBase::SetLost() {
    ShowResult(false, LocText::MATCH_LOSE_HEADER(), WinnerSide::LEFT);
}

void NetworkEndDialogBase::SendIntent(bool wantRematch, const Shared<RematchInfo>& info, Callback<> onDone,
                                      Callback<> onFailed) {
    // Without a connection the failure callback runs inside this call. Callers must therefore set
    // their own flags before they call, as UI_Rematch does with hasAsked.
    if (!connection)
        return onFailed();
    auto request = Shared<DeclareIntentReq>::New();
    request->OpponentUserId = opponentUserId;
    request->WantRematch = wantRematch;
    if (info)
        request->RematchInfo = info;
    connection->RematchService->DeclareIntent(request)
        .SetTarget(this)
        .OnComplete(std::move(onDone))
        .OnFailed(std::move(onFailed));
}

// --- tournaments and the arena

void GameEndDialog::Describe(Fields& f) {
    GameEndDialogBase::Describe(f);
    f("UI_Leave", &GameEndDialog::UI_Leave);
}

void GameEndDialog::UI_Leave() {
    SendIntent(false, {}, {}, {});
    GoToMainMenu();
}

// --- games for coins

void GameEndRematchDialog::Describe(Fields& f) {
    GameEndDialogBase::Describe(f);
    f("contentCanvasGroup", contentCanvasGroup).Required()("wantRemachSpinner", wantRemachSpinner).Required();
    f("opponentSpeechBubble", opponentSpeechBubble).Required()("opponentSays", opponentSays).Required();
    f("rematchButton", rematchButton).Required()("rematchButtonText", rematchButtonText).Required();
    f("winReason", winReason).Required()("boardSwitchRoot", _boardSwitchRoot).Required();
    f("UI_NewGame", &GameEndRematchDialog::UI_NewGame)("UI_Rematch", &GameEndRematchDialog::UI_Rematch);
    f("UI_Close", &GameEndRematchDialog::UI_Close);
}

void GameEndRematchDialog::Inject(Container& c) {
    NetworkEndDialogBase::Inject(c);
    c(dialog, settings, sequence);
    c.Optional(boards).Optional(suspicious).Optional(opponentIntent).Optional(localUser).Optional(launcher);
    c.Optional(store).Optional(adverts).Optional(nextMatch).Optional(ownTable).Optional(banners).Optional(analytics);
}

void GameEndRematchDialog::Start() {
    NetworkEndDialogBase::Start();
    // A game without match data leaves a default MatchData here. LoadMainMenuAndStartNewMatch asks
    // the network data again, because this copy no longer tells the two cases apart.
    matchData = network->Data.MatchData.value_or(MatchData{});
    if (connection)
        connection->RematchService->OnJoinNewGame.Subscribe(this, &GameEndRematchDialog::OnJoinNewGame);
    if (opponentIntent)
        opponentIntent->OnOpponentIntentChanged.Subscribe(this, &GameEndRematchDialog::OnOpponentIntentChanged);
    // The opponent may have answered before the subscription above, so the tracker's present state
    // is shown once without waiting for an event.
    Refresh();
    if (suspicious && suspicious->IsLosingOnPurpose(opponentUserId))
        ReportLosingOnPurpose();
    dialog->OnFadingOut.Subscribe(this, [this] {
        if (ownTable)
            ownTable->Hide();
    });
}

void GameEndRematchDialog::SetWon() {
    NetworkEndDialogBase::SetWon();
    const bool resigned = GameWonEvt().GameWinReason == DataGameServer::GameWinReason::OPPONENT_RESIGN;
    winReason->SetActive(resigned);
    if (resigned)
        winReason->SetText(LocText::WIN_REASON_RESIGNED());
}

// Derives the widgets from the flags and the tracker, so it can be called after any change. If the
// opponent wants a rematch and the player hasn't asked yet, the button reads as an acceptance;
// once hasAsked or didDeclared is set it goes back to the "again" text. The button's interactable
// state is not handled here.
void GameEndRematchDialog::Refresh() {
    const bool opponentDeclared = opponentIntent && opponentIntent->DidDeclared();
    const bool opponentWants = opponentDeclared && opponentIntent->WantRematch();
    const bool canAccept = !hasAsked && !didDeclared && opponentWants;
    rematchButtonText->SetText(canAccept ? LocText::ACCEPT_BUTTON() : LocText::AGAIN_BUTTON());
    wantRemachSpinner->SetActive(meWantRematch && !opponentDeclared);
    opponentSpeechBubble->SetActive(opponentDeclared);
    if (opponentDeclared)
        opponentSays->SetText(opponentWants ? LocText::GAME_REMATCH_INTENT_YES() : LocText::GAME_REMATCH_INTENT_NO());
}

void GameEndRematchDialog::OnOpponentIntentChanged(bool wantRematch) {
    Refresh();
    // An opponent who declines disables the button. One who agrees enables it only while the
    // player has neither asked nor declared, so a second request can't be sent from it.
    rematchButton->SetInteractable(wantRematch && !hasAsked && !didDeclared);
    if (wantRematch)
        OfferOwnTable();
}

void GameEndRematchDialog::OfferOwnTable() {
    if (ownTable)
        ownTable->Show(&Owner(), _boardSwitchRoot);
}

// Not a plain query: on a shortage it also shows the banner and opens the coin store. With a bet
// of 500, a player with 500 passes and one with 499 doesn't. An unknown user passes too.
bool GameEndRematchDialog::HasEnoughCoins() {
    const UserRepRef user = UserRepOf(localUser);
    if (!user || user->Coins >= matchData.BetCoins)
        return true;
    if (banners)
        banners->Show(LocText::NOTIFICATION_NOT_ENOUGH_COINS());
    if (store)
        store->OpenCoinStore("GameEndRematchDialog_NotEnoughCoins");
    return false;
}

// An answer from the server stores the wish as it was sent and offers the own table, even after a
// "no". A failure counts as not wanting a rematch and offers no table.
void GameEndRematchDialog::DeclareIntent(bool wantRematch) {
    constexpr int usualTarget = 30;
    auto info = Shared<RematchInfo>::New();
    info->RoomId = matchData.RoomId;
    info->TargetGamePoints = settings->NetworkGameConfig ? int(settings->NetworkGameConfig->TargetPoints) : usualTarget;
    const auto answered = [this, wantRematch] {
        IntentAnswered(wantRematch);
        OfferOwnTable();
    };
    SendIntent(wantRematch, info, Callback<>(this, answered), Callback<>(this, [this] { IntentAnswered(false); }));
}

void GameEndRematchDialog::IntentAnswered(bool wantsRematch) {
    didDeclared = true;
    meWantRematch = wantsRematch;
    Refresh();
}

void GameEndRematchDialog::UI_Rematch() {
    // Once losing on purpose was detected, asking for a rematch declines it and leaves for the
    // main menu instead.
    if (suspiciousBehaviourDetected)
        return UI_Close();
    if (!HasEnoughCoins())
        return;
    // Set before the request goes out, because the failure may come back within DeclareIntent and
    // refresh the dialog. It isn't reset afterwards, so the button stays disabled after a failure.
    hasAsked = true;
    wantRemachSpinner->SetActive(true);
    rematchButton->SetInteractable(false);
    DeclareIntent(true);
}

void GameEndRematchDialog::UI_NewGame() {
    if (!HasEnoughCoins())
        return;
    DeclareIntent(false);
    // The advert is added to the sequence ahead of the action that leaves this scene.
    if (adverts)
        adverts->AddTryShowAdToSequence("gameRematchNewOpponent", *sequence);
    sequence->AddAction(Callback<>(this, &GameEndRematchDialog::LoadMainMenuAndStartNewMatch));
}

void GameEndRematchDialog::LoadMainMenuAndStartNewMatch() {
    if (nextMatch && network->Data.MatchData)
        nextMatch->RequestMatchMaking(*network->Data.MatchData);
    GoToMainMenu();
}

// Declines without waiting for the server's answer. UI_Close takes the same way.
bool GameEndRematchDialog::OnBackPressed() {
    DeclareIntent(false);
    GoToMainMenu();
    return true;
}

// Both want it: the server has a new game for them.
void GameEndRematchDialog::OnJoinNewGame(const JoinNewGameEvt& event) {
    // The content is locked while the board loads and the game is joined; only the failure path
    // unlocks it.
    contentCanvasGroup->SetInteractable(false);
    const auto failed = [this] {
        contentCanvasGroup->SetInteractable(true);
        if (banners)
            banners->Show(LocText::NOTIFICATION_FAILEDTOJOIN());
    };
    // The start data is copied into the closure, since the event is only a reference and loading
    // the board may outlast it.
    const auto join = [this, start = static_cast<const Shared<NetworkGameData::JoinData>&>(event.GameStartData),
                       failed] {
        if (launcher)
            launcher->JoinNetworkGame(start, opponentUserRep, matchData, Callback<>(this, failed));
        else
            failed();
    };
    if (!boards)
        return join();
    struct {
        std::string OverrideBoardId, RoomId;
    } const board{matchData.OverrideBoardId.value_or(""), matchData.RoomId};
    boards->LoadBoard(board, BoardLoader::Done(this, join), false, this);
}

void GameEndRematchDialog::ReportLosingOnPurpose() {
    Log::Warning("IsLosingOnPurpose!");
    suspiciousBehaviourDetected = true;
    if (analytics)
        analytics->Event("LosingOnPurposeDetected", {});
    // The flag and the analytics event above apply to every opponent, but fake profiles aren't
    // reported to the server.
    if (IsFakeProfile(opponentUserRep) || !connection)
        return;
    auto report = Shared<DataMainServer::User::ReportCheatingDetectedReq>::New();
    report->TargetUserId = opponentUserId;
    connection->UserService->ReportCheatingDetected(report).NotSettingTargetOnPurpose();
}

}
