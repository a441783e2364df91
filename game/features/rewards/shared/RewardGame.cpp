/*
 * Runs reward games one at a time inside a dialog. Show prepares a game, subscribes to its events
 * and fades it in; the game reports its progress through these, and the dialog answers with the
 * loading panel, the close buttons, the next game or its own closing. Begin marks the point from
 * which the game can't be left. isClosing is shared by the ways out, so that closing is started
 * once and no further game follows.
 */
#include "game/features/rewards/shared/RewardGame.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// Beside an animator, for the events of its clips.
class ClipSounds : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("PlaySound", &ClipSounds::PlaySound); }
    void PlaySound(AssetRef<AudioUnit> sound) { sound->Play(); }
};

KIVO_COMPONENT(ClipSounds)

void RewardGame::Describe(Fields& f) {
    f("animator", animator).Required();
}

void RewardGame::Inject(Container& c) {
    flights.Inject(c);
}

void RewardGame::SetClosing(bool showButton, bool allowed) {
    showCloseButton = showButton;
    allowClosing = allowed;
    InterfaceStateChange.Raise();
}

void RewardGame::Begin() {
    // Set before SetClosing, whose event makes the dialog read HasBegun to switch off closing by
    // the back key.
    hasBegun = true;
    SetClosing(showCloseButton, false);
    flights.HoldCoins();
}

void RewardGame::Fail() {
    // Counters go on before the event, which makes the dialog close.
    flights.Release();
    Failed.Raise();
}

// Ends at once if the animator isn't in the state when this is called, so the state must have been
// entered before.
Routine RewardGame::StateEnded(std::string state) {
    while (animator->IsInState(state))
        co_await NextFrame();
}

void RewardGame::FadeIn() {
    SetActive(true);
    animator->Play("FadeIn");
}

void RewardGame::FadeOut() {
    // A game that isn't active has nothing to fade and goes at once.
    if (!IsActiveAndEnabled())
        return Owner().Destroy();
    // Ends the game's own routines, so none of them plays another animation over the fade.
    StopRoutines();
    StartRoutine(Leave());
}

Routine RewardGame::Leave() {
    animator->Play("FadeOut");
    co_await Until([this] { return animator->NormalizedTime() >= 1; });
    Owner().Destroy();
}

void RewardGameDialog::Describe(Fields& f) {
    f("dialog", dialog).Required()("loadingGroup", loadingGroup).Required()("gamesParent", gamesParent).Required();
    f("closeButton", closeButton).Required()("clickOutsideButton", clickOutsideButton).Required();
}

void RewardGameDialog::Inject(Container& c) {
    instantiator = &c;
    c(frameRateControl, dialogManager, keys);
}

void RewardGameDialog::Awake() {
    closeButton->OnClick(this, &RewardGameDialog::RequestClose);
    clickOutsideButton->OnClick(this, &RewardGameDialog::RequestClose);
    // Also covers a dialog that was closed by other means than Close.
    dialog->OnQuit.Subscribe(this, [this] {
        isClosing = true;
        OnClosing();
    });
    keys->AddListener(10, this);
}

void RewardGameDialog::Update() {
    // Asked for anew in each frame, so the high rate lasts as long as the dialog and runs out soon
    // after.
    frameRateControl->BurstToHighFPS(0.1f);
}

// While a game is played, the back key neither leaves it nor reaches what lies behind.
bool RewardGameDialog::KeyDown(Key keycode) {
    return keycode == Key::Escape && !dialog->AutoEscapeClose && dialogManager->ForemostDialog() == dialog;
}

void RewardGameDialog::Show(const Ref<RewardGame>& game) {
    const bool isFirst = !current;
    if (current)
        current->FadeOut();
    current = game;
    // No next game, or one whose prizes can't be loaded, ends the dialog.
    if (!game || !game->Prepare())
        return Close();

    game->InterfaceStateChange.Subscribe(this, &RewardGameDialog::UpdateInterface);
    game->Requested.Subscribe(this, &RewardGameDialog::ShowLoadingPanel);
    game->Failed.Subscribe(this, &RewardGameDialog::Close);
    game->Started.Subscribe(this, [this] {
        HideLoadingPanel();
        OnGameStarted();
    });
    game->Complete.Subscribe(this, [this] {
        if (!isClosing)
            Show(CreateNext());
    });
    // Needed here because changes raised during Prepare came before the subscription.
    UpdateInterface();
    HideLoadingPanel();
    if (isFirst)
        game->FadeIn();
    else
        RunAfter(PauseBetweenGames(), {game.Get(), &RewardGame::FadeIn});
    OnGameShown.Raise();
}

void RewardGameDialog::UpdateInterface() {
    closeButton->SetActive(current->ShowCloseButton());
    closeButton->SetInteractable(current->AllowClosing());
    clickOutsideButton->SetInteractable(current->AllowClosing());
    dialog->AutoEscapeClose = !current->HasBegun();
}

// An answer within half a second never shows it.
void RewardGameDialog::ShowLoadingPanel() {
    // Stops a hide that is still fading, which would work against this fade.
    Tween::Kill(loadingGroup);
    loadingGroup->SetActive(true);
    Tween::Fade(loadingGroup, 1, 0.3f).Delay(0.5f);
}

void RewardGameDialog::HideLoadingPanel() {
    Tween::Kill(loadingGroup);
    Tween::Fade(loadingGroup, 0, 0.3f).OnComplete(this, [this] { loadingGroup->SetActive(false); });
}

void RewardGameDialog::RequestClose() {
    if (isClosing)
        return;
    // The game may ask the player first and call back later, or not at all.
    if (current)
        current->ConfirmClose({this, &RewardGameDialog::Close});
    else
        Close();
}

void RewardGameDialog::Close() {
    // Closes once, and in the next frame, when the game's event or the Show that led here has
    // returned.
    if (!std::exchange(isClosing, true))
        RunNextFrame([this] { dialog->CloseDialog(); });
}

}
