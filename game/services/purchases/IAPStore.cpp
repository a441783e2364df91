/*
 * Begins purchases, takes in how they ended, and answers questions about prices and past
 * purchases. PurchaseProduct notes the count to expect, the origin and the extra data, then hands
 * over to the platform's store or, for debug purchases, goes straight to the server. Either way a
 * new purchase comes back through ProcessPurchase, which announces, counts and reports it, in that
 * order. Product infos and counts are set from outside; before that, counts are 0 and prices the
 * platform doesn't know fall back to a default.
 */
#include "game/services/purchases/IAPStore.h"
#include "engine/core/Scenes.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/device/social/FacebookInitialization.h"
#include "game/services/purchases/PurchaseBanners.h"
#include "game/services/purchases/PurchaseExtras.h"
#include "protocol/clients/InAppPurchaseService.h"

namespace kivo {

KIVO_COMPONENT(IAPStore)

static constexpr char purchaseOriginKey[] = "PURCHASE_ORIGIN_KEY";
// Holds the count a product will have once the purchase begun last is credited. Count compares
// with it.
static constexpr char countWithLatestKey[] = "PURCHASE_COUNT_WITH_LATEST_"; // and the product's id

void IAPStore::Inject(Container& c) {
    c(storeSystem, extrasTracker, mainServer, debugOptions, attribution, socialNetwork);
    // What another account has bought opens no room here.
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] { purchaseCounts.clear(); });
}

void IAPStore::Awake() {
    std::vector<IAPStoreSystemProductInfo> products;
    // GetAllProductIds gives an empty list for the latter two types, so only consumables are
    // registered.
    for (const ProductType type : {ProductType::Consumable, ProductType::NonConsumable, ProductType::Subscription})
        for (const std::string& id : IAPProductIdList::GetAllProductIds(type))
            products.push_back({id, type});
    // A store that fails to start costs the player the purchases, not the rest of the game: the
    // exception ends here.
    try {
        storeSystem->Initialize(this, products);
    } catch (const std::exception& problem) {
        LogUtil::LogWarning("Error: {0}", problem);
    }
}

// --- buying

bool IAPStore::IsSupportedElseSaySo() const {
    if (!IsSupported())
        Banners::DisplayNotification(LocText::NOTIFICATION_IAP_NOT_SUPPORTED());
    return IsSupported();
}

std::string IAPStore::PurchaseOrigin() {
    return KivoPlayerPrefs::GetString(purchaseOriginKey);
}

void IAPStore::SetPurchaseOrigin(const std::string& origin) {
    KivoPlayerPrefs::SetString(purchaseOriginKey, origin);
    KivoPlayerPrefs::Save();
}

void IAPStore::PurchaseProduct(const std::string& productId, const std::string& analyticsOrigin,
                               const Shared<PurchaseExtraData>& extraData) {
    // Gift boxes sent as gifts are refused too. This comes first, so a refused purchase leaves the
    // stored count and origin of the one before as they were.
    if (giftboxPurchasesDisabled && IAPProductIdPrefixes::MentionsGiftbox(productId))
        return HandlePurchaseError();
    // Must be written before the purchase starts, while the count is still without it. The Save in
    // SetPurchaseOrigin comes after it and so covers both values.
    KivoPlayerPrefs::SetInt(countWithLatestKey + productId, GetProductPurchaseCount(productId) + 1);
    SetPurchaseOrigin(Scenes::ActiveName() + "://" + analyticsOrigin);
    LogUtil::Log("PurchaseOrigin: {0}", PurchaseOrigin());
    // Has to come before the purchase itself: the requests to the server fetch the extra data
    // again by product id.
    extrasTracker->TrackPurchaseExtraData(productId, extraData);
    OnPurchaseAttemptMade.RaiseGuarded("a purchase's beginning");
    if (debugOptions->UseDebugIAPs() || Device::Current().isEditor)
        PurchaseWithoutStore(productId);
    else
        storeSystem->PurchaseProduct(productId);
}

// Asks the server to credit the product with no payment and no receipt. The answer takes the same
// way through ProcessPurchase as a real one, with an empty transaction id, which isn't used there.
void IAPStore::PurchaseWithoutStore(const std::string& productId) {
    Banners::DisplayNotification("Debug purchase (debug notifcation)");
    DataMainServer::InAppPurchase::DEBUG_ProcessPurchaseReq request;
    request.ItemId = productId;
    request.PurchaseExtraData = extrasTracker->GetPurchaseExtraData(productId);
    mainServer->InAppPurchaseService->DEBUG_ProcessPurchase(request)
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete([this, productId](const ProcessPurchaseRes& answer) {
            if (DebugSwitches::Current().DisconnectAfterDebugIAPs) // as a real store's sheet often does
                mainServer->Disconnect();
            ProcessPurchase(productId, {}, answer);
        })
        .OnFailed([productId] {
            LogUtil::LogError(
                "Debug Purchase Failed ({0}). Debug purchases are not supported on PRODUCTION !!! Switch to STAGING.",
                productId);
        });
}

void IAPStore::RestorePurchases() {
    // Null where the platform can't restore; then nothing happens.
    if (IIAPStoreRestoreSupport* support = storeSystem->RestoreSupport())
        support->RestorePurchases();
}

// --- what the platform's store reports

void IAPStore::StoreInitialized() {
    // Set before the event, so that whoever refreshes prices on it already finds Initialized()
    // true.
    initialized = true;
    UpdateUI();
}

void IAPStore::InitializeFailed(const std::string& reason) {
    LogUtil::LogError("The store can't be used: {0}", reason);
}

void IAPStore::PurchaseFailed(const std::string& productId, Purchases::Failure reason) {
    LogUtil::LogWarning("The purchase of {0} failed: {1}", productId, static_cast<int>(reason));
    // A pending purchase may still succeed, so OnPurchaseFailed isn't raised for it.
    if (reason == Purchases::Failure::ExistingPurchasePending)
        PurchaseBanners::Pending();
    else
        HandlePurchaseError();
}

void IAPStore::HandlePurchaseError() {
    PurchaseBanners::Failed();
    OnPurchaseFailed.RaiseGuarded("a failed purchase");
}

IAPProcessingResult IAPStore::ProcessPurchase(const std::string& productId, const std::string&,
                                              const ProcessPurchaseRes& answer) {
    // Raised for every answer, whatever the result, and ahead of the event for that result.
    OnPurchaseProcessing.RaiseGuarded("a purchase's answer");
    if (answer.Result == ProcessPurchaseResult::SUCCESS_NEW_PURCHASE) {
        // Subscribers still see the counts without this purchase, since Count runs after them.
        OnPurchaseSuccess.RaiseGuarded("a credited purchase", productId, answer);
        Count(productId);
        // Needs Count to have run: the first-purchase events go out when the total is exactly 1.
        ReportPurchase(productId);
    } else if (answer.Result == ProcessPurchaseResult::PURCHASE_PENDING)
        PurchaseBanners::Pending();
    else if (answer.Result == ProcessPurchaseResult::INVALID_DATA)
        HandlePurchaseError();
    // The credit is the server's and already done, so the platform's purchase can be confirmed
    // whatever the result was.
    return IAPProcessingResult::PROCESSED;
}

// Where the first answer was lost, the log-in since then has counted the purchase already.
void IAPStore::Count(const std::string& productId) {
    // With 2 bought before, PurchaseProduct stored 3. If the count is still 2, it rises to 3 here;
    // if a log-in has already brought 3, nothing is added. Without a stored number INT_MAX lets
    // every purchase count.
    if (GetProductPurchaseCount(productId) >= KivoPlayerPrefs::GetInt(countWithLatestKey + productId, INT_MAX))
        return;
    ++totalIAPCount;
    ++purchaseCounts[productId];
}

bool IAPStore::ReportsPurchases() {
    return MainServerConnection::TargetServerKind() == ServerKind::PRODUCTION &&
        !DebugSwitches::Current().DebugConsoleInitialized;
}

void IAPStore::ReportPurchase(const std::string& productId) {
    // A product the platform doesn't know has no price to report, so it is left out as well, with
    // the same warning.
    const std::optional<IAPProductInfo> product = storeSystem->GetProductInfo(productId);
    if (!product || !ReportsPurchases())
        return LogUtil::LogWarning(
            "The purchase isn't reported: the server is for tests, or the debug console is running.");
    const double price = product->LocalizedPrice;
    const std::string currency = product->LocalizedPriceIsoCurrencyCode;
    Analytics::Event("IAPSuccess",
                     {{"PurchasedProductId", productId},
                      {"LocalizedPrice", price},
                      {"IsoCurrencyCode", currency},
                      {"PurchaseOrigin", PurchaseOrigin()}});
    Phone::Current().engineAnalytics.Send("transaction",
                                          {{"productId", productId}, {"amount", price}, {"currency", currency}});
    // May run after this method has returned, so the id, price and currency are captured as
    // copies.
    socialNetwork->RunAfterInitialized([=] {
        Phone::Current().socialNetwork.LogPurchase(price, currency, {{"content_id", productId}, {"content", "coins"}});
    });
    if (totalIAPCount == 1) {
        attribution->SendEventOnlyOnce("FirstIAP");
        Analytics::ConversionEventOneTime("FirstIAP");
    }
    attribution->SendPurchaseEvent(productId, "coins", price, currency);
}

// --- prices and counts

std::optional<IAPProductInfo> IAPStore::FindPrice(const std::string& productId) const {
    std::optional<IAPProductInfo> product = storeSystem->GetProductInfo(productId);
    // In debug builds IAPStoreSystem_Engine logs the missing price itself, once the store is
    // ready.
    if (!product && !Device::Current().isDebugBuild)
        LogUtil::LogWarning("No localized price for IAP product id: {0}", productId);
    return product;
}

std::string IAPStore::GetLocalizedPriceOfProduct(const std::string& productId) const {
    const auto product = FindPrice(productId);
    // The fallback is always in dollars, whatever the player's currency.
    return product ? product->LocalizedPriceText : Format("${0:0.##}", GetDefaultUSDPriceOfProduct(productId));
}

double IAPStore::GetPriceOfProduct(const std::string& productId) const {
    const auto product = FindPrice(productId);
    return product ? product->LocalizedPrice : GetDefaultUSDPriceOfProduct(productId);
}

double IAPStore::GetDefaultUSDPriceOfProduct(const std::string& productId) const {
    const auto item = GetPurchaseItemInfo(productId);
    // A product the server hasn't listed counts as 1, and so comes out as 0.99 below.
    const double price = item ? static_cast<double>(item->DefaultUSDPrice) : 1;
    // Only prices with at most one decimal are lowered: 2.5 becomes 2.49, while 4.99 times 10 is
    // 49.9, not a whole number, and stays.
    return std::round(price * 10) == price * 10 ? price - 0.01 : price; // 5 is sold for 4.99
}

Shared<PurchaseItemInfo> IAPStore::GetPurchaseItemInfo(const std::string& productId) const {
    const auto found = std::ranges::find_if(purchaseInfos, [&](const auto& item) { return item->ItemId == productId; });
    // Null if the server's list has no such product, or hasn't been set yet.
    return found == purchaseInfos.end() ? nullptr : *found;
}

int IAPStore::GetProductPurchaseCount(const std::string& productId) const {
    // Looks up without inserting: an entry with 0 would make DidPurchase take the product for
    // bought.
    const auto found = purchaseCounts.find(productId);
    return found == purchaseCounts.end() ? 0 : found->second;
}

bool IAPStore::DidPurchase(bool (*isOfKind)(std::string_view)) const {
    // Goes by the ids in the map alone; the numbers beside them aren't looked at.
    return std::ranges::any_of(purchaseCounts, [&](const auto& count) { return isOfKind(count.first); });
}

}
