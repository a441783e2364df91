#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/tutorial/engine/TutorialState.h"

namespace kivo {

void FirstTimeUserExperienceStarter::Inject(Container& c) {
    c(tutorialState, localStatsService);
    container = &c;
}

bool FirstTimeUserExperienceStarter::FinishedInGameTutorial() const {
    return localStatsService->Stats().TutorialFinished > 0;
}
bool FirstTimeUserExperienceStarter::FinishedMainMenuTutorial() const {
    return localStatsService->Stats().MenuTutorialFinished > 0;
}

void FirstTimeUserExperienceStarter::StartGameTutorial() {
    tutorialState->SetTutorialStages(GetFirstGameTutorial(), "GameFirst");
}

}
