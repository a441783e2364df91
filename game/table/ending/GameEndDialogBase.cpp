#include "game/table/ending/GameEndDialogBase.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

static constexpr int keyPriority = 10;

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
}

void GameEndDialogBase::OnDestroy() {
    if (keyInputHandler) // a scene ends in any order
        keyInputHandler->RemoveListener(this);
}

// A profile or the store that was opened from here closes first.
bool GameEndDialogBase::KeyDown(Key keycode) {
    const Ref<IDialog> foremost = dialogs->ForemostDialog();
    const bool isCovered = foremost && foremost != GetComponent<IDialog>() && foremost->ShouldEscapeClose();
    return keycode == Key::Escape && !isCovered && OnBackPressed();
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
