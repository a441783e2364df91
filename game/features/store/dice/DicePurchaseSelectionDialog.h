#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/player/inventory/items/Collectable.h"
#include "game/services/purchases/IAPProductIds.h"

namespace kivo {

class DiceMenuItem;

// For a product that comes with dice of the player's choice: he picks, the server is told, the purchase begins.
class DicePurchaseSelectionDialog : public KivoBehaviour, public IGiftboxTicketHandler {
public:
    static constexpr char resource[] = "UI/DiceDialogs/DicePurchaseSelectionDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

    void SetPurchaseOrigin(std::string origin) { _purchaseOrigin = std::move(origin); }
    void SetProductId(std::string productId) { _productId = std::move(productId); }
    bool OnTicketReceived() override { return true; } // giftboxes wait

private:
    void OnNewDiceSelected(const Ref<DiceMenuItem>& tile);
    void OnClaimClick();

    Container* scene = nullptr;
    std::vector<Ref<DiceMenuItem>> _diceItems;
    SelectableItemTier _targetDiceTier = SelectableItemTier::Legendary;
    Ref<Button> _claimButton;
    Ref<SceneObject> _allDiceOwnedRoot;
    Ref<Text> priceText;

    std::string _purchaseOrigin, _productId = IAPProductIdList::StarterPackLevelBoost2;
    Ref<DiceMenuItem> _selectedItem;
    bool _canObtainNewDice = false;
};

// Beside a StoreDialogPurchaseButton that doesn't buy by itself: its button leads to that choice.
class ChooseDiceAndBuyButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    Container* scene = nullptr;
    Ref<Button> button;
};

}
