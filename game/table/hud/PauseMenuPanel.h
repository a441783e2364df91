#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class DialogManager;
class GameController;
class GameLaunchSettings;
class SettingsService;
class Text;

// The menu over the table. Other features open it to show a conversation. Authored inactive.
class PauseMenuPanel : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    void Show();
    void ShowConversation(const UserRepRef& recipient);
    void ShowClubConversation();
    void Hide();
    bool IsShown() const { return isShown; }
    Event<bool> PauseVisibilityChanged;
    static void AskBeforeResigning(DialogManager& dialogs, Callback<> resign); // a stake is lost by it

    bool KeyDown(Key keycode) override;

    void UI_Resume(); // closes an open conversation, too
    void UI_Resign();
    void UI_HowToPlay();
    void UI_SoundEffects(bool on);
    void UI_Ambience(bool on);

private:
    struct SlidingPanel {
        Ref<RectTransform> panel;
        Vec2 hidden;
    };
    void HideAtSide(RectTransform& panel, bool right);
    void Slide(bool in);
    void Resign();

    Ref<CanvasGroup> group;
    Ref<Button> resignButton;
    Ref<Toggle> soundEffects, ambience;
    Ref<SceneObject> menu;  // gives way to an open conversation
    Ref<SceneObject> cover; // over all of it, until no press is under way that was meant for the table
    Ref<RectTransform> menuPanel;
    std::vector<SlidingPanel> slidingPanels;
    bool isShown = false, initialized = false;

    GameController* game = nullptr;
    Ref<KeyInputHandler> keyInputHandler;
    DialogManager* dialogManager = nullptr;
    SettingsService* settings = nullptr;
    IPauseMenuConversations* conversations = nullptr;
    IConversationPanels* conversationPanels = nullptr;
};

// On the pause menu's parent: nobody resigns from a game that is over.
class ClosePauseMenuOnWon : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("pauseMenu", pauseMenu).Required(); }
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<PauseMenuPanel> pauseMenu;
    GameController* game = nullptr;
    class GameWonEvtBroadcaster* gameWon = nullptr; // in network games
};

// Reminds a player whose turn it is while something covers the table.
class MyTurnIndicatorPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;
    void Update() override;

private:
    bool ShouldBlink() const;
    void Blink(bool on);

    Ref<CanvasGroup> group;
    Ref<Text> text;
    Ref<PauseMenuPanel> pauseMenu;
    float blinkDutaration = 1; // seconds
    bool isBlinking = false;
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    DialogManager* dialogManager = nullptr;
};

}
