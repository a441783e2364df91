/*
 * Starts the first lesson and answers from the counters stored on the device whether a lesson is
 * done. Opening the tutorial scene is enough: its component asks the starter for the lesson, which
 * builds the steps and hands them to the tutorial state to be played.
 */
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/tutorial/engine/TutorialState.h"

namespace kivo {

void FirstTimeUserExperienceStarter::Inject(Container& c) {
    c(tutorialState, localStatsService);
    container = &c;
}

// Leaving early counts as well, because quitting the tutorial raises the same counter as playing
// it to the end.
bool FirstTimeUserExperienceStarter::FinishedInGameTutorial() const {
    return localStatsService->Stats().TutorialFinished > 0;
}
bool FirstTimeUserExperienceStarter::FinishedMainMenuTutorial() const {
    return localStatsService->Stats().MenuTutorialFinished > 0;
}

void FirstTimeUserExperienceStarter::StartGameTutorial() {
    tutorialState->SetTutorialStages(GetFirstGameTutorial(), "GameFirst");
}

// The scene "Tutorial": whoever opens it gets the first lesson, at the card table.
class TutorialSceneStarter : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(starter); }
    void Start() override { starter->StartGameTutorial(); }

private:
    FirstTimeUserExperienceStarter* starter = nullptr;
};
KIVO_COMPONENT(TutorialSceneStarter)

}
