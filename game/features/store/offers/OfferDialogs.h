#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class DateTimeTimer;
class IAPStore;
class IDialog;

// The dialog of an event of the calendar. It closes into the event's button in the menu.
class GameEventOfferDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const Shared<GameEvent>& event) override;
    void CloseDialog();

protected:
    std::string PurchaseOrigin() const { return OfferOrigin + "/" + Name(); }

    Container* scene = nullptr;
    Shared<GameEvent> gameEvent;
    Ref<DateTimeTimer> timer; // may be none

private:
    Ref<IDialog> dialog;
};

// What an offer sells, and the texts that say so; those of the old price and amount may be none.
struct OfferedProduct {
    void Describe(Fields& f);

    // Keeps the prices current, and closes the dialog once it is bought. `snap` makes a discount a round figure.
    void Show(IAPStore& store, GameEventOfferDialog& dialog, float (*snap)(float discount)) const;
    void Buy(Container& scene, const Shared<GameEvent>& event, const std::string& origin) const;

    IAPProductId productIdNew, productIdOriginalSameCoins;
    bool isDiscount = false;
    float coinsMultiplier = 0; // 0.5: half as much again
    Ref<Text> coinsText, oldCoinsText, priceText, oldPriceText, discountText;
    Ref<SceneObject> oldPriceGroup, discountGroup;

private:
    void ShowCoins(const IAPStore& store) const;
    void ShowPrices(const IAPStore& store, float (*snap)(float discount)) const;
};

// Sells one product, cheaper or with more coins. The player's price segment may say which.
class SpecialOfferDialog : public GameEventOfferDialog {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void OnBuyClick();

    OfferedProduct product;
    std::string analyticsOfferName;
    Ref<Button> buyButton;
};

class IOverridableFadeToTarget {
public:
    virtual ~IOverridableFadeToTarget() = default;
    virtual void Override(Ref<RectTransform> target) = 0; // before Set
};

// Only presents its event.
class SpecialOfferSimpleDialog : public GameEventOfferDialog, public IOverridableFadeToTarget {
public:
    void Set(const Shared<GameEvent>& event) override;
    void Override(Ref<RectTransform> target) override { fadeTarget = std::move(target); }

private:
    Ref<RectTransform> fadeTarget;
};

}
