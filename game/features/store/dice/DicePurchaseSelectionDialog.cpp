/*
 * Lets the player choose dice and then buys them. Start fills the tiles and settles whether there
 * are new dice to choose from; a click on a tile records the choice, and the claim button first
 * declares it to the server and only then starts the purchase in the IAPStore. If all dice are
 * owned, the choice falls away and the button is ready at once. The button class at the end opens
 * the dialog and passes on where the purchase came from.
 */
#include "game/features/store/dice/DicePurchaseSelectionDialog.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/features/collections/unlocked/GiftChoices.h"
#include "game/features/store/shop/StoreDialogPurchaseButton.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/InAppPurchaseService.h"

namespace kivo {

KIVO_COMPONENT(DicePurchaseSelectionDialog)
KIVO_COMPONENT(ChooseDiceAndBuyButton)

void DicePurchaseSelectionDialog::Describe(Fields& f) {
    f("_diceItems", _diceItems)("_targetDiceTier", _targetDiceTier)("_claimButton", _claimButton);
    f("_allDiceOwnedRoot", _allDiceOwnedRoot)("priceText", priceText);
}

void DicePurchaseSelectionDialog::Start() {
    // The origin has to be set between creating the dialog and its Start, as
    // ChooseDiceAndBuyButton does. The substitute keeps the purchase possible and easy to spot.
    if (_purchaseOrigin.empty()) {
        LogUtil::LogError("Purchase origin not set for DicePurchaseSelectionDialog.");
        _purchaseOrigin = "NotSet";
    }
    scene->Get<GiftboxManager>()->AddHandler(this, 4);
    _claimButton->OnClick(this, &DicePurchaseSelectionDialog::OnClaimClick);
    priceText->SetText(scene->Get<IAPStore>()->GetLocalizedPriceOfProduct(_productId));

    const GiftChoices choices(*scene, CollectionIds::Dice, _targetDiceTier, _diceItems.size());
    // Decides how the whole dialog behaves: if true, a tile must be selected before claiming; if
    // false, no selection is needed.
    _canObtainNewDice = choices.areNew;
    for (std::size_t place = 0; place < _diceItems.size(); ++place) {
        DiceMenuItem* tile = _diceItems[place].Get();
        // There may be fewer choices than tiles. With three tiles and two choices the third is
        // hidden and gets neither dice nor a click handler.
        tile->SetActive(place < choices.items.size());
        if (place >= choices.items.size())
            continue;
        tile->DisableNiceLookingCanvasHighlightingAndFixMasking();
        tile->SetDice(choices.items[place], 0, "DiceIAPSelection");
        tile->Clicked.Subscribe(this, [this, tile] { OnNewDiceSelected(tile); });
    }
    _allDiceOwnedRoot->SetActive(!_canObtainNewDice);
    _claimButton->SetInteractable(!_canObtainNewDice);

    auto* store = scene->Get<IAPStore>();
    // Undoes the lock that OnClaimClick sets, so the player can try again. The condition keeps the
    // button locked if new dice are on offer and none is selected.
    store->OnPurchaseFailed.Subscribe(this,
                                      [this] { _claimButton->SetInteractable(_selectedItem || !_canObtainNewDice); });
}

void DicePurchaseSelectionDialog::OnNewDiceSelected(const Ref<DiceMenuItem>& tile) {
    // Deselecting comes first, so a second click on the same tile leaves it selected.
    if (_selectedItem)
        _selectedItem->SetSelected(false);
    _selectedItem = tile;
    tile->SetSelected(true);
    _claimButton->SetInteractable(true);
}

void DicePurchaseSelectionDialog::OnClaimClick() {
    const Ref<IDialog> dialog = scene->Get<IDialog>();
    if (_canObtainNewDice && !_selectedItem) {
        LogUtil::LogError("Dice not selected when we can select new dice - this should never happen in normal "
                          "conditions, closing dialog.");
        return dialog->CloseDialog();
    }
    DataMainServer::InAppPurchase::DeclareDiceReq request;
    // With nothing new to choose, the first dice of the target tier are declared, so that tier
    // must hold at least one item.
    request.DiceId = _canObtainNewDice
        ? _selectedItem->CurrentId()
        : scene->Get<ICollectableList>(CollectionIds::Dice)->GetItemByTier(_targetDiceTier).at(0)->Id;
    // Locked until the purchase fails, so a second click can't declare or buy twice.
    _claimButton->SetInteractable(false);
    scene->Get<MainServerConnection>()
        ->InAppPurchaseService->DeclareDice(request)
        .NotSettingTargetOnPurpose() // the store asks once more, also when the dialog is gone
        .OnComplete(
            [store = scene->Get<IAPStore>(), product = _productId,
             origin = _purchaseOrigin + "/DicePurchaseSelectionDialog"] { store->PurchaseProduct(product, origin); })
        .OnFailed([dialog] {
            // The dialog may have been closed while the request was under way.
            if (dialog)
                dialog->CloseDialog();
        });
}

void ChooseDiceAndBuyButton::Describe(Fields& f) {
    f("button", button).Required();
}

void ChooseDiceAndBuyButton::Start() {
    // The origin is read at the click, from the purchase button on the same object, so a value set
    // there after Start still counts.
    button->OnClick(this, [this] {
        scene->Get<DialogManager>()->CreateDialog<DicePurchaseSelectionDialog>()->SetPurchaseOrigin(
            GetComponent<StoreDialogPurchaseButton>()->Origin);
    });
}

}
