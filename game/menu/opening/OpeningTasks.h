#pragma once
#include "game/services/menu_queue/MenuTasks.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

class RoomPage;
class RoomPanel;
class TutorialState;

class BehaviourSetMainMenuClosestBetRoom : public BehaviourActionWithContainer {
public:
    explicit BehaviourSetMainMenuClosestBetRoom(bool findClosestBet);
};

// Once the player is logged in, opens the tournament or the arena in which a match has just ended.
class BehaviourSetMainMenuArenaTournament : public BehaviourTask {
public:
    void Inject(Container& c) override { scene = &c; }
    Result Tick(float deltaTime) override;

private:
    Container* scene = nullptr;
};

class BehaviourRunTutorial : public BehaviourTask, public IBehaviourTaskAllowMenuClicks {
public:
    BehaviourRunTutorial(TutorialStages stages, std::string name, bool waitForComplete, bool allowMenuClicks = false);
    void Inject(Container& c) override;
    void Begin() override;
    Result Tick(float deltaTime) override;

private:
    TutorialState* tutorialState = nullptr;
    TutorialStages tutorialStages;
    std::string tutorialName;
    bool waitForComplete;
};

// Goes to the page of a room that has just opened, and marks its button as new.
class ShowRoomAsNew : public BehaviourTask {
public:
    void Inject(Container& c) override;
    void Begin() override;
    Result Tick(float deltaTime) override;

protected:
    virtual Callback<> MarkOn(const RoomPage& page) const = 0; // none where the page hasn't the button
    virtual std::string RoomText() const = 0;

private:
    RoomPanel* betRoomsPanel = nullptr;
    Callback<> mark;
    float secondsLeft = 0;
};

class BehaviourShowBetRoomAsNew : public ShowRoomAsNew {
public:
    explicit BehaviourShowBetRoomAsNew(Shared<RoomInfoBet> room)
        : betRoom(std::move(room)) {}

private:
    Callback<> MarkOn(const RoomPage& page) const override;
    std::string RoomText() const override { return betRoom->ToString(); }
    Shared<RoomInfoBet> betRoom;
};

class BehaviourShowArenaRoomAsNew : public ShowRoomAsNew {
public:
    explicit BehaviourShowArenaRoomAsNew(Shared<RoomInfoArena> room)
        : arenaRoom(std::move(room)) {}

private:
    Callback<> MarkOn(const RoomPage& page) const override;
    std::string RoomText() const override { return arenaRoom->ToString(); }
    Shared<RoomInfoArena> arenaRoom;
};

}
