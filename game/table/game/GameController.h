#pragma once
#include "engine/draw/Mesh.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/interfaces/GameStages.h"
#include "game/table/players/ControllerBase.h"

namespace kivo {

class TableSpawnRoot;

// The turn loop: one controller for each seat, each ending its own turn.
class GameControllerBase : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override; // shows the room

    const std::vector<ControllerBase*>& Controllers() const { return controllers; }
    int ControllerCount() const { return static_cast<int>(controllers.size()); }
    ControllerBase* GetControllerByIndex(int index) const { return controllers.at(static_cast<std::size_t>(index)); }
    // These throw for a controller that isn't in the game.
    ControllerBase* GetController(int controllerId) const {
        return GetControllerByIndex(GetControllerIndex(controllerId));
    }
    int GetControllerIndex(int controllerId) const;
    int GetControllerId(const ControllerBase* controller) const;

    int GetCurrentControllerId() const { return currentTurnControllerId; } // whose turn it is or was last
    ControllerBase* GetCurrentController() const { return GetController(currentTurnControllerId); }
    void ScheduleNextController(int controllerId) { scheduledControllerIds.push_back(controllerId); }
    int GetNextControllerId(int controllerId) const;

    void ChangeTable(const std::shared_ptr<RoomViewPreset>& roomInfo);

protected:
    virtual void OnRoundEnded() = 0;
    virtual void OnGameWon(int controllerId) = 0;
    virtual void OnTurnDone(int controllerId) = 0;
    virtual void OnTurnBefore(int controllerId, bool isStartTurn) = 0;
    virtual void OnTurnAfter(int controllerId, bool isStartTurn) = 0;
    virtual bool MayTurnBegin() const = 0; // after another one

    void PreStartGame(int startControllerId);
    void ExecuteTurn(bool isStartTurn);

private:
    void AttachControllerDelegates(int index);
    void ShowRoom(const std::shared_ptr<RoomViewPreset>& room);

    std::vector<ControllerBase*> controllers;
    int currentTurnControllerId = 0;
    std::vector<int> scheduledControllerIds; // they take the next turns
    bool wasStartedBefore = false;
    GameSceneSetup* _gameSceneSetup = nullptr;
    TableSpawnRoot* _tableSpawnRoot = nullptr;
    MeshRenderer* _floorRenderer = nullptr;
};

// The game that is played in the scene "Game": its stages, its score and its winner. Whoever derives from it starts and
// ends the rounds.
class GameController : public GameControllerBase, public IGameStages {
public:
    void Inject(Container& c) override;
    void Start() override;

    Event<int, bool> OnControllerTurnBefore, OnControllerTurnAfter; // id, first turn of a round?
    Event<int> OnControllerTurnDone;
    Event<int, kivo::WinType> OnControllerWon;
    Event<> OnGamePreStarted;            // a round begins, nobody has moved yet
    Event<int, int, bool> OnGameStarted; // round number, first controller's id, first turn of a round?
    Event<> RoundEnded;

    // Begins a round in the next frame. A running round that is taken up again begins without a start turn.
    void StartGame(bool isStartTurn, int startController, int roundNo);
    void OnRoundEnded() override;
    void OnGameWon(int controllerId) override;
    void UpdateSeatPoints(std::vector<int> newPoints) { SeatPoints = std::move(newPoints); }

    kivo::GameStage CurrentGameStage() const override { return GameStage; }
    kivo::RoundStage CurrentRoundStage() const override { return RoundStage; }
    Event<int, kivo::WinType>& ControllerWon() override { return OnControllerWon; }

    kivo::GameStage GameStage = kivo::GameStage::CREATED;
    kivo::RoundStage RoundStage = kivo::RoundStage::OPENING;
    int WinnerControllerId = 0;
    kivo::WinType WinType = kivo::WinType::NORMAL;
    int TurnCount = 0;                    // of both players
    std::vector<int> SeatPoints;          // by seat; empty before anybody reported them
    int PointsOf(int controllerId) const; // 0 for unknown ones

protected:
    virtual void OnStart() {} // a frame after Start
    void OnTurnDone(int controllerId) override { OnControllerTurnDone.RaiseGuarded("end of a turn", controllerId); }
    void OnTurnBefore(int controllerId, bool isStartTurn) override;
    void OnTurnAfter(int controllerId, bool isStartTurn) override;
    bool MayTurnBegin() const override { return RoundStage == kivo::RoundStage::RUNNING; }

    GameLaunchSettings* gameLaunchSettings = nullptr;
};

}
