/*
 * Sets the terms between the game's store and the platform's. IAPStore calls IIAPStoreSystem to
 * start up, ask prices and buy; what comes of it arrives later through the IIAPStoreListener given
 * to Initialize. Purchases therefore return nothing directly.
 */
#pragma once
#include "game/services/purchases/IAPProductIds.h"
#include "protocol/records/InAppPurchaseService.h"

namespace kivo {

using DataMainServer::InAppPurchase::PersonalizedIapRewards;
using DataMainServer::InAppPurchase::ProcessPurchaseRes;
using DataMainServer::InAppPurchase::ProcessPurchaseResult;
using DataMainServer::InAppPurchase::PurchaseExtraData;
using DataMainServer::InAppPurchase::PurchaseItemInfo;

// A product's price in the player's currency.
struct IAPProductInfo {
    // In whole units of the currency, 4.99 and not micros; the text is the platform's own wording
    // of it.
    double LocalizedPrice;
    std::string LocalizedPriceIsoCurrencyCode, LocalizedPriceText;
};

struct IAPStoreSystemProductInfo {
    std::string SKU;
    kivo::ProductType ProductType;
};

// PROCESSED lets the platform's purchase be confirmed; after FAILED it stays unconfirmed.
enum class IAPProcessingResult { PROCESSED, FAILED };

class IIAPStoreListener {
public:
    virtual ~IIAPStoreListener() = default;
    virtual void StoreInitialized() = 0;
    virtual void InitializeFailed(const std::string& reason) = 0;
    virtual void PurchaseFailed(const std::string& productId, Purchases::Failure reason) = 0;
    virtual IAPProcessingResult ProcessPurchase(const std::string& productId, const std::string& transactionId,
                                                const ProcessPurchaseRes& answer) = 0;
};

class IIAPStoreRestoreSupport {
public:
    virtual ~IIAPStoreRestoreSupport() = default;
    virtual void RestorePurchases() = 0;
};

// The platform's store, as the game's own sees it.
class IIAPStoreSystem {
public:
    virtual ~IIAPStoreSystem() = default;
    // The listener is called long after this returns, so it must outlive the system's use of it.
    virtual void Initialize(IIAPStoreListener* listener, const std::vector<IAPStoreSystemProductInfo>& products) = 0;
    // Empty as long as the platform doesn't know the product.
    virtual std::optional<IAPProductInfo> GetProductInfo(const std::string& productId) const = 0;
    virtual void PurchaseProduct(const std::string& productId) = 0;
    virtual IIAPStoreRestoreSupport* RestoreSupport() = 0; // none where it can't
};

}
