#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// Each stands beside a button and gives it its meaning.

namespace kivo {

class StoreButtonAction : public KivoBehaviour {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

protected:
    virtual void OnButtonClick() = 0;
    Container* scene = nullptr;
};

class OpenCoinStoreButton : public StoreButtonAction {
    void OnButtonClick() override;
};

class OpenChargesStoreButton : public StoreButtonAction {
    void OnButtonClick() override;
};

// In the menu's bar, as long as a starter pack can be offered.
class StarterPackButton : public StoreButtonAction {
public:
    void Awake() override;

private:
    void OnButtonClick() override;
};

// In the menu's bar, until the first purchase.
class OpenNoMoreAdsOfferButton : public StoreButtonAction {
public:
    void Start() override;

private:
    void OnButtonClick() override;
};

// A page of the menu's carousel that sells charges with a giftbox.
class ChargesGiftboxOfferPage : public StoreButtonAction {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void OnButtonClick() override;
    Ref<Text> _priceText;
};

// On a dialog that says that coins are missing: UI_Store leads from it to the store.
class NotEnoughChipsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void UI_Store();

private:
    Container* scene = nullptr;
};

}
