/*
 * Offers the player a table to bring into the match for charges and keeps the switch for it on the
 * device. On start the card chooses a table, checks the price against the charges and sets up its
 * toggle; switching it on may also make the offered table the active one. The stored setting
 * follows the toggle through a separate small component, which the card can turn off or lock. The
 * popup at the end creates the card and sends it away again.
 */
#include "game/features/table_extras/tables/BoardAutoUseToggle.h"

#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/table_extras/tables/TableSwitchChargesCost.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

KIVO_COMPONENT(InitialBoardSwitcher_EnablerSetting_Toggle)
KIVO_COMPONENT(BoardAutoUseToggle)

InitialTableSwitcher_EnablerSetting::InitialTableSwitcher_EnablerSetting()
    : stored(
          TimeSpan::FromDays(3650), "InitialBoardSwitcher_EnablerSettingKEY", "notNeeded",
          [](const bool& on) { return on ? "True" : "False"; },
          [](const std::string& text) { return text == "True"; }) {}

void InitialTableSwitcher_EnablerSetting::SetEnableInitalTableSwitch(bool on) {
    stored.Set(on);
    // Written out at once, so the choice does not depend on a later save.
    KivoPlayerPrefs::Save();
}

void InitialBoardSwitcher_EnablerSetting_Toggle::Inject(Container& c) {
    c(setting);
}

void InitialBoardSwitcher_EnablerSetting_Toggle::Awake() {
    // The stored value is put in silently and before the handler is attached, so loading it does
    // not write it back.
    GetComponent<Toggle>()->SetOnWithoutEvent(setting->EnableInitalTableSwitch());
    GetComponent<Toggle>()->OnChanged(this, [this](bool on) { setting->SetEnableInitalTableSwitch(on); });
}

void InitialBoardSwitcher_EnablerSetting_Toggle::TurnOffToggle() {
    // This goes through the change event, unlike the silent call in Awake, so the stored setting
    // is turned off as well.
    GetComponent<Toggle>()->SetOn(false);
}

void InitialBoardSwitcher_EnablerSetting_Toggle::TurnOffAndDisableToggle() {
    TurnOffToggle();
    GetComponent<Toggle>()->SetInteractable(false);
}

// --- the card

void BoardAutoUseToggle::Describe(Fields& f) {
    f("_collectableMenuItem", _collectableMenuItem).Required()("_frame", _frame).Required();
    f("_shadowObj", _shadowObj).Required()("_notEnoughChargesIndicator", _notEnoughChargesIndicator).Required();
    f("_toggle", _toggle).Required()("_toggleInitialBoardSwitcher", _toggleInitialBoardSwitcher).Required();
    f("_chargesText", _chargesText).Required()("_usePrompt", _usePrompt).Required();
}

void BoardAutoUseToggle::Inject(Container& c) {
    container = &c;
    c.WithId(tables, CollectionIds::Tables);
}

// Prefers the active table. If that makes no sensible offer, a random collected one that does
// takes its place and is remembered in notYetActive; if there is none, or switching tables is not
// allowed, the card is not set up.
void BoardAutoUseToggle::Start() {
    CollectablePtr offered =
        container->Get<ICollectableList>(CollectionIds::Tables)->GetItemById(tables->ActiveSelectableId());
    if (!IsSensibleOffer(*offered))
        offered = notYetActive =
            tables->TryGetRandomCollected([this](const Collectable& one) { return IsSensibleOffer(one); });
    if (!offered || !container->Get<SettingsService>()->AllowSwitchingTables())
        return;

    const int cost = TableSwitchChargesCost::InitialRollCost();
    // Having exactly the cost is enough.
    const bool canPay = container->Get<ChargesManager>()->TotalCharges() >= cost;
    _frame->SetActive(true);
    _chargesText->SetText(GameUtil::FormatWithCommas(cost));
    _collectableMenuItem->Set(offered, 0);
    _notEnoughChargesIndicator->SetActive(!canPay);
    // Without enough charges the switch is off and locked. With a substitute table it is only off,
    // so that the player has to agree before the active table changes.
    if (!canPay)
        _toggleInitialBoardSwitcher->TurnOffAndDisableToggle();
    else if (notYetActive)
        _toggleInitialBoardSwitcher->TurnOffToggle();
    // Attached after the switching above, so that this does not run OnToggled. The shadow
    // therefore has to be set by hand on the next line.
    _toggle->OnChanged(this, &BoardAutoUseToggle::OnToggled);
    _shadowObj->SetActive(!_toggle->IsOn());
    if (canPay)
        TryShowSpeechCloudTutorial();
}

// Nobody pays for the table that the room has anyway.
bool BoardAutoUseToggle::IsSensibleOffer(const Collectable& table) const {
    // Tables that are unlocked by default are never offered, nor are those this client does not
    // know.
    if (!dynamic_cast<const SelectableTable*>(&table) || !table.IsKnownToClient() || table.IsUnlockedByDefault)
        return false;
    const Ref<MatchMakingDialog> matchmaking = GetComponentInParent<MatchMakingDialog>();
    // Without a match there is no room to compare with, so the checks above decide alone.
    if (!matchmaking || !matchmaking->MatchData)
        return true;
    const RoomInfosRepresentation& rooms = *container->Get<RoomInfosRepresentation>();
    const auto betRoom = rooms.FindBetRoomInfo(matchmaking->MatchData->RoomId);
    const auto arena = rooms.FindArenaInfo(matchmaking->MatchData->RoomId);
    // The room id is looked up among both bet rooms and arenas, and one that is not found rules
    // nothing out. A table bound to group 4 is refused if either match has group 4.
    return !(betRoom && betRoom->GroupId == table.BoundGroupId) && !(arena && arena->GroupId == table.BoundGroupId);
}

void BoardAutoUseToggle::OnToggled(bool on) {
    _shadowObj->SetActive(!on);
    _usePrompt->FadeOut(0.25f);
    // The exchange empties notYetActive, so the active table changes at the first switching on
    // only. Switching off later does not bring the former table back.
    if (on && notYetActive)
        tables->ChangeActiveSelectable(std::exchange(notYetActive, nullptr)->Id);
}

void BoardAutoUseToggle::TryShowSpeechCloudTutorial() {
    RunAfter(0.7f, [this] {
        // Checked after the delay, because the player may have used the toggle meanwhile. In that
        // case the hint is not marked as seen and can still appear another time.
        if (_toggle->IsOn() || KivoPlayerPrefs::GetBool(SPEECH_CLOUD_PREFS_KEY))
            return;
        _usePrompt->FadeIn(0.25f);
        KivoPlayerPrefs::SetBool(SPEECH_CLOUD_PREFS_KEY, true);
    });
}

void BoardAutoUseToggle::Hide() {
    Tween::Fade(_frame->GetComponent<CanvasGroup>(), 0, 0.3f);
    // The card slides aside while it fades, and is deactivated only when the slide is over.
    Tween::AnchoredPosition(_frame, {300, 0}, 0.3f).Ease(Ease::InSine).Whole().OnComplete(this, [this] {
        SetActive(false);
    });
}

void BoardSwitchEnablerPopup::Show(const Ref<SceneObject>&, const Ref<Transform>& root) {
    // One card at a time: further calls do nothing until Hide has let go of it.
    if (!popup)
        popup = container->Instantiate<BoardAutoUseToggle>("BoardAutoUseToggle", root.Get());
}

void BoardSwitchEnablerPopup::Hide() {
    // The reference is cleared before the card has finished leaving, so a Show during the 0.3
    // seconds creates a new card, and a second Hide does nothing.
    if (const Ref<BoardAutoUseToggle> going = std::exchange(popup, nullptr))
        going->Hide();
}

}
