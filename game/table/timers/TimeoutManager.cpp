/*
 * Translates the game's turn events into calls on the clock. Initialize reads the budgets, adds a
 * timer for each controller and subscribes the handlers. A finished turn refills the soft budget,
 * and only the end of a round refills the hard one.
 */
#include "game/table/timers/TimeoutManager.h"
#include "game/table/game/GameController.h"
#include "game/table/timers/TimeoutMultiClock.h"

namespace kivo {

void TimeoutManager::Inject(Container& c) {
    c(clock, settings, game);
}

void TimeoutManager::Initialize() {
    const auto& config = settings->NetworkGameConfig;
    const float soft = config ? static_cast<float>(config->SoftTimeoutSecs) : 0;
    const float hard = config ? static_cast<float>(config->HardTimeoutSecs) : 0;
    // One budget is enough: with 30 and 0 the timers still run.
    if (soft == 0 && hard == 0)
        return;
    // Must precede AddTimer, which copies the limits into the new timer.
    clock->SetTimeoutLimits(soft, hard);
    for (const ControllerBase* controller : game->Controllers())
        clock->AddTimer(controller->ControllerId);
    game->OnControllerTurnAfter.Subscribe(this, &TimeoutManager::OnTurnAfter);
    game->OnControllerWon.Subscribe(this, &TimeoutManager::OnWon);
    game->OnControllerTurnDone.Subscribe(this, &TimeoutManager::OnTurnDone);
    game->RoundEnded.Subscribe(this, &TimeoutManager::OnRoundEnded);
}

void TimeoutManager::OnTurnAfter(int controllerId, bool) {
    clock->StartTimer(controllerId);
}

void TimeoutManager::OnTurnDone(int controllerId) {
    // Stopping first lets the stop event report the time that was really left, not the refilled
    // budget.
    clock->StopTimer();
    clock->ResetSoftTimeout(controllerId);
}

void TimeoutManager::OnRoundEnded() {
    clock->StopTimer();
    for (const ControllerBase* controller : game->Controllers()) {
        clock->ResetHardTimeout(controller->ControllerId);
        clock->ResetSoftTimeout(controller->ControllerId);
    }
}

void TimeoutManager::OnWon(int, WinType) {
    clock->StopTimer();
}

}
