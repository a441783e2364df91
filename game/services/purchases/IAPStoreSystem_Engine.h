#pragma once
#include "engine/core/Container.h"
#include "game/services/purchases/IAPStoreSystem.h"

namespace kivo {

class AuthenticationManager;
class IAPStore_PurchaseExtrasDataTracker;
class MainServerConnection;

// The way of a purchase through the phone's store. What it delivers is confirmed only after the server has credited
// it; until then the phone delivers it again, and so it outlives a closed game. An answer that is late still counts,
// and one that is lost is asked for again after the player's next log-in: a receipt pays only once. What the phone
// delivers belongs to whoever is logged in then, since the one who paid holds the phone.
class IAPStoreSystem_Engine : public IIAPStoreSystem, public IIAPStoreRestoreSupport, public Mortal {
public:
    void Inject(Container& c);

    void Initialize(IIAPStoreListener* newListener, const std::vector<IAPStoreSystemProductInfo>& products) override;
    std::optional<IAPProductInfo> GetProductInfo(const std::string& productId) const override;
    void PurchaseProduct(const std::string& productId) override;
    IIAPStoreRestoreSupport* RestoreSupport() override { return this; }
    void RestorePurchases() override {} // everything that is sold is consumed

private:
    void Delivered(const Purchases::Purchase& purchase);
    void LogProducts(const std::vector<IAPStoreSystemProductInfo>& products) const;
    void Verify(const Purchases::Purchase& purchase);
    void AskAgain();
    void HandleResult(const Purchases::Purchase& purchase, const ProcessPurchaseRes& answer);
    static void Confirm(const Purchases::Purchase& purchase);

    IIAPStoreListener* listener = nullptr;
    MainServerConnection* mainServer = nullptr;
    IAPStore_PurchaseExtrasDataTracker* extrasTracker = nullptr;
    AuthenticationManager* accounts = nullptr;
    std::map<std::string, std::map<std::string, Purchases::Purchase>> unanswered; // of each account, by transaction
    std::set<std::string> credited;                                               // in this run, and the listener knows
    bool isReady = false;
};

}
