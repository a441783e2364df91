#pragma once
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/table/ending/WinScreenParts.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class DialogManager;

// Tells how a game has ended and leads out of it; the back key leads to the menu.
class GameEndDialogBase : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;
    bool KeyDown(Key keycode) override;
    virtual bool OnBackPressed();
    void GoToMainMenu();

protected:
    void ShowResult(bool won, const std::string& header, WinnerSide side);

private:
    Ref<SceneObject> winContent, loseContent;
    Ref<WinScreenHeader> winScreenHeader;
    Ref<WinnerFrameOverlay> winnerFrameOverlay;
    Ref<KeyInputHandler> keyInputHandler;
    Ref<DialogManager> dialogs;
    SafeMainMenuSceneOpener* mainMenu = nullptr;
    double startTime = 0;
};

}
