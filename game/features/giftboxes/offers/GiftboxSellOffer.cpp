/*
 * Puts giftboxes on sale: a panel shows the price and chances of one product and starts its
 * purchase, and the dialog around it waits for the store to report success. Panels redraw
 * completely whenever the store or the chances cache has news, so the two may arrive in either
 * order. The origin for analytics is passed from the opener to the dialog and on to its panels.
 */
#include "game/features/giftboxes/offers/GiftboxSellOffer.h"

#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(GiftboxPurchasePanel)
KIVO_COMPONENT(GiftboxSellOfferDialog)

void GiftboxPurchasePanel::Describe(Fields& f) {
    f("productId", productId)("analyticsOrigin", analyticsOrigin)("_chancesUi", _chancesUi);
    f("giftboxPurchaseButton", giftboxPurchaseButton).Required()("priceText", priceText).Required();
}

void GiftboxPurchasePanel::Inject(Container& c) {
    c(store, giftboxes, chances);
}

void GiftboxPurchasePanel::Start() {
    // Origin is read at the click, so the dialog may fill it in after this Start. An opener's
    // "shop" and a panel's "small" give "shop/GiftboxSellOfferDialog/small".
    giftboxPurchaseButton->OnClick(this, [this] {
        if (store->IsSupportedElseSaySo())
            store->PurchaseProduct(productId.ProductId,
                                   Origin.empty() ? analyticsOrigin : Origin + "/" + analyticsOrigin);
    });
    store->OnUpdateItems.Subscribe(this, &GiftboxPurchasePanel::Refresh);
    // Subscribing comes before the request so that its answer isn't missed. The direct Refresh
    // covers a table that was filled earlier, for which no event comes.
    chances->OnDownloaded.Subscribe(this, &GiftboxPurchasePanel::Refresh);
    chances->TryDownloadInfo();
    Refresh();
}

void GiftboxPurchasePanel::Refresh() {
    using enum DataMainServer::Giftboxes::GiftboxType;
    const std::string& id = productId.ProductId;
    priceText->SetText(store->GetLocalizedPriceOfProduct(id));
    // An id that matches neither of the two larger boxes counts as tier 1.
    const auto type = id == "pelrando.giftbox_tier3" ? NORMAL_TIER3
        : id == "pelrando.giftbox_tier2"             ? NORMAL_TIER2
                                                     : NORMAL_TIER1;
    // Until the table holds this type the panel shows its price alone; OnDownloaded brings it back
    // here.
    if (_chancesUi && chances->CachedResponse().contains(type))
        _chancesUi->SetItem(*chances->CachedResponse().at(type), *giftboxes->GetByType(type), true);
}

Ref<IDialog> GiftboxSellOfferDialog::Open(DialogManager& dialogs, int version, std::string origin) {
    const Ref<IDialog> dialog = dialogs.CreateDialog(Format("UI/DiceDialogs/GiftboxSellOfferV{0}Dialog", version));
    dialog->GetComponent<GiftboxSellOfferDialog>()->Origin = std::move(origin);
    return dialog;
}

void GiftboxSellOfferDialog::Inject(Container& c) {
    c(store);
}

void GiftboxSellOfferDialog::Start() {
    store->OnPurchaseSuccess.Subscribe(this, [this] { GetComponent<IDialog>()->CloseDialog(); });
    // Start hands Origin down, so it has to be set before Start runs.
    for (const auto& panel : GetComponentsInChildren<GiftboxPurchasePanel>(true))
        panel->Origin = Origin + "/GiftboxSellOfferDialog";
}

}
