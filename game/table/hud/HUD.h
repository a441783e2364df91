#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class ControllerBase;
class DialogManager;
class GameController;
class GameLaunchSettings;
class HandCardsController;
struct IInGameAudioPlayer;
class NetworkGameDataProvider;
class PauseMenuPanel;
class PlayLogsStorage;
class PlayerUI;
struct SingleplayerGameData;

// Takes the pause button and the back key in place of the pause menu.
class IPauseMenuButtonHandler {
public:
    virtual ~IPauseMenuButtonHandler() = default;
    virtual void OnPauseMenuClick() = 0;
};

// What stands around the table on the screen: stake, round and goal above, the two seats, and the buttons.
class HUD : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnDestroy() override { PauseMenuButtonHandler.reset(); } // it may know this screen
    void OnEnable() override;
    void OnDisable() override;
    void Start() override;

    std::shared_ptr<IPauseMenuButtonHandler> PauseMenuButtonHandler;
    void ShowInfoText(const std::string& text);
    bool KeyDown(Key keycode) override;

    void UI_Pause();
    void UI_Shop();
    void UI_Sort();
    void UI_HowToPlay();

private:
    void AssignSeats();
    UserRepRef UserOf(ControllerBase* controller) const;
    void ShowRound(int roundNumber);

    Ref<PlayerUI> playerOne, playerTwo;
    Ref<SceneObject> howToPlayButton;
    Ref<Text> stakeText, goalText, roundText;
    Ref<CanvasGroup> startText; // with a text inside

    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    PauseMenuPanel* pauseMenu = nullptr;
    Ref<KeyInputHandler> keyInputHandler;
    HandCardsController* hand = nullptr;
    DialogManager* dialogManager = nullptr;
    IInGameAudioPlayer* audio = nullptr;
    NetworkGameDataProvider* network = nullptr;
    SingleplayerGameData* singleplayer = nullptr;
    UserRepStorage* localUser = nullptr;
    IPlayerPictures* pictures = nullptr;
    PlayLogsStorage* playLogs = nullptr;
};

}
