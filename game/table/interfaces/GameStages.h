#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Enum.h"

namespace kivo {

KIVO_ENUM(GameStage, CREATED, RUNNING, DONE)
KIVO_ENUM(RoundStage, OPENING, RUNNING, SUMMARY)
KIVO_ENUM(WinType, NORMAL)

// What the things on the table want to know of the game that is played with them. The game controller offers it.
class IGameStages {
public:
    virtual ~IGameStages() = default;
    virtual GameStage CurrentGameStage() const = 0;
    virtual RoundStage CurrentRoundStage() const = 0; // cards can be touched while it is RUNNING
    virtual Event<int, WinType>& ControllerWon() = 0; // the winner's controller id
};

}
