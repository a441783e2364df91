#pragma once
#include "engine/ui/Button.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

// What one tab of the sheet below shows.
class CollectablePanel : public KivoBehaviour {
public:
    virtual void Show() = 0;
    virtual void Hide() = 0;
    Event<> OnEquipped; // an attempt has ended, well or not
};

// The sheet on which the player changes the looks of a running game.
class CollectableGamePanelContainer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;

    void Show();
    void Hide();
    bool IsShown() const { return isShown; }

private:
    struct CollectablePanelItem {
        Ref<CollectablePanel> panel;
        Ref<Button> button; // this and the marks only where there are several tabs
        Ref<SceneObject> selectedIndicator, notSelectedIndicator;
        void Describe(Fields& f);
    };
    void Select(std::size_t tab);

    Ref<FadeInOut> background;
    Ref<FadeInOutBase> sheet;
    std::vector<CollectablePanelItem> _panels;
    std::size_t _lastOpenedPanel = 0;
    bool isShown = false;
};

// Opens that sheet; there only for a player who has collected a table.
class DiceGameButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;

    void SetInteractable(bool interactable) { button->SetInteractable(interactable); }
    void ButtonClick();

    // A bubble may point at the button after a turn, until the player has opened the sheet. No offer exists so far.
    bool SetOffer() { return false; }
    bool OfferShownOrCanBeShown() const { return offerSet && !offerHiddenAtLeastOnce; }
    void TryShowOffer();
    void HideOffer();

private:
    Ref<FadeInOut> fullChargesOffer;
    bool offerSet = false, shouldShowOffer = true, offerHiddenAtLeastOnce = false;
    Ref<CollectableGamePanelContainer> collectablePanelContainer;
    Ref<Button> button;
    Container* container = nullptr;
};

}
