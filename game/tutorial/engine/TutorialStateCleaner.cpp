/*
 * Removes the hostess, hand, arrow and darkness of a tutorial and brings the music back to its
 * standard snapshot. Clean leaves the queue of steps alone; BreakOff and ClearTutorialOnInitialize
 * empty it first, so that whatever the cancelled step still does to these widgets comes before the
 * tidying.
 */
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "engine/core/Scenes.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/widgets/HostessUI.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

void TutorialStateCleaner::Clean() {
    container->Get<HostessUI>()->Hide();
    container->Get<TutorialHandController>()->Stop();
    container->Get<TutorialArrowController>()->Stop();
    container->Get<TutorialBackgroundAreaFade>()->Hide();

    const auto* resources = container->Get<TutorialResources>();
    auto* audio = container->Get<GameAudioMixerGroupsData>();
    // Only the low tutorial music is undone. If another snapshot was the last one asked for, it
    // stays.
    if (audio->LastTransitionSnapshot == resources->tutorialLowMusic)
        audio->Transition(resources->standardMusic, 1);
}

void TutorialStateCleaner::BreakOff() {
    container->Get<TutorialState>()->ClearTutorialStages();
    Clean();
}

void TutorialStateCleaner::OpenMenu() {
    container->Get<SafeMainMenuSceneOpener>()->OpenMainMenuOrAuthSceneIfNotAuthenticated();
}

void ClearTutorialOnInitialize::Inject(Container& c) {
    c(tutorialState, tutorialStateCleaner, dialogManager);
}

void ClearTutorialOnInitialize::Initialize() {
    tutorialState->ClearTutorialStages();
    tutorialStateCleaner->Clean();
    dialogManager->EscCloseDialogs = true;
}

}
