/*
 * Drives the turns of a game and keeps its stages, winner and points. StartGame begins a round in
 * the next frame, and ExecuteTurn lets the current controller think. When that controller triggers
 * the end of its turn, the callback attached here picks the next one and executes its turn, until
 * the round stage is no longer RUNNING. Listeners are told through events along the way.
 */
#include "game/table/game/GameController.h"
#include "game/foundation/audio/MusicManager.h"
#include "game/table/game/TableSpawnRoot.h"

namespace kivo {

void GameControllerBase::Inject(Container& c) {
    c(controllers, _gameSceneSetup).WithId(_tableSpawnRoot, "TableSpawnRoot").WithId(_floorRenderer, "FloorRenderer");
}

void GameControllerBase::Start() {
    ShowRoom(_gameSceneSetup->Room());
}

void GameControllerBase::ShowRoom(const std::shared_ptr<RoomViewPreset>& room) {
    _tableSpawnRoot->SetTable(room->GetTableTemplate(), room->GetMainTableMaterial());
    _floorRenderer->SetSharedMaterial(room->GetFloorMaterial());
}

void GameControllerBase::ChangeTable(const std::shared_ptr<RoomViewPreset>& roomInfo) {
    _tableSpawnRoot->PlayTableSwitchAnimation();
    ShowRoom(roomInfo);
}

template <class Wanted> static int IndexOf(const std::vector<ControllerBase*>& controllers, Wanted wanted) {
    const auto found = std::find_if(controllers.begin(), controllers.end(), wanted);
    // An unknown controller is an error here and not an index of -1, so callers can use the result
    // unchecked.
    if (found == controllers.end())
        throw std::logic_error("Controller couldn't be found.");
    return static_cast<int>(found - controllers.begin());
}

int GameControllerBase::GetControllerIndex(int controllerId) const {
    return IndexOf(controllers, [&](const ControllerBase* c) { return c->ControllerId == controllerId; });
}

int GameControllerBase::GetControllerId(const ControllerBase* controller) const {
    return GetControllerByIndex(IndexOf(controllers, [&](const ControllerBase* c) { return c == controller; }))
        ->ControllerId;
}

// Scheduled ids come before the seating order and are only looked at, not removed; ExecuteTurn
// removes them. Otherwise the order wraps around: with two controllers, index 1 leads to (1 + 1) %
// 2 = 0.
int GameControllerBase::GetNextControllerId(int controllerId) const {
    if (!scheduledControllerIds.empty())
        return scheduledControllerIds.front();
    return GetControllerByIndex((GetControllerIndex(controllerId) + 1) % ControllerCount())->ControllerId;
}

void GameControllerBase::PreStartGame(int startControllerId) {
    // The callbacks are attached in the first round only; later rounds reuse them and just set who
    // begins.
    if (!std::exchange(wasStartedBefore, true))
        for (int index = 0; index < ControllerCount(); ++index)
            AttachControllerDelegates(index);
    currentTurnControllerId = startControllerId;
}

void GameControllerBase::AttachControllerDelegates(int index) {
    ControllerBase* controller = GetControllerByIndex(index);
    const int id = controller->ControllerId;
    controller->TriggerWin = Callback<>(this, [this, id] { OnGameWon(id); });
    controller->TriggerTurnDone = Callback<>(this, [this, id] {
        // Raised before the check below, so that a listener that ends the round here also prevents
        // the next turn.
        OnTurnDone(id);
        // The opponent's last move may still have been on its way when the round ended.
        if (!MayTurnBegin())
            return;
        currentTurnControllerId = GetNextControllerId(id);
        ExecuteTurn(false);
    });
}

void GameControllerBase::ExecuteTurn(bool isStartTurn) {
    // Kept in a local because a controller may end its turn within StartThink, which already moves
    // currentTurnControllerId on. The after-event still has to name this turn's controller.
    const int id = currentTurnControllerId;
    // A scheduled id is used up when its turn comes: with 2 and 1 waiting, the turn of 2 leaves 1.
    // If someone else takes the turn, the queue stays as it is.
    if (!scheduledControllerIds.empty() && scheduledControllerIds.front() == id)
        scheduledControllerIds.erase(scheduledControllerIds.begin());
    OnTurnBefore(id, isStartTurn);
    GetController(id)->StartThink();
    OnTurnAfter(id, isStartTurn);
}

// --- GameController

void GameController::Inject(Container& c) {
    GameControllerBase::Inject(c);
    c(gameLaunchSettings);
}

void GameController::Start() {
    GameControllerBase::Start();
    if (const Ref<MusicManager> music = MusicManager::Instance())
        music->StopMusic();
    RunNextFrame(Callback<>(this, [this] { OnStart(); }));
}

void GameController::StartGame(bool isStartTurn, int startController, int roundNo) {
    RunNextFrame(Callback<>(this, [=, this] {
        // The stages must be RUNNING before the first turn, or a controller that finishes at once
        // would find MayTurnBegin false and the round would stand still. OnGameStarted follows
        // only after that turn was begun.
        GameStage = kivo::GameStage::RUNNING;
        RoundStage = kivo::RoundStage::RUNNING;
        PreStartGame(startController);
        OnGamePreStarted.RaiseGuarded("beginning of a round");
        ExecuteTurn(isStartTurn);
        OnGameStarted.RaiseGuarded("beginning of a round", roundNo, startController, isStartTurn);
    }));
}

void GameController::OnRoundEnded() {
    RoundStage = kivo::RoundStage::SUMMARY;
    RoundEnded.RaiseGuarded("end of a round");
}

// Winner and stages are set before the event, so listeners can read them from the game. The
// SUMMARY stage also keeps a turn that ends late from starting another.
void GameController::OnGameWon(int controllerId) {
    WinnerControllerId = controllerId;
    WinType = kivo::WinType::NORMAL;
    GameStage = kivo::GameStage::DONE;
    RoundStage = kivo::RoundStage::SUMMARY;
    OnControllerWon.RaiseGuarded("end of a game", controllerId, WinType);
}

void GameController::OnTurnBefore(int controllerId, bool isStartTurn) {
    ++TurnCount;
    OnControllerTurnBefore.RaiseGuarded("beginning of a turn", controllerId, isStartTurn);
}

void GameController::OnTurnAfter(int controllerId, bool isStartTurn) {
    OnControllerTurnAfter.RaiseGuarded("beginning of a turn", controllerId, isStartTurn);
}

int GameController::PointsOf(int controllerId) const {
    const int seat = gameLaunchSettings->GetSeatIdByControllerId(controllerId);
    // A seat outside the reported points counts as 0, so with SeatPoints still empty even seat 0
    // gets 0.
    return seat >= 0 && seat < static_cast<int>(SeatPoints.size()) ? SeatPoints[static_cast<std::size_t>(seat)] : 0;
}

}
