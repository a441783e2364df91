#pragma once
#include "engine/ui/Button.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class DialogManager;
class GiftboxList;
class IAPStore;
class IDialog;

// Sells one giftbox: "UI/Giftboxes/PurchasePanel".
class GiftboxPurchasePanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    std::string Origin; // of the dialog around it

private:
    void Refresh();

    IAPStore* store = nullptr;
    GiftboxList* giftboxes = nullptr;
    GiftboxChancesCache* chances = nullptr;
    IAPProductId productId;
    std::string analyticsOrigin;
    Ref<Button> giftboxPurchaseButton;
    Ref<Text> priceText;
    Ref<GiftboxChancesItem> _chancesUi;
};

// Closes with any purchase. Version 1 sells two boxes, version 2 the smaller one to who has never bought any.
class GiftboxSellOfferDialog : public KivoBehaviour {
public:
    static Ref<IDialog> Open(DialogManager& dialogs, int version, std::string origin);
    void Inject(Container& c) override;
    void Start() override;

    std::string Origin;

private:
    IAPStore* store = nullptr;
};

}
