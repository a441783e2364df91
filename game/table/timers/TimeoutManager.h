#pragma once
#include "engine/core/Container.h"
#include "game/table/interfaces/GameStages.h"

namespace kivo {

class GameController;
class GameLaunchSettings;
class TimeoutMultiClock;

// Drives the clock from the turn loop. A game without budgets has no timers.
class TimeoutManager : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void OnTurnAfter(int controllerId, bool isStartTurn);
    void OnTurnDone(int controllerId);
    void OnRoundEnded();
    void OnWon(int controllerId, WinType winType);

    TimeoutMultiClock* clock = nullptr;
    GameLaunchSettings* settings = nullptr;
    GameController* game = nullptr;
};

}
