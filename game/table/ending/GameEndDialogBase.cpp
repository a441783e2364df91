#include "game/table/ending/GameEndDialogBase.h"
#include "engine/core/Time.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

static constexpr int keyPriority = 10;
static constexpr double surprisingSeconds = 1;

void GameEndDialogBase::Describe(Fields& f) {
    f("winContent", winContent).Required()("loseContent", loseContent).Required();
    f("winScreenHeader", winScreenHeader).Required()("winnerFrameOverlay", winnerFrameOverlay).Required();
    f("GoToMainMenu", &GameEndDialogBase::GoToMainMenu);
}

void GameEndDialogBase::Inject(Container& c) {
    c(keyInputHandler, dialogs, mainMenu);
}

void GameEndDialogBase::Start() {
    keyInputHandler->AddListener(keyPriority, this);
    startTime = Time::UnscaledNow();
}

void GameEndDialogBase::OnDestroy() {
    if (keyInputHandler) // a scene ends in any order
        keyInputHandler->RemoveListener(this);
}

// A profile or the store that was opened from here closes first. A key that was meant for what lay here a moment ago,
// when the opponent gave up, does nothing: the result would be gone unseen.
bool GameEndDialogBase::KeyDown(Key keycode) {
    const Ref<IDialog> foremost = dialogs->ForemostDialog();
    const bool isCovered = foremost && foremost != GetComponent<IDialog>() && foremost->ShouldEscapeClose();
    const bool isSurprise = Time::UnscaledNow() < startTime + surprisingSeconds;
    return keycode == Key::Escape && !isCovered && (isSurprise || OnBackPressed());
}

bool GameEndDialogBase::OnBackPressed() {
    GoToMainMenu();
    return true;
}

void GameEndDialogBase::GoToMainMenu() {
    mainMenu->OpenMainMenuOrAuthSceneIfNotAuthenticated();
}

void GameEndDialogBase::ShowResult(bool won, const std::string& header, WinnerSide side) {
    winContent->SetActive(won);
    loseContent->SetActive(!won);
    winScreenHeader->Set(won, header);
    winnerFrameOverlay->SetWinnerSide(side);
}

}
