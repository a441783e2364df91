/*
 * Waits for a player who hesitates, then stirs the cards that can be played and, in the reserve
 * time, lets a hand show a drag. Events from the table, the clock and the pause menu only raise a
 * flag, which Update turns into one Refresh. Refresh drops whatever is waiting or playing and, if
 * the player may move, schedules StartNudging and DemonstrateDrag again. Start subscribes to
 * objects that Inject fills in, so Inject has to come first.
 */
#include "game/table/hints/MoveIndicationController.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/table/game/GameController.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/timers/TimeoutMultiClock.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

KIVO_COMPONENT(MoveIndicationController)

// Seconds of hesitation.
static constexpr float nudgeAfter = 6, nudgeInReserveAfter = 4, showMoveAfter = 2;

void MoveIndicationController::Inject(Container& c) {
    c(hand, discardPile, stockPile, heldCards, game, settings, wishes, clock, pauseMenu)
        .WithId(mainCamera, "MainCamera");
    container = &c;
}

void MoveIndicationController::Start() {
    const auto refresh = [this] { RefreshState(); };
    hand->OnCardsUpdated.Subscribe(this, refresh);
    discardPile->CardPicked.Subscribe(this, refresh);
    discardPile->CardDropped.Subscribe(this, refresh);
    discardPile->CardRemoved.Subscribe(this, refresh);
    stockPile->CardRemoved.Subscribe(this, refresh);
    heldCards->OnCardPicked.Subscribe(this, refresh);
    heldCards->OnCardReverted.Subscribe(this, refresh);
    game->OnGameStarted.Subscribe(this, refresh);
    game->RoundEnded.Subscribe(this, refresh);
    pauseMenu->PauseVisibilityChanged.Subscribe(this, refresh);
    game->OnControllerTurnBefore.Subscribe(this, [this](int, bool) {
        _hardTimeout = false;
        RefreshState();
    });
    // A timeout that isn't the hard one means the reserve begins to drain: the flag goes up and
    // the waits start over with the shorter times.
    clock->OnTimeout.Subscribe(this, [this](int, bool hard) {
        _hardTimeout = !hard;
        RefreshState();
    });
    // Stores the flag without asking for a refresh, which would restart the waits at each update.
    clock->OnTimerUpdate.Subscribe(this, [this](int, float softTimeout, float) { _hardTimeout = softTimeout == 0; });
}

void MoveIndicationController::Update() {
    // The flag falls before Refresh runs, so several events in one frame cost one refresh, and a
    // request made during it holds for the next frame.
    if (std::exchange(_refreshStateNextFrame, false))
        Refresh();
}

void MoveIndicationController::ToggleIndications(bool indicationsEnabled) {
    _indicationsEnabled = indicationsEnabled;
    RefreshState();
}

// The hand outlives the scene.
void MoveIndicationController::OnDisable() {
    if (settings->GameType != GameType::TUTORIAL)
        container->Get<TutorialHandController>()->Stop();
}

bool MoveIndicationController::IsPlayerTurn() const {
    return game->GetCurrentControllerId() == game->GetControllerByIndex(0)->ControllerId;
}

void MoveIndicationController::Refresh() {
    // Without these two stops, a nudge planned for an earlier state of the table would still start
    // after the player has moved.
    _sequence.Kill();
    StopRoutines();
    if (settings->GameType != GameType::TUTORIAL)
        container->Get<TutorialHandController>()->Stop();
    if (heldCards->IsCardBeingHeld() || game->RoundStage != RoundStage::RUNNING || !IsPlayerTurn() ||
        !_indicationsEnabled || !wishes->CheckerHighlightEnabled() || pauseMenu->IsShown())
        return;
    const bool canGin = hand->HoldsDrawnCard() && hand->CanGin();
    // Normally the nudge comes after 6 s. In the reserve the hand shows the move after 2 s and the
    // nudge follows after 4.
    RunAfter(_hardTimeout ? nudgeInReserveAfter : nudgeAfter, Callback<>(this, [=, this] { StartNudging(canGin); }));
    if (_hardTimeout)
        RunAfter(showMoveAfter, Callback<>(this, [=, this] { DemonstrateDrag(canGin); }));
}

void MoveIndicationController::StartNudging(bool canGin) {
    constexpr float betweenPiles = 0.54f, rest = 4;
    const bool stockPick = stockPile->Count() > 0 && stockPile->AllowPick();
    const bool discardPick = discardPile->Count() > 0 && discardPile->AllowPick();
    // One round lasts 4 s, or 4.54 s when both piles can be picked from, as the second card lifts
    // 0.54 s after the first.
    _sequence = Tween::Sequence();
    if (discardPile->AllowDrop() && !canGin)
        _sequence.Call(this, [this] { hand->PlayDeadwoodWave(); });
    if (stockPick)
        _sequence.Call(this, [this] { stockPile->LiftHighestCard(); });
    if (stockPick && discardPick)
        _sequence.Interval(betweenPiles);
    if (discardPick)
        _sequence.Call(this, [this] { discardPile->LiftHighestCard(); });
    _sequence.Interval(rest).LinkTo(this).Loops(-1);
}

void MoveIndicationController::DemonstrateDrag(bool canGin) {
    const Vec3 toHand = hand->GetPosForCard(10), stock = stockPile->GetPosForCard(0),
               discard = discardPile->GetPosForCard(0);
    // The first case that applies wins. If neither pile allows a pick and the player can gin, no
    // move is shown.
    if (stockPile->AllowPick())
        PlayDragDrop(stock, toHand);
    else if (discardPile->AllowPick())
        PlayDragDrop(discard, toHand);
    else if (!canGin)
        PlayDragDrop(toHand, discard);
}

void MoveIndicationController::PlayDragDrop(Vec3 from, Vec3 to) {
    constexpr Vec3 outOfSight{-100000, 0, 0}; // a pause between two demonstrations
    const auto onScreen = [this](Vec3 place) { return Vec3(Vec2(mainCamera->WorldToScreen(place)), 0); };
    // Over the cards and below every dialog, as the pause menu.
    container->Get<TutorialHandController>()->PlayDragDrop(
        {{onScreen(from), onScreen(to)}, {outOfSight, outOfSight}},
        pauseMenu->GetComponentInParent<Canvas>()->EventCamera().Get());
}

}
