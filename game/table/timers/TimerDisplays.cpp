/*
 * Turns the events of the clock and the turn loop into pictures and sound. TurnTimerController
 * shows whichever timer runs, while the classes built on LocalTimerWatcher filter by id and react
 * to the local player's timer. TurnSounds needs no clock and plays when a turn is done. Everything
 * subscribes in Start, so game and clock must have been injected by then.
 */
#include "game/table/timers/TimerDisplays.h"
#include "engine/motion/Tween.h"
#include "game/table/game/GameController.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/timers/TimeoutMultiClock.h"

namespace kivo {

KIVO_COMPONENT(TurnTimerController)
KIVO_COMPONENT(PlayerTurnCountdownTimer)
KIVO_COMPONENT(GameHardTimeoutSound)
KIVO_COMPONENT(TurnSounds)

static float Share(float left, float limit) {
    // A limit of 0 gives an empty bar instead of a division by zero. 7.5 of 30 seconds gives 0.25,
    // and time above the limit still gives 1.
    return limit > 0 ? std::clamp(left / limit, 0.0f, 1.0f) : 0;
}

// --- on the table

void TurnTimerController::Describe(Fields& f) {
    f("progress", progress).Required()("background", background).Required()("animator", animator).Required();
    f("softTimeoutColor", _softTimeoutColor)("softTimeoutBackgroundColor", _softTimeoutBackgroundColor);
    f("hardTimeoutColor", _hardTimeoutColor)("hardTimeoutBackgroundColor", _hardTimeoutBackgroundColor);
}

void TurnTimerController::Inject(Container& c) {
    c(game, clock);
}

void TurnTimerController::Start() {
    ShowPhase(false);
    game->OnControllerTurnBefore.Subscribe(this, [this](int id, bool) { OnTurnBefore(id); });
    game->RoundEnded.Subscribe(this, &TurnTimerController::Rest);
    game->OnControllerWon.Subscribe(this, [this](int, WinType) { Rest(); });
    // Refilling a budget raises this event, which brings the soft colours back for the next turn.
    // Comparing with exactly 0 works because the clock sets a used-up soft time to 0.
    clock->OnTimeoutChange.Subscribe(this, [this](int, float soft, float) { ShowPhase(soft == 0); });
    // Either kind of timeout means that the soft time is gone, so the flag is ignored.
    clock->OnTimeout.Subscribe(this, [this](int, bool) { ShowPhase(true); });
    clock->OnTimerUpdate.Subscribe(this, [this](int, float soft, float hard) { OnTimerUpdate(soft, hard); });
}

void TurnTimerController::OnTurnBefore(int controllerId) {
    // The controller at index 0 counts as the player's side, whatever its type.
    const bool player = controllerId == game->GetControllerByIndex(0)->ControllerId;
    animator->SetBool("PlayerTurn", player);
    animator->SetBool("OpponentTurn", !player);
    animator->SetBool("Show", true);
}

void TurnTimerController::Rest() {
    for (const char* state : {"PlayerTurn", "OpponentTurn", "Show"})
        animator->SetBool(state, false);
}

void TurnTimerController::ShowPhase(bool hard) {
    animator->SetBool("HardTimeout", hard);
    progress->SetColor(hard ? _hardTimeoutColor : _softTimeoutColor);
    background->SetColor(hard ? _hardTimeoutBackgroundColor : _softTimeoutBackgroundColor);
}

void TurnTimerController::OnTimerUpdate(float soft, float hard) {
    // One bar serves both budgets: once the soft time reaches 0 it jumps to the share of the hard
    // time, so 45 of 60 seconds left fills it to 0.75.
    progress->SetFillAmount(soft != 0 ? Share(soft, clock->SoftLimit) : Share(hard, clock->HardLimit));
}

// --- the local player's

void LocalTimerWatcher::Inject(Container& c) {
    c(game, clock);
}

void LocalTimerWatcher::Start() {
    // Takes the first ControllerUser, so that there is a local player even before a turn has
    // begun.
    for (ControllerBase* controller : game->Controllers())
        if (!assigned && dynamic_cast<ControllerUser*>(controller))
            assigned = controller;
    // With two users the assignment moves to whoever's turn begins; a controller of another type
    // leaves it alone. TurnBegins comes last, so overrides already see the new assignment.
    game->OnControllerTurnBefore.Subscribe(this, [this](int id, bool) {
        if (auto* user = dynamic_cast<ControllerUser*>(game->GetController(id)))
            assigned = user;
        TurnBegins();
    });
}

bool LocalTimerWatcher::IsLocal(int controllerId) const {
    return assigned && assigned->ControllerId == controllerId;
}

void PlayerTurnCountdownTimer::Describe(Fields& f) {
    f("hardTimeoutParent", hardTimeoutParent).Required()("softSlider", softSlider).Required();
    f("hardSlider", hardSlider).Required()("yourTurnBar", yourTurnBar).Required();
}

void PlayerTurnCountdownTimer::Start() {
    // The base finds the local player and follows the turns; without this call IsLocal would stay
    // false.
    LocalTimerWatcher::Start();
    yourTurnBar->alpha = 0;
    hardTimeoutParent->SetActive(false);
    clock->OnTimerStart.Subscribe(this, [this](int id, float, float) {
        if (!IsLocal(id))
            return;
        // The last turn may have ended on the reserve, so its bar is hidden until the soft time is
        // used up again.
        hardTimeoutParent->SetActive(false);
        FadeBar(1);
    });
    clock->OnTimerUpdate.Subscribe(this, [this](int id, float soft, float hard) {
        if (IsLocal(id))
            OnTimerUpdate(soft, hard);
    });
    clock->OnTimerStop.Subscribe(this, [this](int id, float, float) {
        if (IsLocal(id))
            FadeBar(0);
    });
}

void PlayerTurnCountdownTimer::OnTimerUpdate(float soft, float hard) {
    softSlider->SetNormalizedValue(Share(soft, clock->SoftLimit));
    if (soft > 0)
        return;
    // Reached on every update of the hard phase, and harmless when repeated.
    hardTimeoutParent->SetActive(true);
    hardSlider->SetNormalizedValue(Share(hard, clock->HardLimit));
}

void PlayerTurnCountdownTimer::FadeBar(float alpha) {
    // A stop and a start can follow each other within 0.2 seconds; without this, two fades would
    // pull at the same alpha.
    Tween::Kill(yourTurnBar);
    Tween::Fade(yourTurnBar, alpha, 0.2f);
}

void GameHardTimeoutSound::Start() {
    LocalTimerWatcher::Start();
    source = GetComponent<AudioSource>();
    game->OnControllerTurnAfter.Subscribe(this, [this](int, bool) { Stop(); });
    game->OnControllerWon.Subscribe(this, [this](int, WinType) { Stop(); });
    clock->OnTimerStop.Subscribe(this, [this](int, float, float) { Stop(); });
    clock->OnTimerUpdate.Subscribe(this, [this](int id, float soft, float) {
        // Updates arrive on every tick, so a source that is already playing is left alone;
        // otherwise the sound would start over each time.
        if (game->GameStage != GameStage::RUNNING || soft > 0 || !IsLocal(id) || source->IsPlaying())
            return;
        // Looping keeps the warning going until one of the events above, or the next turn, stops
        // it.
        source->loop = true;
        source->Play();
    });
}

void GameHardTimeoutSound::Stop() {
    source->Stop();
}

// --- the end of a turn

void TurnSounds::Inject(Container& c) {
    c(game);
}

void TurnSounds::Start() {
    // Compares addresses, so it asks whether both controllers share one type object. If they do,
    // neither counts as the opponent and every turn ends with doneSound.
    sameControllerTypes = &game->GetControllerByIndex(0)->Type() == &game->GetControllerByIndex(1)->Type();
    game->OnControllerTurnDone.Subscribe(this, &TurnSounds::OnTurnDone);
}

void TurnSounds::OnTurnDone(int controllerId) {
    const bool own = sameControllerTypes || dynamic_cast<ControllerUser*>(game->GetController(controllerId));
    (own ? doneSound : opponentDoneSound)->Play();
}

}
