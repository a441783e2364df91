/*
 * Keeps each credited purchase in a list and offers it to the registered handlers; a handler
 * taking it doesn't remove it from the list.
 */
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

void IAPSuccessHandlerGlobal::Inject(Container& c) {
    c.Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &IAPSuccessHandlerGlobal::Dispatch);
    // What one account bought must not be shown to the next.
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] { purchasesToShow.clear(); });
}

void IAPSuccessHandlerGlobal::Dispatch(const std::string& productId, const ProcessPurchaseRes& answer) {
    const PurchaseToShow purchase = std::make_shared<SuccessfulPurchase>(SuccessfulPurchase{productId, answer});
    // Listed before it is offered, so a handler can already remove it during the offer.
    purchasesToShow.push_back(purchase);
    handlers.Offer("a purchase", &IPurchaseHandler::OnPurchaseSuccess, purchase);
}

}
