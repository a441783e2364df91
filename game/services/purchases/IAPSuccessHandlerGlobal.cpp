#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

void IAPSuccessHandlerGlobal::Inject(Container& c) {
    c.Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &IAPSuccessHandlerGlobal::Dispatch);
}

void IAPSuccessHandlerGlobal::Register(int priority, IPurchaseHandler* handler) {
    std::erase_if(handlers, [](const HandlerItem& item) { return item.isMortal && item.life.expired(); });
    const auto below =
        std::ranges::find_if(handlers, [&](const HandlerItem& item) { return item.priority < priority; });
    handlers.insert(below, {priority, handler, LifeOf(handler), IsMortal(handler)});
}

void IAPSuccessHandlerGlobal::Unregister(IPurchaseHandler* handler) {
    std::erase_if(handlers, [&](const HandlerItem& item) { return item.purchaseHandler == handler; });
}

void IAPSuccessHandlerGlobal::Dispatch(const std::string& productId, const ProcessPurchaseRes& answer) {
    purchasesToShow.push_back(std::make_shared<SuccessfulPurchase>(SuccessfulPurchase{productId, answer}));
    for (const HandlerItem& item : std::vector(handlers))
        if (!(item.isMortal && item.life.expired()) && item.purchaseHandler->OnPurchaseSuccess(productId))
            return;
}

}
