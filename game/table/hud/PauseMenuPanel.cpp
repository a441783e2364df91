/*
 * Runs the menu over the table, closes it when the game is won, and blinks a reminder when it is
 * the player's turn behind a menu or dialog. Show and Hide flip isShown first, then fade the
 * group, slide the panels and raise PauseVisibilityChanged, so listeners already read the new
 * state. Each kills the other's fade, which lets the player reverse the menu halfway. The reminder
 * polls the game, the menu and the dialogs each frame instead of listening for events.
 */
#include "game/table/hud/PauseMenuPanel.h"
#include "engine/core/Scenes.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Text.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/LocText.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(PauseMenuPanel)
KIVO_COMPONENT(ClosePauseMenuOnWon)
KIVO_COMPONENT(MyTurnIndicatorPanel)

static constexpr float slideSeconds = 0.25f, pressUnderWay = 0.25f; // after that
static constexpr int pauseKeyPriority = 9;

void PauseMenuPanel::Describe(Fields& f) {
    f("group", group).Required()("resignButton", resignButton).Required()("menu", menu).Required();
    f("soundEffects", soundEffects).Required()("ambience", ambience).Required();
    f("menuPanel", menuPanel).Required()("cover", cover).Required();
    f("UI_Resume", &PauseMenuPanel::UI_Resume)("UI_Resign", &PauseMenuPanel::UI_Resign);
    f("UI_HowToPlay", &PauseMenuPanel::UI_HowToPlay);
    f("UI_SoundEffects", &PauseMenuPanel::UI_SoundEffects)("UI_Ambience", &PauseMenuPanel::UI_Ambience);
}

void PauseMenuPanel::Inject(Container& c) {
    c(game, keyInputHandler, dialogManager, settings, conversationPanels);
    // Registers the menu so that conversations can be opened through it. OnDestroy takes the
    // registration back, or a pointer to a destroyed menu would remain.
    conversationPanels->SetPauseMenuPanel(this);
}

void PauseMenuPanel::OnEnable() {
    keyInputHandler->AddListener(pauseKeyPriority, this);
    // The toggles are set without their event, since this only mirrors the stored settings and
    // must not count as a player's change.
    soundEffects->SetOnWithoutEvent(settings->SoundFXEnabled());
    ambience->SetOnWithoutEvent(settings->GameAmbienceSoundEnabled());
}

void PauseMenuPanel::OnDisable() {
    if (keyInputHandler) // a scene ends in any order
        keyInputHandler->RemoveListener(this);
}

void PauseMenuPanel::OnDestroy() {
    if (conversationPanels)
        conversationPanels->SetPauseMenuPanel({});
}

void PauseMenuPanel::Show() {
    // A second call while the menu is shown changes nothing and raises no event.
    if (std::exchange(isShown, true))
        return;
    SetActive(true);
    // Runs at the first showing only, and after SetActive, because the conversations can't be
    // found before the menu has woken. A repeat would add the same panels to slidingPanels again.
    if (!std::exchange(initialized, true)) {
        group->alpha = 0;
        conversations = GetComponentInChildren<IPauseMenuConversations>().Raw(); // it has come with the first waking
        HideAtSide(*menuPanel, false);
        if (conversations) {
            conversations->OpenChanged.Subscribe(this, [this](bool open) { menu->SetActive(!open); });
            HideAtSide(conversations->ListPanel(), true);
            HideAtSide(conversations->OpenPanel(), false);
        }
    }
    // Stops a Hide that is still under way, whose last step would deactivate the menu just opened.
    Tween::Kill(group);
    cover->SetActive(true);
    // The inner fade goes from 1 to 1 and serves as a timer: the cover goes 0.5 s after the call.
    // As a tween on the group, it ends with the same Kill as the visible fade.
    Tween::Fade(group, 1, slideSeconds).Ease(Ease::InSine).OnComplete(this, [this] {
        // The second half of a slow double click was meant for the table.
        Tween::Fade(group, 1, pressUnderWay).OnComplete(this, [this] { cover->SetActive(false); });
    });
    Slide(true);
    PauseVisibilityChanged.RaiseGuarded("pause menu", true);
}

// Moves a panel out by its own width and remembers that place for Slide. A panel 400 wide starts
// at x = -400 on the left or 400 on the right, and its y stays.
void PauseMenuPanel::HideAtSide(RectTransform& panel, bool right) {
    const float width = panel.GetRect().Width();
    const Vec2 hidden(right ? width : -width, panel.AnchoredPosition().y);
    panel.SetAnchoredPosition(hidden);
    slidingPanels.push_back({&panel, hidden});
}

void PauseMenuPanel::Hide() {
    if (!std::exchange(isShown, false))
        return;
    Tween::Kill(group);
    // The invisible menu stays active for another 0.25 s, so the object goes 0.5 s after the call.
    Tween::Fade(group, 0, slideSeconds).Ease(Ease::OutSine).OnComplete(this, [this] {
        // The second half of a slow double click isn't meant for the table.
        Tween::Fade(group, 0, pressUnderWay).OnComplete(this, [this] { SetActive(false); });
    });
    Slide(false);
    PauseVisibilityChanged.RaiseGuarded("pause menu", false);
}

void PauseMenuPanel::Slide(bool in) {
    for (const SlidingPanel& sliding : slidingPanels) {
        Tween::Kill(sliding.panel);
        // A shown panel rests at anchored position 0, 0, so its anchors decide where it stands.
        Tween::AnchoredPosition(sliding.panel, in ? Vec2(0) : sliding.hidden, slideSeconds)
            .Ease(in ? Ease::InSine : Ease::OutSine);
    }
}

void PauseMenuPanel::ShowConversation(const UserRepRef& recipient) {
    // Show has to come first, as the first showing is what fills in conversations.
    Show();
    if (conversations)
        conversations->OpenPrivateConversation(recipient);
}

void PauseMenuPanel::ShowClubConversation() {
    Show();
    if (conversations)
        conversations->OpenClubConversation();
}

bool PauseMenuPanel::KeyDown(Key keycode) {
    // During the fade-out the menu is still listening, but isShown is already false and it
    // declines the key.
    if (!isShown || keycode != Key::Escape)
        return false;
    UI_Resume();
    return true;
}

void PauseMenuPanel::UI_Resume() {
    if (conversations && conversations->IsOpen())
        conversations->Close();
    Hide();
}

void PauseMenuPanel::UI_Resign() {
    // Only a network game asks first and tells the game. Any other one goes straight to the main
    // menu.
    if (!dynamic_cast<INetworkGame*>(game))
        return Scenes::Load("MainMenu");
    AskBeforeResigning(*dialogManager, {this, &PauseMenuPanel::Resign});
}

void PauseMenuPanel::AskBeforeResigning(DialogManager& dialogs, Callback<> resign) {
    dialogs.CreateDialog<ConfirmationDialog>()->Set(LocText::CONFIRM_RESIGN_TITLE(), LocText::CONFIRM_RESIGN_TEXT(), {},
                                                    LocText::CANCEL_BUTTON(), std::move(resign),
                                                    LocText::RESIGN_BUTTON());
}

void PauseMenuPanel::Resign() {
    // Blocks a second resignation while the first is being handled. The reference cast below would
    // throw for a game that isn't a network game, but UI_Resign has checked that.
    resignButton->SetInteractable(false);
    dynamic_cast<INetworkGame&>(*game).Resign();
}

void PauseMenuPanel::UI_HowToPlay() {
    dialogManager->CreateDialog("UI/HowToPlayDialog");
}

void PauseMenuPanel::UI_SoundEffects(bool on) {
    settings->SetSoundFXEnabled(on);
}

void PauseMenuPanel::UI_Ambience(bool on) {
    settings->SetGameAmbienceSoundEnabled(on);
}

// --- the end of the game

void ClosePauseMenuOnWon::Inject(Container& c) {
    c(game).Optional(gameWon); // none in a lesson
}

void ClosePauseMenuOnWon::Start() {
    // Both events may come for the same win, and the second Hide then returns at once.
    const auto close = [this] { pauseMenu->Hide(); };
    game->OnControllerWon.Subscribe(this, close);
    if (gameWon)
        gameWon->OnGameWon.Subscribe(this, close);
}

// --- your turn

void MyTurnIndicatorPanel::Describe(Fields& f) {
    f("group", group).Required()("text", text).Required()("pauseMenu", pauseMenu).Required();
    f("blinkDutaration", blinkDutaration);
}

void MyTurnIndicatorPanel::Inject(Container& c) {
    c(game, settings, dialogManager);
}

void MyTurnIndicatorPanel::OnEnable() {
    group->alpha = 0;
}

void MyTurnIndicatorPanel::Start() {
    text->SetText(Translator::T(settings->IsMultiplayer() ? "YOUR_TURN_CLOCK_RUNS" : "YOUR_TURN")); // a lesson waits
}

void MyTurnIndicatorPanel::OnDisable() {
    // Also resets isBlinking, so that Update starts a fresh blink once the panel is enabled again.
    Blink(false);
}

void MyTurnIndicatorPanel::Update() {
    Blink(ShouldBlink());
}

bool MyTurnIndicatorPanel::ShouldBlink() const {
    // Needs a running round, the local player's turn, and something over the table: the pause menu
    // or at least one visible dialog.
    return game->RoundStage == RoundStage::RUNNING && dynamic_cast<ControllerUser*>(game->GetCurrentController()) &&
        (pauseMenu->IsShown() || dialogManager->VisibleDialogCount() > 0);
}

void MyTurnIndicatorPanel::Blink(bool on) {
    // Update calls this every frame, so only a change may pass. Otherwise the fade would be killed
    // and restarted each frame and hardly move.
    if (std::exchange(isBlinking, on) == on)
        return;
    Tween::Kill(group);
    if (on)
        Tween::Fade(group, 1, blinkDutaration).Ease(Ease::InOutSine).Loops(-1, LoopType::Yoyo);
    else
        Tween::Fade(group, 0, 0.5f).Ease(Ease::OutSine);
}

}
