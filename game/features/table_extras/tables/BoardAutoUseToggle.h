#pragma once
#include "engine/ui/Button.h"
#include "game/features/match/AfterTheGame.h"
#include "game/foundation/storage/ExpiringValue.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

class CollectableMenuItem;
class Text;

// Whether the player wants each match to begin at their own table.
class InitialTableSwitcher_EnablerSetting {
public:
    InitialTableSwitcher_EnablerSetting();
    bool EnableInitalTableSwitch() { return stored.Get(); }
    void SetEnableInitalTableSwitch(bool on);

private:
    GetSetWrapperWithPrefsAndTimeouting<bool> stored;
};

// Beside a toggle: it shows and keeps whether matches begin at the player's own table.
class InitialBoardSwitcher_EnablerSetting_Toggle : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Awake() override;
    void TurnOffToggle();
    void TurnOffAndDisableToggle();

private:
    InitialTableSwitcher_EnablerSetting* setting = nullptr;
};

// While the player waits for a match: offers one of their tables for it. Without one worth offering it stays away.
class BoardAutoUseToggle : public KivoBehaviour {
public:
    static constexpr char SPEECH_CLOUD_PREFS_KEY[] = "SPEECH_CLOUD_EVERSHOWN_PREFS_KEY";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Hide();

private:
    bool IsSensibleOffer(const Collectable& table) const;
    void OnToggled(bool on);
    void TryShowSpeechCloudTutorial();

    Ref<CollectableMenuItem> _collectableMenuItem;
    Ref<RectTransform> _frame;
    Ref<SceneObject> _shadowObj, _notEnoughChargesIndicator;
    Ref<Toggle> _toggle;
    Ref<InitialBoardSwitcher_EnablerSetting_Toggle> _toggleInitialBoardSwitcher;
    Ref<Text> _chargesText;
    Ref<FadeInOut> _usePrompt;
    CollectablePtr notYetActive; // the offered table, until the toggle is first turned on

    Container* container = nullptr;
    ISelectableManager* tables = nullptr;
};

// Puts that card into a dialog.
class BoardSwitchEnablerPopup : public IBoardSwitchEnablerPopup {
public:
    void Inject(Container& c) { container = &c; }
    void Show(const Ref<SceneObject>& dialog, const Ref<Transform>& root) override;
    void Hide() override;

private:
    Container* container = nullptr;
    Ref<BoardAutoUseToggle> popup; // it ends with its dialog
};

}
