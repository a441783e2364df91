#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class DialogManager;
class IAPStore;
class IDialog;

// Buys one product and shows its price, and what it gives where the template has texts for that:
//   <GreenButton id="buy"><PurchaseButton _productId="pelrando.coinpack1" _buyButton="#buy"
//   _localizedPriceText="#buy/label"/></GreenButton>
class PurchaseButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    std::string Origin;

private:
    void ShowPrice();
    void Buy();

    IAPStore* store = nullptr;
    IAPProductId _productId;
    Ref<Text> _localizedPriceText, _coinsText, _chargesText;
    Ref<Button> _buyButton;
};

// Covers the screen while a purchase is under way.
class WaitForIAPLoadingSpinnerDialog : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;

private:
    void Close();

    IAPStore* store = nullptr;
    Ref<IDialog> dialog;
};

class WaitForIAPLoadingSpinnerDialogShower : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    Container* scene = nullptr;
};

class CloseDialogUponAnyPurchaseSuccess : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    IAPStore* store = nullptr;
    Ref<IDialog> dialog;
};

// For what is only offered to those who have never paid.
class HideIfMadePurchase : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Awake() override;

private:
    IAPStore* store = nullptr;
};

}
