#pragma once
#include "engine/ui/Button.h"
#include "game/features/store/piggy_bank/PremiumPiggyManager.h"
#include "game/features/store/shop/StoreButtons.h"

namespace kivo {

class DateTimeTimer;
class IDialog;

class PremiumPiggyDialog : public KivoBehaviour {
public:
    // Of the present offer; none if there is none.
    static Ref<IDialog> Open(Container& scene);
    static Ref<IDialog> OpenFromMenuButton(Container& scene); // and closes into it

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Set(const PremiumPiggyTier& tier, const PremiumPiggyManager::Offer& offer); // which may run out meanwhile

private:
    Container* scene = nullptr;
    Ref<Button> buyButton;
    Ref<DateTimeTimer> timer;
    Ref<Text> coinsText, priceText;
};

// One tier's look of the button in the menu.
class PremiumPiggyMiniButton : public StoreButtonAction {
public:
    void Describe(Fields& f) override;
    void Set(const PremiumPiggyManager::Offer& offer);

private:
    void OnButtonClick() override;
    Ref<DateTimeTimer> timer;
};

// The place in the menu's bar that shows the present offer's button, as long as there is one.
class PremiumPiggyMainMenuButton : public KivoBehaviour {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    void Update() override;

private:
    void ApplyOffer();

    Container* scene = nullptr;
    Ref<PremiumPiggyMiniButton> CurrentButton;
    int shownTier = -1;
};

// A page of the menu's carousel.
class OpenPremiumPiggyButton : public StoreButtonAction {
    void OnButtonClick() override;
};

}
