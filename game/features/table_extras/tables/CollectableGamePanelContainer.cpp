/*
 * Runs a sheet with tabs, the button that opens it and a guard that shuts it while the table is
 * busy. The button calls Show, which fades the sheet in and reopens the last tab through Select; a
 * panel's OnEquipped or the guard leads to Hide. Show and Hide both start by exchanging isShown,
 * so a repeated call changes nothing. The guard relies on that, as it asks for Hide in every busy
 * frame.
 */
#include "game/features/table_extras/tables/CollectableGamePanelContainer.h"

#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/rounds/TableAnimationsController.h"

namespace kivo {

KIVO_COMPONENT(CollectableGamePanelContainer)
KIVO_COMPONENT(DiceGameButton)

static constexpr float sheetSeconds = 0.25f;

void CollectableGamePanelContainer::CollectablePanelItem::Describe(Fields& f) {
    f("panel", panel).Required()("button", button);
    f("selectedIndicator", selectedIndicator)("notSelectedIndicator", notSelectedIndicator);
}

void CollectableGamePanelContainer::Describe(Fields& f) {
    f("background", background).Required()("sheet", sheet).Required()("panels", _panels).Required();
    f("Hide", &CollectableGamePanelContainer::Hide);
}

void CollectableGamePanelContainer::Start() {
    for (std::size_t tab = 0; tab < _panels.size(); ++tab) {
        _panels[tab].panel->OnEquipped.Subscribe(this, &CollectableGamePanelContainer::Hide);
        // The lambda copies tab, because the loop variable is gone by the time of a click.
        if (_panels[tab].button)
            _panels[tab].button->OnClick(this, [this, tab] { Select(tab); });
    }
}

void CollectableGamePanelContainer::Show() {
    if (std::exchange(isShown, true))
        return;
    background->FadeIn(sheetSeconds);
    sheet->FadeIn(sheetSeconds);
    Select(_lastOpenedPanel);
}

void CollectableGamePanelContainer::Hide() {
    if (!std::exchange(isShown, false))
        return;
    background->FadeOut(sheetSeconds);
    sheet->FadeOut(sheetSeconds);
    // Only the current tab's panel can still be open here, since Select has hidden the others.
    _panels[_lastOpenedPanel].panel->Hide();
}

// The tab must be an index into _panels. Choosing the current tab again calls its Show once more,
// so a panel has to bear repeated calls.
void CollectableGamePanelContainer::Select(std::size_t tab) {
    _lastOpenedPanel = tab;
    for (const CollectablePanelItem& item : _panels) {
        // The current entry is found by its address, so the loop has to go by reference; a copy
        // would match none.
        const bool isCurrent = &item == &_panels[tab];
        isCurrent ? item.panel->Show() : item.panel->Hide();
        if (item.selectedIndicator)
            item.selectedIndicator->SetActive(isCurrent);
        if (item.notSelectedIndicator)
            item.notSelectedIndicator->SetActive(!isCurrent);
    }
}

// --- its button

void DiceGameButton::Describe(Fields& f) {
    f("collectablePanelContainer", collectablePanelContainer).Required()("button", button).Required();
    f("fullChargesOffer", fullChargesOffer).Required()("ButtonClick", &DiceGameButton::ButtonClick);
}

void DiceGameButton::Start() {
    // This is asked once, at the start; later changes of the feature's state aren't followed here.
    SetActive(container->Get<ICollectableManager>(CollectionIds::Tables)->IsFeatureActive());
    button->OnClick(this, &DiceGameButton::ButtonClick);
    container->Get<GameController>()->OnControllerTurnDone.Subscribe(this, [this](int controllerId) {
        if (controllerId == container->Get<GameLaunchSettings>()->Player1.ControllerId)
            TryShowOffer();
    });
}

void DiceGameButton::ButtonClick() {
    collectablePanelContainer->Show();
    HideOffer();
    // From the first press on, TryShowOffer does nothing for as long as this button lives.
    shouldShowOffer = false;
    Analytics::Event("DiceGameButton_ButtonClick");
}

void DiceGameButton::TryShowOffer() {
    if (offerSet && shouldShowOffer && !collectablePanelContainer->IsShown())
        fullChargesOffer->FadeIn(sheetSeconds);
}

void DiceGameButton::HideOffer() {
    offerHiddenAtLeastOnce = true;
    fullChargesOffer->FadeOut(sheetSeconds);
}

// Nothing covers the cards while they are dealt, laid down or counted.
class HideCollectionSelectionDuringTableAnimations : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("button", button).Required()("panel", panel).Required(); }
    void Inject(Container& c) override { c(animations, game); }
    void Update() override {
        // The stage DONE counts as busy too, so the sheet stays shut after the last animation
        // until the game leaves that stage.
        const bool isBusy = animations->IsPlayingAnimation() || game->GameStage == GameStage::DONE;
        button->SetInteractable(!isBusy);
        if (isBusy)
            panel->Hide();
    }

private:
    Ref<DiceGameButton> button;
    Ref<CollectableGamePanelContainer> panel;
    TableAnimationsController* animations = nullptr;
    GameController* game = nullptr;
};

KIVO_COMPONENT(HideCollectionSelectionDuringTableAnimations)

}
