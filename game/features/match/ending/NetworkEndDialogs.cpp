/*
 * Runs the end of a network game and the agreement on a rematch. OpponentRematchTracker records
 * what the opponent declares, even before a dialog is open, and GameEndRematchDialog combines that
 * with the player's own wish to set button, spinner and speech bubble. The wish goes out through
 * SendIntent, and its answer or failure comes back to Decide. When the server announces a new
 * game, the dialog locks its content and hands over to the launcher. NetworkEndDialogBase::Start
 * must run first, as it fills in the opponent that the requests name.
 */
#include "game/features/match/ending/NetworkEndDialogs.h"
#include "engine/motion/Tween.h"
#include "game/features/match/GameLauncher.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/table/results/MatchHistory.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "protocol/clients/RematchService.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(GameEndDialog)
KIVO_COMPONENT(GameEndRematchDialog)
KIVO_COMPONENT(RematchSpeechBubble)

using namespace DataMainServer::Rematch;

// --- what the opponent wants

void OpponentRematchTracker::Inject(Container& c) {
    c(connection);
}

void OpponentRematchTracker::Initialize() {
    connection->RematchService->OnOpponentIntentChanged.Subscribe(this, [this](const OpponentIntentChangedEvt& event) {
        // Two flags are needed because a false WantRematch alone could mean a no or no word yet.
        // Both are set before the event is raised, since the dialog's Refresh reads them from
        // here.
        DidDeclared = true;
        WantRematch = event.WantRematch;
        OnOpponentIntentChanged.RaiseGuarded("opponent's intent", WantRematch);
    });
}

void RematchSpeechBubble::Describe(Fields& f) {
    f("messageText", messageText).Required()("canvasGroup", canvasGroup).Required();
}

void RematchSpeechBubble::Show(const std::string& message) {
    IsShown = true;
    messageText->SetText(message);
    SetActive(true);
    // An unfinished Hide would otherwise switch the bubble off at its end, although it has just
    // been shown again.
    Tween::Kill(GetTransform());
    Tween::Kill(canvasGroup);
    Tween::Scale(GetTransform(), 1, 0.25f).From(Vec3(0)).Ease(Ease::OutBack);
    Tween::Fade(canvasGroup, 1, 0.25f).From(0.0f).Ease(Ease::OutSine);
}

void RematchSpeechBubble::Hide() {
    // Changes at once, while the object stays active for the half second of the fade.
    IsShown = false;
    Tween::Kill(GetTransform());
    Tween::Kill(canvasGroup);
    Tween::Scale(GetTransform(), 0, 0.5f).Ease(Ease::InBack);
    Tween::Fade(canvasGroup, 0, 0.5f).Ease(Ease::InSine).OnComplete(this, [this] { SetActive(false); });
}

// --- what both dialogs have in common

void NetworkEndDialogBase::Inject(Container& c) {
    GameEndDialogBase::Inject(c);
    c(network, game, connection);
}

void NetworkEndDialogBase::Start() {
    GameEndDialogBase::Start();
    opponentUserRep = network->Data.OpponentUserRep();
    opponentUserId = opponentUserRep->UserId;
}

const DataGameServer::GameWonEvt& NetworkEndDialogBase::GameWonEvt() const {
    // The cast throws if the scene's controller is not a network game, and the event is
    // dereferenced, so this may be called only once the result is there.
    return *dynamic_cast<INetworkGame&>(*game).GameWonEvt();
}

void NetworkEndDialogBase::SetWon() {
    GameWonEvt();
    ShowResult(true, LocText::MATCH_WIN_HEADER(), WinnerSide::RIGHT);
}

void NetworkEndDialogBase::SetLost() {
    ShowResult(false, LocText::MATCH_LOSE_HEADER(), WinnerSide::LEFT);
}

void NetworkEndDialogBase::SendIntent(bool wantRematch, const Shared<RematchInfo>& info, Callback<> onDone,
                                      Callback<> onFailed) {
    auto request = Shared<DeclareIntentReq>::New();
    request->OpponentUserId = opponentUserId;
    request->WantRematch = wantRematch;
    if (info)
        request->RematchInfo = info;
    // A no is sent as the dialog goes.
    connection->RematchService->DeclareIntent(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(std::move(onDone))
        .OnFailed(std::move(onFailed));
}

// --- tournaments and the arena

void GameEndDialog::Describe(Fields& f) {
    GameEndDialogBase::Describe(f);
    f("UI_Leave", &GameEndDialog::UI_Leave);
}

void GameEndDialog::UI_Leave() {
    // Nothing waits for this answer: the request has no callbacks and is not bound to the dialog,
    // which goes away with the next call.
    SendIntent(false, {}, {}, {});
    GoToMainMenu();
}

// --- games for coins

void GameEndRematchDialog::Describe(Fields& f) {
    GameEndDialogBase::Describe(f);
    f("contentCanvasGroup", contentCanvasGroup).Required()("wantRemachSpinner", wantRemachSpinner).Required();
    f("opponentSpeechBubble", opponentSpeechBubble).Required();
    f("rematchButton", rematchButton).Required()("rematchButtonText", rematchButtonText).Required();
    f("winReason", winReason).Required()("boardSwitchRoot", _boardSwitchRoot).Required();
    f("UI_NewGame", &GameEndRematchDialog::UI_NewGame)("UI_Rematch", &GameEndRematchDialog::UI_Rematch);
    f("UI_Close", &GameEndRematchDialog::UI_Close);
}

void GameEndRematchDialog::Inject(Container& c) {
    NetworkEndDialogBase::Inject(c);
    c(dialog, settings, sequence, suspicious, opponentIntent, localUser, launcher, entrances, nextMatch);
    c(adverts, ownTable);
}

void GameEndRematchDialog::Start() {
    NetworkEndDialogBase::Start();
    // Without match data a default one takes its place, so the later reads of bet and room need no
    // check.
    matchData = network->Data.MatchData.value_or(MatchData{});
    connection->RematchService->OnJoinNewGame.Subscribe(this, &GameEndRematchDialog::OnJoinNewGame);
    opponentIntent->OnOpponentIntentChanged.Subscribe(this, &GameEndRematchDialog::OnOpponentIntentChanged);
    connection->OnUnexpectedDisconnection.Subscribe(this, &GameEndRematchDialog::ForgetWish);
    Refresh();
    // The opponent may have answered before this dialog subscribed; the tracker still holds that
    // answer, and no event will repeat it.
    ShowOpponentsIntent();
    if (suspicious->IsLosingOnPurpose(opponentUserId))
        ReportLosingOnPurpose();
    dialog->OnFadingOut.Subscribe(this, [this] { ownTable->Hide(); });
}

void GameEndRematchDialog::SetWon() {
    NetworkEndDialogBase::SetWon();
    const bool resigned = GameWonEvt().GameWinReason == DataGameServer::GameWinReason::OPPONENT_RESIGN;
    winReason->SetActive(resigned);
    if (resigned)
        winReason->SetText(LocText::WIN_REASON_RESIGNED());
}

void GameEndRematchDialog::Refresh() {
    // The button offers to accept only while the opponent's yes is known and the player has not
    // chosen. In any other case it reads as asking for another game.
    const bool canAccept = ownWish == Wish::UNDECIDED && opponentIntent->DidDeclared && opponentIntent->WantRematch;
    rematchButtonText->SetText(canAccept ? LocText::ACCEPT_BUTTON() : LocText::AGAIN_BUTTON());
    // Turns only once the server has taken the player's yes and the opponent has not answered.
    // UI_Rematch switches it on itself for the time before that.
    wantRemachSpinner->SetActive(ownWish == Wish::KNOWN && !opponentIntent->DidDeclared);
}

void GameEndRematchDialog::ShowOpponentsIntent() {
    if (opponentIntent->DidDeclared)
        opponentSpeechBubble->Show(opponentIntent->WantRematch ? LocText::GAME_REMATCH_INTENT_YES()
                                                               : LocText::GAME_REMATCH_INTENT_NO());
}

void GameEndRematchDialog::OnOpponentIntentChanged(bool wantRematch) {
    Refresh();
    ShowOpponentsIntent();
    // An opponent's no locks the button, and so does any wish of the player's own that has already
    // been made.
    rematchButton->SetInteractable(wantRematch && ownWish == Wish::UNDECIDED);
    if (wantRematch)
        OfferOwnTable();
}

void GameEndRematchDialog::OfferOwnTable() {
    ownTable->Show(&Owner(), _boardSwitchRoot);
}

bool GameEndRematchDialog::HasEnoughCoins() {
    // Having exactly the bet is enough. Otherwise the player gets a banner and the coin store, and
    // the caller has to stop.
    if (localUser->UserRepData()->Coins >= matchData.BetCoins)
        return true;
    Banners::DisplayNotification(LocText::NOTIFICATION_NOT_ENOUGH_COINS());
    entrances->CoinStore("GameEndRematchDialog_NotEnoughCoins");
    return false;
}

void GameEndRematchDialog::DeclareIntent(bool wantRematch) {
    constexpr int usualTarget = 30;
    auto info = Shared<RematchInfo>::New();
    info->RoomId = matchData.RoomId;
    // The next game keeps the point target of this one; a game without a config uses 30.
    info->TargetGamePoints = settings->NetworkGameConfig ? int(settings->NetworkGameConfig->TargetPoints) : usualTarget;
    const auto answered = [this, wantRematch] {
        Decide(wantRematch ? Wish::KNOWN : Wish::NONE);
        OfferOwnTable();
    };
    const auto failed = [this, wantRematch] {
        // The wish becomes NONE before ForgetWish looks at it, so a lost connection does not add
        // the cancelled banner to the error banner. ForgetWish then returns it to UNDECIDED and
        // frees the button. A failed no needs neither, as the player is not waiting for a game.
        Decide(Wish::NONE);
        if (!wantRematch)
            return;
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
        if (!connection->IsAuthenticated())
            ForgetWish();
    };
    SendIntent(wantRematch, info, Callback<>(this, answered), Callback<>(this, failed));
}

void GameEndRematchDialog::Decide(Wish wish) {
    ownWish = wish;
    Refresh();
}

// The server forgets the wish with the connection, or has never heard of it. The player may wish again.
void GameEndRematchDialog::ForgetWish() {
    const bool opponentHasLeft = opponentIntent->DidDeclared && !opponentIntent->WantRematch;
    // OnJoinNewGame locks the content while it joins, and that lock serves here as the sign of it.
    // A disconnection at that moment must not reopen the choice.
    const bool nextGameBegins = !contentCanvasGroup->IsInteractable();
    if (ownWish == Wish::UNDECIDED || opponentHasLeft || nextGameBegins)
        return;
    if (ownWish == Wish::KNOWN) // else its failure is told
        Banners::DisplayNotification(LocText::NOTIFICATION_GAMECANCELLED());
    Decide(Wish::UNDECIDED);
    rematchButton->SetInteractable(true);
}

void GameEndRematchDialog::UI_Rematch() {
    // After losing on purpose was detected, the rematch button closes the dialog instead of asking
    // for a game.
    if (suspiciousBehaviourDetected)
        return UI_Close();
    if (!HasEnoughCoins())
        return;
    // Set directly, not through Decide: its Refresh shows the spinner only for KNOWN and would
    // switch it off while the request is still on its way. The locked button prevents a second
    // request.
    ownWish = Wish::SENT;
    wantRemachSpinner->SetActive(true);
    rematchButton->SetInteractable(false);
    DeclareIntent(true);
}

void GameEndRematchDialog::UI_NewGame() {
    if (!HasEnoughCoins())
        return;
    DeclareIntent(false);
    // The advert is queued ahead of the scene change, so the menu is loaded after it and not
    // underneath it.
    adverts->AddTryShowAdToSequence(*sequence, "gameRematchNewOpponent");
    sequence->AddAction(Callback<>(this, &GameEndRematchDialog::LoadMainMenuAndStartNewMatch));
}

void GameEndRematchDialog::LoadMainMenuAndStartNewMatch() {
    // The request is placed before the scene is left. Without match data the player just arrives
    // in the menu.
    if (network->Data.MatchData)
        nextMatch->RequestMatchMaking(*network->Data.MatchData);
    GoToMainMenu();
}

bool GameEndRematchDialog::OnBackPressed() {
    // Leaving counts as a no, so the opponent does not go on waiting.
    DeclareIntent(false);
    GoToMainMenu();
    return true;
}

// Both want it: the server has a new game for them.
void GameEndRematchDialog::OnJoinNewGame(const JoinNewGameEvt& event) {
    // Locked before the launcher starts, so that no button can send another wish during the join;
    // the failure callback unlocks it again.
    contentCanvasGroup->SetInteractable(false);
    const auto failed = [this] {
        contentCanvasGroup->SetInteractable(true);
        Banners::DisplayNotification(LocText::NOTIFICATION_FAILEDTOJOIN());
    };
    // The dialog is passed as the target, so nothing is joined if it goes away while the pictures
    // load. The last argument does without the loading dialog.
    launcher->LoadBoardAndJoin(event.GameStartData, opponentUserRep, matchData, {this, failed}, this, false);
}

void GameEndRematchDialog::ReportLosingOnPurpose() {
    Log::Warning("IsLosingOnPurpose!");
    // UI_Rematch reads this flag. It is set, and the event counted, for fake profiles too; just
    // the report to the server is left out for them.
    suspiciousBehaviourDetected = true;
    Analytics::Event(AnalyticsEvents::LosingOnPurposeDetected);
    if (UserRepExtensions::IsFakeProfile(opponentUserRep))
        return;
    auto report = Shared<DataMainServer::User::ReportCheatingDetectedReq>::New();
    report->TargetUserId = opponentUserId;
    connection->UserService->ReportCheatingDetected(report).NotSettingTargetOnPurpose();
}

}
