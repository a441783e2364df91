/*
 * Connects the store with the interface. A button starts a purchase; the store's announcement of
 * the attempt makes the scene's shower open the waiting dialog, which closes on the outcome or
 * after a time limit. Button and dialog don't know each other, as the store's events link them.
 * Two small components close their dialog on success or hide their object from those who have
 * bought before.
 */
#include "game/services/purchases/PurchaseWidgets.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(PurchaseButton)
KIVO_COMPONENT(WaitForIAPLoadingSpinnerDialog)
KIVO_COMPONENT(CloseDialogUponAnyPurchaseSuccess)
KIVO_COMPONENT(HideIfMadePurchase)

void PurchaseButton::Describe(Fields& f) {
    f("_productId", _productId)("_localizedPriceText", _localizedPriceText)("_coinsText", _coinsText);
    f("_chargesText", _chargesText)("_buyButton", _buyButton).Required()("Origin", Origin);
}

void PurchaseButton::Inject(Container& c) {
    c(store);
}

void PurchaseButton::Awake() {
    // An Origin set before Awake is kept.
    if (Origin.empty())
        Origin = "PurchaseButton";
    _buyButton->OnClick(this, &PurchaseButton::Buy);
    // Prices can change later, but the button needs a text now, hence both the subscription and
    // the direct call.
    store->OnUpdateItems.Subscribe(this, &PurchaseButton::ShowPrice);
    ShowPrice();
    // Coins and charges are read just this once; OnUpdateItems refreshes only the price. Without
    // an item the texts stay as they were.
    const auto item = store->GetPurchaseItemInfo(_productId.ProductId);
    if (item && _coinsText)
        _coinsText->SetText(GameUtil::FormatChips(item->Coins));
    if (item && _chargesText)
        _chargesText->SetText(GameUtil::FormatWithCommas(item->DiceCharges));
}

void PurchaseButton::ShowPrice() {
    if (_localizedPriceText)
        _localizedPriceText->SetText(store->GetLocalizedPriceOfProduct(_productId.ProductId));
}

void PurchaseButton::Buy() {
    // Comes before the event, so a click where purchases aren't supported isn't counted.
    if (!store->IsSupportedElseSaySo())
        return;
    Analytics::Event("PurchaseButtonClicked");
    store->PurchaseProduct(_productId.ProductId, Origin);
}

void WaitForIAPLoadingSpinnerDialog::Inject(Container& c) {
    c(store, dialog);
}

// The outcome may come before its first frame.
void WaitForIAPLoadingSpinnerDialog::Awake() {
    store->OnPurchaseFailed.Subscribe(this, &WaitForIAPLoadingSpinnerDialog::Close);
    store->OnPurchaseSuccess.Subscribe(this, &WaitForIAPLoadingSpinnerDialog::Close);
    // Unless this is switched on remotely, the dialog waits for success or failure.
    if (FirebaseRemote::Bool(FirebaseRemoteKeys::HideWaitForIapLoadingAfterPurchaseProcessed, false))
        store->OnPurchaseProcessing.Subscribe(this, &WaitForIAPLoadingSpinnerDialog::Close);
}

void WaitForIAPLoadingSpinnerDialog::Start() {
    // Keeps a purchase without an outcome from covering the screen forever. The remote value is
    // limited to 0 to 100, so 250 becomes 100; without one it is 20.
    const float patience = FirebaseRemote::Float(FirebaseRemoteKeys::DelayWaitForIapLoadingAfterPurchase, 20);
    RunAfter(std::clamp(patience, 0.0f, 100.0f), [this] { Close(); });
}

void WaitForIAPLoadingSpinnerDialog::Close() {
    dialog->CloseDialog();
}

void WaitForIAPLoadingSpinnerDialogShower::Initialize() {
    // The DialogManager is looked up at the attempt, not here, so it needn't exist yet when this
    // is initialized.
    scene->Get<IAPStore>()->OnPurchaseAttemptMade.Subscribe(
        this, [this] { scene->Get<DialogManager>()->CreateDialog("UI/WaitForIAPLoadingSpinnerDialog"); });
}

void CloseDialogUponAnyPurchaseSuccess::Inject(Container& c) {
    c(store, dialog);
}

void CloseDialogUponAnyPurchaseSuccess::Start() {
    store->OnPurchaseSuccess.Subscribe(this, [this] { dialog->CloseDialog(); });
}

void HideIfMadePurchase::Inject(Container& c) {
    c(store);
}

void HideIfMadePurchase::Awake() {
    // Checked once: a purchase made while the object is visible doesn't hide it.
    if (store->TotalIAPCount() > 0)
        SetActive(false);
}

}
