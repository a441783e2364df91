#pragma once
#include "engine/core/Container.h"
#include "game/foundation/helpers/HandlerChain.h"
#include "game/services/purchases/IAPStoreSystem.h"

namespace kivo {

class IAPStore;

struct SuccessfulPurchase {
    std::string ProductId;
    ProcessPurchaseRes PurchaseRes;
};
using PurchaseToShow = std::shared_ptr<const SuccessfulPurchase>;

class IPurchaseHandler {
public:
    virtual ~IPurchaseHandler() = default;
    virtual bool OnPurchaseSuccess(const PurchaseToShow& purchase) = 0; // true: taken, nobody below is asked
};

// Keeps every credited purchase until the player has been shown what it gave, from scene to scene, and asks who wants
// to show it: the highest priority first. The scene itself listens at 10.
class IAPSuccessHandlerGlobal : public Mortal {
public:
    void Inject(Container& c);

    void Register(int priority, IPurchaseHandler* handler) { handlers.AddHandler(handler, priority); }
    void Unregister(IPurchaseHandler* handler) { handlers.RemoveHandler(handler); }

    std::vector<PurchaseToShow> GetPurchasesToShow() const { return purchasesToShow; } // the oldest first
    void RemovePurchaseToShow(const PurchaseToShow& purchase) { std::erase(purchasesToShow, purchase); }

private:
    void Dispatch(const std::string& productId, const ProcessPurchaseRes& answer);

    std::vector<PurchaseToShow> purchasesToShow;
    HandlerChain<IPurchaseHandler> handlers;
};

// What a feature does when a scene presents a purchase. Steps run by their numbers and put their tasks at the front of
// the scene's SequenceRunner, so the player meets them in the opposite order. The store's own are 1 to 5 (coins, rooms,
// charges, piggy bank, gift) and 7.
struct PurchaseStep {
    using Queue = std::function<void(Container& scene, const PurchaseToShow& purchase)>;
    PurchaseStep(int number, Queue queue)
        : number(number)
        , queue(std::move(queue)) {}
    int number;
    Queue queue;
};

//   AfterPurchase(project, 6, [](Container& scene, const PurchaseToShow& purchase) { … });
inline void AfterPurchase(Container& project, int number, PurchaseStep::Queue queue) {
    project.Bind<PurchaseStep>().With(number, std::move(queue));
}

}
