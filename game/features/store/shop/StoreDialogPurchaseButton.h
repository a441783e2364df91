#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/PersonalizedPurchases.h"

namespace kivo {

// A pack of coins: its price, its amount, and how much more it gives for the money than the smallest one.
class StoreDialogPurchaseButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SetChipsAmount(std::int64_t chipsAmount);
    void SetDiscountInfo(const Discounts::Reference& lowest);

    std::string Origin;

private:
    void updateInfo();
    void buttonClicked();

    IAPStore* store = nullptr;
    IAPProductId productId;
    Ref<Text> localizedPrice, chipAmount, discountPercentage;
    Ref<SceneObject> discountTag; // what the label stands on
    Ref<Button> buyButton;
    bool addChipsText = false, useBuyButton = true;
};

// Sells a bundle that a settings file describes.
class StoreOfferPurchaseButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    std::string Origin;

private:
    void UpdateInfo();
    void OnBuyClick();

    IAPStore* _store = nullptr;
    PersonalizedIAPHelper* _personalizedIAPHelper = nullptr;
    AssetRef<PersonalizedStoreOffer> _storeOffer;
    Ref<Text> _localizedPrice, _coinsAmount, _chargesAmount;
    Ref<Button> _buyButton;
};

}
