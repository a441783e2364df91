/*
 * Declares the two ways to buy and the show that follows a bought set. ISetIapPurchasing holds the
 * rules for sets, so the button only asks it whether to offer and tells it to begin; the dialog
 * for single items deals with the store itself. In both, Inject has to come before Set, which
 * already uses what was injected.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/ui/motion/FadeInOut.h"

// Whole sets and single items can be bought instead of being collected.
namespace kivo {

class IAPStore;
class IDialog;
class MainServerConnection;
class PersonalizedIAPHelper;

class ISetIapPurchasing {
public:
    virtual ~ISetIapPurchasing() = default;
    virtual bool CanPurchase(const std::string& collectionId, int setId) const = 0;
    // Does nothing but log an error when CanPurchase is false. It only begins the purchase;
    // success isn't returned here.
    virtual void InitializePurchase(const std::string& collectionId, int setId, const std::string& origin) = 0;
    // Takes no set, so one product and one price stand for sets of any size.
    virtual std::string IapKey() const = 0;
};

class SetIapPurchasing : public ISetIapPurchasing {
public:
    using Implements = Interfaces<ISetIapPurchasing>;
    void Inject(Container& c) { container = &c; }
    bool CanPurchase(const std::string& collectionId, int setId) const override;
    void InitializePurchase(const std::string& collectionId, int setId, const std::string& origin) override;
    std::string IapKey() const override { return "pelrando.personalized.tier10"; }

private:
    // Kept whole because sets and managers are looked up by collection id, which is known only at
    // the call.
    Container* container = nullptr;
};

// Is there as long as something of the set is missing.
class SetIapPurchasingBtn : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const std::string& collectionId, int setId);

private:
    Container* container = nullptr;
    ISetIapPurchasing* purchasing = nullptr;
    Ref<IDialog> dialog;
    Ref<Text> priceText;
    Ref<Button> button;
    // May be left empty; then only the button's state changes.
    Ref<SceneObject> root;
};

class PurchaseCollectableItemDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/BuyCollectableDialog";
    static std::string ProductOf(SelectableItemTier tier);
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(CollectablePtr item);

private:
    void Buy();

    Container* container = nullptr;
    IAPStore* store = nullptr;
    Ref<IDialog> dialog;
    Ref<Text> priceText;
    Ref<Button> buyButton;
    Ref<CollectableMenuItem> defaultTile; // where the item stands
    // Kept from Set for Buy, which reads it on the press.
    CollectablePtr offered;
};

// Fireworks over the page when a bought set has arrived.
class SetIapPurchaseSuccessAnimation : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    MainServerConnection* mainServer = nullptr;
    Ref<FadeInOut> animationRoot;
    Ref<SceneObject> fireworks;
    std::shared_ptr<AudioClip> fireworkSound;
    float _hideAfterSeconds = 2, _fireworkdsShowDelay = 1;
};

}
