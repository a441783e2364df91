#include "game/features/lobby/LobbyWidgets.h"

#include "engine/ui/Button.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

KIVO_COMPONENT(ExtraModesPage)
KIVO_COMPONENT(HowToPlayMiniButton)
KIVO_COMPONENT(PopupSpeechCloud)

void ExtraModesPage::Describe(Fields& f) {
    f("playWithFriendsButton", playWithFriendsButton).Required()("customGameButton", customGameButton).Required();
    f("tutorialButton", tutorialButton).Required()("tollanderButton", tollanderButton).Required();
    f("tollanderStorePage", tollanderStorePage).Required();
}

void ExtraModesPage::Inject(Container& c) {
    c(dialogManager);
}

void ExtraModesPage::Start() {
    playWithFriendsButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/PlayWithFriendsDialog"); });
    customGameButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/CodeJoinDialog"); });
    tutorialButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/HowToPlayDialog"); });
    tollanderButton->OnClick(this, [this] { KivoUrlOpener::Open(tollanderStorePage); });
}

void HowToPlayMiniButton::Inject(Container& c) {
    c(userRepStorage, dialogManager);
}

void HowToPlayMiniButton::Start() {
    constexpr int lastBeginnersLevel = 6;
    SetActive(userRepStorage->UserRepData()->Level <= lastBeginnersLevel);
    GetComponent<Button>()->OnClick(this, [this] { dialogManager->CreateDialog("UI/HowToPlayDialog"); });
}

void PopupSpeechCloud::Describe(Fields& f) {
    f("_id", _id)("_behaviour", _behaviour)("_cloud", _cloud).Required()("_hideButtons", _hideButtons);
    f("_initialDelay", _initialDelay)("_hideAfterSecs", _hideAfterSecs)("_requiredLvlToShow", _requiredLvlToShow);
}

void PopupSpeechCloud::Inject(Container& c) {
    c(userRepStorage, dialogManager, sequenceRunner);
}

std::string PopupSpeechCloud::GetPrefsKey(Id id) {
    return "ot_sc_" + std::to_string(static_cast<int>(id));
}

bool PopupSpeechCloud::WasShown(Id id) {
    return KivoPlayerPrefs::GetBool(GetPrefsKey(id));
}

void PopupSpeechCloud::TryShow(float delay) {
    if (userRepStorage->UserRepData()->Level < _requiredLvlToShow)
        return;
    if (_behaviour == Behaviour::ShowOnce && WasShown(_id))
        return _cloud->SetActive(false);
    RunAfter(delay, [this] {
        if (dialogManager->CreatedDialogCount() > 0 || sequenceRunner->GetCount() > 0)
            TryShow(1);
        else
            Show();
    });
}

void PopupSpeechCloud::Show() {
    KivoPlayerPrefs::SetBool(GetPrefsKey(_id), true);
    _cloud->FadeIn(0.25f);
    for (const Ref<Button>& button : _hideButtons)
        button->OnClick(this, &PopupSpeechCloud::HideAndUnsub);
    RunAfter(_hideAfterSecs, {this, &PopupSpeechCloud::HideAndUnsub});
}

void PopupSpeechCloud::HideAndUnsub() {
    for (const Ref<Button>& button : _hideButtons)
        button->click.Unsubscribe(this, &PopupSpeechCloud::HideAndUnsub);
    _cloud->FadeOut(0.25f);
}

}
