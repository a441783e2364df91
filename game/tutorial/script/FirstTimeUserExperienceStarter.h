#pragma once
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

class LocalStatsService;
class TutorialState;

// Teaches a new player by a first game, and knows which of the lessons for newcomers are done. One in each scene.
class FirstTimeUserExperienceStarter {
public:
    void Inject(Container& c);
    bool FinishedInGameTutorial() const;
    bool FinishedMainMenuTutorial() const;

    void StartGameTutorial(); // opens the card table for a first game with the scripted opponent

private:
    TutorialStages GetFirstGameTutorial() const;

    TutorialState* tutorialState = nullptr;
    LocalStatsService* localStatsService = nullptr;
    Container* container = nullptr; // the resources are loaded when first needed
};

}
