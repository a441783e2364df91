#pragma once
#include "game/features/store/shop/StoreButtons.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class IDialog;

// In the menu. It glows when breaking is a bargain.
class PiggyBankButton : public StoreButtonAction {
public:
    void Describe(Fields& f) override;
    void Start() override;
    Ref<IDialog> ShowDialog(const std::string& origin); // which closes into this button

private:
    void OnButtonClick() override { ShowDialog("PiggyBankButton"); }

    IAPProductId productId;
    Ref<SceneObject> discountGlow;
};

// A page of the menu's carousel.
class OpenPiggyDialogButton : public StoreButtonAction {
    void OnButtonClick() override;
};

// Shows one object while the piggy is full and another while it isn't; either may be none.
class PiggyFullVariantSelector : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    Container* scene = nullptr;
    Ref<SceneObject> full, notFull;
};

}
