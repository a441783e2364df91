/*
 * Holds three small lobby components that lead the player to a dialog, a store page or a hint. The
 * two button components only connect clicks in Start. The speech cloud runs a loop instead: it
 * waits, looks whether a dialog or a queued sequence is in the way, and tries again until it can
 * fade in. A click or a timer then ends the showing. Whether a hint was shown is kept in the
 * player prefs, so it outlasts the scene.
 */
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

// The page before the rooms: games with friends, by code, the rules, and our other card game.
class ExtraModesPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("playWithFriendsButton", playWithFriendsButton).Required()("customGameButton", customGameButton).Required();
        f("tutorialButton", tutorialButton).Required()("tollanderButton", tollanderButton).Required();
        f("tollanderStorePage", tollanderStorePage).Required();
    }
    void Inject(Container& c) override { c(dialogManager); }
    void Start() override {
        playWithFriendsButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/PlayWithFriendsDialog"); });
        customGameButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/CodeJoinDialog"); });
        tutorialButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/HowToPlayDialog"); });
        tollanderButton->OnClick(this, [this] { KivoUrlOpener::Open(tollanderStorePage); });
    }

private:
    Ref<Button> playWithFriendsButton, customGameButton, tutorialButton, tollanderButton;
    std::string tollanderStorePage;
    Ref<DialogManager> dialogManager;
};
KIVO_COMPONENT(ExtraModesPage)

// On a button: the rules, as long as the player is a beginner.
class HowToPlayMiniButton : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(userRepStorage, dialogManager); }
    void Start() override {
        // The limit is inclusive: level 6 still shows the button, level 7 hides it. The level is
        // read in Start only, so a level gained later doesn't hide a button that has already
        // started.
        constexpr int lastBeginnersLevel = 6;
        SetActive(userRepStorage->UserRepData()->Level <= lastBeginnersLevel);
        GetComponent<Button>()->OnClick(this, [this] { dialogManager->CreateDialog("UI/HowToPlayDialog"); });
    }

private:
    UserRepStorage* userRepStorage = nullptr;
    Ref<DialogManager> dialogManager;
};
KIVO_COMPONENT(HowToPlayMiniButton)

// A hint that shows for some seconds, once nothing else asks for the player's attention.
class PopupSpeechCloud : public KivoBehaviour {
public:
    enum class Id { BoardForWins };
    enum class Behaviour { ShowOnce, ShowEachTime };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(userRepStorage, dialogManager, sequenceRunner); }
    void Start() override { TryShow(_initialDelay); }

    // The key is built from the enum's number, so BoardForWins gives "ot_sc_0". New ids belong at
    // the end, or stored flags would count for other hints.
    static std::string GetPrefsKey(Id id) { return "ot_sc_" + std::to_string(static_cast<int>(id)); }
    static bool WasShown(Id id) { return KivoPlayerPrefs::GetBool(GetPrefsKey(id)); }

    void TryShow(float delay) {
        // Below the level no timer is started, so nothing looks again until the next call.
        if (userRepStorage->UserRepData()->Level < _requiredLvlToShow)
            return;
        if (_behaviour == Behaviour::ShowOnce && WasShown(_id))
            return _cloud->SetActive(false);
        // The check for dialogs comes after the delay, not before it. Each retry goes through
        // TryShow, so level and flag are tested again, and a hint with the same id that was shown
        // meanwhile stops this one.
        RunAfter(delay, [this] {
            if (dialogManager->CreatedDialogCount() > 0 || sequenceRunner->GetCount() > 0)
                TryShow(1);
            else
                Show();
        });
    }
    // A click doesn't cancel the timer set in Show, so this can run a second time for one showing.
    void HideAndUnsub() {
        for (const Ref<Button>& button : _hideButtons)
            button->click.Unsubscribe(this, &PopupSpeechCloud::HideAndUnsub);
        _cloud->FadeOut(0.25f);
    }

private:
    void Show() {
        // The flag is written as the cloud appears, for both behaviours, so a hint the player
        // leaves early counts as shown too.
        KivoPlayerPrefs::SetBool(GetPrefsKey(_id), true);
        _cloud->FadeIn(0.25f);
        for (const Ref<Button>& button : _hideButtons)
            button->OnClick(this, &PopupSpeechCloud::HideAndUnsub);
        Run::After(_hideAfterSecs, {this, &PopupSpeechCloud::HideAndUnsub}); // also while another screen is shown
    }

    Id _id = Id::BoardForWins;
    Behaviour _behaviour = Behaviour::ShowOnce;
    Ref<FadeInOutBase> _cloud;
    std::vector<Ref<Button>> _hideButtons;
    float _initialDelay = 0, _hideAfterSecs = 5;
    int _requiredLvlToShow = 0;

    UserRepStorage* userRepStorage = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<SequenceRunner> sequenceRunner;
};
KIVO_COMPONENT(PopupSpeechCloud)
KIVO_ENUM_TABLE(PopupSpeechCloud::Id, BoardForWins)
KIVO_ENUM_TABLE(PopupSpeechCloud::Behaviour, ShowOnce, ShowEachTime)

void PopupSpeechCloud::Describe(Fields& f) {
    f("_id", _id)("_behaviour", _behaviour)("_cloud", _cloud).Required()("_hideButtons", _hideButtons);
    f("_initialDelay", _initialDelay)("_hideAfterSecs", _hideAfterSecs)("_requiredLvlToShow", _requiredLvlToShow);
}

}
