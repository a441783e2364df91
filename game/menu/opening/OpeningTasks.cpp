/*
 * Tasks that the opening steps put into the menu's queue: they switch the menu to a room, start a
 * lesson or mark a room as new. Begin does the one-time work, and Tick returns RUNNING for as long
 * as the queue should wait. ShowRoomAsNew holds the search and the timing for both kinds of room,
 * while its subclasses only say which button on a page is meant.
 */
#include "game/menu/opening/OpeningTasks.h"

#include "game/features/competition/arena/ArenaButton.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/menu/MainMenuUI.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/tutorial/engine/TutorialState.h"

namespace kivo {

// The flag is copied when the task is built, so changing it afterwards has no effect; the menu is
// looked up when the action runs.
BehaviourSetMainMenuClosestBetRoom::BehaviourSetMainMenuClosestBetRoom(bool findClosestBet)
    : BehaviourActionWithContainer(
          [findClosestBet](Container& scene) { scene.Get<MainMenuUI>()->ShowBetRooms(findClosestBet); }) {}

BehaviourTask::Result BehaviourSetMainMenuArenaTournament::Tick(float) {
    if (!scene->Get<AuthenticationManager>()->IsAuthenticated())
        return Result::RUNNING;
    // A tournament result goes before an arena result. The arena opens only if the current room is
    // of the group last played in; otherwise the task succeeds and leaves the menu as it is.
    const ArenaData& arena = scene->Get<ArenaDataProvider>()->Data;
    if (scene->Get<TournamentDataProvider>()->Data.HasLastMatchResult)
        scene->Get<MainMenuUI>()->ShowTournaments();
    else if (arena.HasLastMatchResult && arena.RoomInfoArena && arena.RoomInfoArena->GroupId == arena.LastMatchGroupId)
        scene->Get<MainMenuUI>()->ShowArena(arena.RoomInfoArena);
    return Result::SUCCESS;
}

BehaviourRunTutorial::BehaviourRunTutorial(TutorialStages stages, std::string name, bool waitForComplete,
                                           bool allowMenuClicks)
    : tutorialStages(std::move(stages))
    , tutorialName(std::move(name))
    , waitForComplete(waitForComplete) {
    AllowMenuClicks = allowMenuClicks;
}

void BehaviourRunTutorial::Inject(Container& c) {
    c(tutorialState);
}

void BehaviourRunTutorial::Begin() {
    // Moves the stages out, so one task can start its lesson only once.
    tutorialState->SetTutorialStages(std::move(tutorialStages), tutorialName);
}

BehaviourTask::Result BehaviourRunTutorial::Tick(float) {
    // Without waitForComplete the task ends on its first Tick while the lesson goes on.
    return waitForComplete && tutorialState->HasSteps() ? Result::RUNNING : Result::SUCCESS;
}

void ShowRoomAsNew::Inject(Container& c) {
    c(betRoomsPanel);
}

void ShowRoomAsNew::Begin() {
    const std::vector<Ref<RoomPage>>& pages = betRoomsPanel->RoomPages();
    for (int page = 0; page < std::ssize(pages); ++page) {
        mark = MarkOn(*pages[page]);
        if (!mark)
            continue;
        // Turning to another page earns a second's wait before the mark appears. On the current
        // page secondsLeft stays 0 and the first Tick marks the button.
        if (page != betRoomsPanel->CurrentPage()) {
            betRoomsPanel->SetPage(page, false);
            secondsLeft = 1;
        }
        return;
    }
    Log::Error("Button not found for: " + RoomText());
}

BehaviourTask::Result ShowRoomAsNew::Tick(float deltaTime) {
    if ((secondsLeft -= deltaTime) > 0)
        return Result::RUNNING;
    mark();
    return Result::SUCCESS;
}

Callback<> BehaviourShowBetRoomAsNew::MarkOn(const RoomPage& page) const {
    // Group and bet must both match here, whereas an arena is found by its group alone.
    for (const Ref<BetRoomButton>& button : page.GetComponentsInChildren<BetRoomButton>(true))
        if (button->GroupId() == betRoom->GroupId && button->BetId() == betRoom->BetId)
            return {button.Get(), &BetRoomButton::MarkAsNew};
    return {};
}

Callback<> BehaviourShowArenaRoomAsNew::MarkOn(const RoomPage& page) const {
    for (const Ref<ArenaButton>& button : page.GetComponentsInChildren<ArenaButton>(true))
        if (button->GroupId() == arenaRoom->GroupId)
            return {button.Get(), &ArenaButton::MarkAsNew};
    return {};
}

}
