#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class IAPStore;

// Sells one pack of charges: "UI/Store/ChargesPack".
class DiceChargesPurchasePanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void SetDiscountInfo(double lowestPrice, std::int64_t lowestChargesAmount); // of the smallest pack

    std::string Origin; // follows the template's own

private:
    void UpdateInfo();

    IAPStore* store = nullptr;
    IAPProductId productId;
    std::string analyticsOrigin;
    Ref<Button> chargesPurchaseButton;
    Ref<Text> priceText, chargesText, discountPercentage;
    Ref<SceneObject> discountTag;
};

// Closes with any purchase.
class ChargesOfferDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/ChargesOfferDialog";
    void Inject(Container& c) override;
    void Start() override;
    void SetPurchaseOriginSuffix(const std::string& originSuffix);

private:
    IAPStore* store = nullptr;
};

// For whoever finds that the player lacks charges; in every scene. At the table there is only a banner.
class ChargesOfferShower {
public:
    void Inject(Container& c) { scene = &c; }
    void Show(const std::string& purchaseOrigin = {});
    bool IsGameScene() const;

private:
    Container* scene = nullptr;
};

}
