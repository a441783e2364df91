/*
 * Runs the action given to Show when the skip button is clicked, and in debug settings offers a
 * second button that marks the tutorials as finished and leaves for the menu.
 */
#include "game/tutorial/widgets/TutorialSkipButton.h"
#include "engine/core/Container.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"

namespace kivo {

KIVO_COMPONENT(TutorialSkipButton)

void TutorialSkipButton::Describe(Fields& f) {
    f("skipButton", skipButton).Required()("skipAllButton", skipAllButton).Required();
    f("skipAllRoot", skipAllRoot).Required();
}

void TutorialSkipButton::Inject(Container& c) {
    c(localStatsService, tutorialStateCleaner);
}

void TutorialSkipButton::Start() {
    skipButton->OnClick(this, &TutorialSkipButton::OnSkipClick);
    const bool testing = DebugSwitches::Current().DebugConsoleInitialized || Device::Current().isDebugBuild;
    skipAllRoot->SetActive(testing);
    if (testing)
        skipAllButton->OnClick(this, &TutorialSkipButton::OnSkipAllClick);
    // Show may come before Start; isShown remembers it, so the button isn't switched off again
    // here.
    SetActive(isShown);
}

void TutorialSkipButton::Show(Callback<> action) {
    onClick = std::move(action);
    isShown = true;
    SetActive(true);
}

void TutorialSkipButton::Hide() {
    // Drops the action too, so whatever it holds on to isn't kept while the button is hidden.
    onClick = {};
    isShown = false;
    SetActive(false);
}

void TutorialSkipButton::OnSkipAllClick() {
    // The flags are set before leaving, so they already count as finished when the menu is asked
    // for.
    localStatsService->Modify([](LocalStats& stats) {
        stats.TutorialFinished = 1;
        stats.MenuTutorialFinished = 1;
    });
    tutorialStateCleaner->LeaveForMenu();
}

}
