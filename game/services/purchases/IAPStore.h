#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/IAPStoreSystem.h"

namespace kivo {

class AppsFlyerWrapper;
class DebugPrefsOptions;
class FacebookInitialization;
class IAPStore_PurchaseExtrasDataTracker;
class MainServerConnection;

// Where every purchase begins and is announced, and who knows prices and what the player has bought.
//
//   store->PurchaseProduct(IAPProductIdList::CoinsPack1, "MyDialog");
//   store->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const ProcessPurchaseRes&) { … });
class IAPStore : public KivoBehaviour, public IIAPStoreListener {
public:
    void Inject(Container& c) override;
    void Awake() override;

    Event<const std::string&, const ProcessPurchaseRes&> OnPurchaseSuccess; // credited just now, and counted next
    Event<> OnUpdateItems;                                                  // the prices have come
    Event<> OnPurchaseProcessing, OnPurchaseFailed, OnPurchaseAttemptMade;

    bool IsSupported() const { return true; }
    bool IsSupportedElseSaySo() const; // for buttons: the player is told why nothing happens
    bool Initialized() const { return initialized; }

    void PurchaseProduct(const std::string& productId, const std::string& analyticsOrigin,
                         const Shared<PurchaseExtraData>& extraData = nullptr);
    void RestorePurchases();
    void UpdateUI() { OnUpdateItems.RaiseGuarded("new prices"); }
    static std::string PurchaseOrigin(); // of the purchase begun last, also in an earlier run
    static void SetPurchaseOrigin(const std::string& origin);

    // --- prices: the platform's, else the server's
    std::string GetLocalizedPriceOfProduct(const std::string& productId) const;
    double GetPriceOfProduct(const std::string& productId) const;
    double GetDefaultUSDPriceOfProduct(const std::string& productId) const;

    // --- what products give
    const std::vector<Shared<PurchaseItemInfo>>& AllPurchaseInfos() const { return purchaseInfos; }
    Shared<PurchaseItemInfo> GetPurchaseItemInfo(const std::string& productId) const;

    // --- what was bought
    int TotalIAPCount() const { return totalIAPCount; } // above 0: a paying player
    int GetProductPurchaseCount(const std::string& productId) const;
    bool DidPurchaseAnyStarterPack() const { return DidPurchase(IAPProductIdPrefixes::IsStarterPack); }
    bool DidPurchaseAnyOffers() const { return DidPurchase(IAPProductIdPrefixes::IsOfferPack); }
    bool DidPurchaseAnyGiftbox() const { return DidPurchase(IAPProductIdPrefixes::IsGiftbox); }
    bool DidPurchaseAllRoomsUnlocked() const { return DidPurchase(IAPProductIdPrefixes::IsAllRoomsUnlocked); }

    // --- from the log-in
    void SetTotalIAPCount(int count) { totalIAPCount = count; }
    void SetPurchaseCounts(const wire::Map<std::string, int>& counts) { purchaseCounts = counts; }
    void SetPurchaseInfos(std::vector<Shared<PurchaseItemInfo>> infos) { purchaseInfos = std::move(infos); }
    void SetGiftboxPurchasesDisabled(bool disabled) { giftboxPurchasesDisabled = disabled; }

    static bool ReportsPurchases(); // testers' purchases stay out of the statistics

    void StoreInitialized() override;
    void InitializeFailed(const std::string& reason) override;
    void PurchaseFailed(const std::string& productId, Purchases::Failure reason) override;
    IAPProcessingResult ProcessPurchase(const std::string& productId, const std::string& transactionId,
                                        const ProcessPurchaseRes& answer) override;

private:
    bool DidPurchase(bool (*isOfKind)(std::string_view)) const;
    std::optional<IAPProductInfo> FindPrice(const std::string& productId) const;
    void PurchaseWithoutStore(const std::string& productId);
    void HandlePurchaseError();
    void Count(const std::string& productId);
    void ReportPurchase(const std::string& productId);

    IIAPStoreSystem* storeSystem = nullptr;
    IAPStore_PurchaseExtrasDataTracker* extrasTracker = nullptr;
    MainServerConnection* mainServer = nullptr;
    DebugPrefsOptions* debugOptions = nullptr;
    AppsFlyerWrapper* attribution = nullptr;
    FacebookInitialization* socialNetwork = nullptr;

    std::vector<Shared<PurchaseItemInfo>> purchaseInfos;
    wire::Map<std::string, int> purchaseCounts;
    int totalIAPCount = 0;
    bool giftboxPurchasesDisabled = false, initialized = false;
};

}
