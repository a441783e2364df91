/*
 * Connects the phone's purchases with the server that credits them. A delivered purchase has its
 * receipt checked on the device, waits for the log-in, and is sent to the server by Verify;
 * HandleResult then tells the listener and confirms it to the phone. Requests that got no answer
 * are kept in unanswered, by payer and transaction, and AskAgain repeats them after each
 * successful log-in. Confirming comes last, once the server has credited the purchase, so that a
 * paid product isn't used up before the player has it.
 */
#include "game/services/purchases/IAPStoreSystem_Engine.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/PurchaseBanners.h"
#include "game/services/purchases/PurchaseExtras.h"
#include "protocol/clients/InAppPurchaseService.h"

namespace kivo {

void IAPStoreSystem_Engine::Inject(Container& c) {
    c(mainServer, extrasTracker, accounts);
}

void IAPStoreSystem_Engine::Initialize(IIAPStoreListener* newListener,
                                       const std::vector<IAPStoreSystemProductInfo>& products) {
    // Set before the handlers below, which all use it without a check.
    listener = newListener;
    Purchases& phone = Phone::Current().purchases;
    // Keeps its own copy of the products, as it runs after the caller's list may be gone.
    phone.OnReady = {this, [this, products] {
                         isReady = true;
                         LogProducts(products);
                         listener->StoreInitialized();
                     }};
    phone.OnUnavailable = {this, [this](const std::string& why) { listener->InitializeFailed(why); }};
    phone.OnFailed = {this, [this](const std::string& productId, Purchases::Failure why) {
                          listener->PurchaseFailed(productId, why);
                      }};
    phone.OnDelivered = {this, &IAPStoreSystem_Engine::Delivered};
    mainServer->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success)
            AskAgain();
    });

    std::vector<Purchases::ProductRequest> wanted;
    for (const IAPStoreSystemProductInfo& product : products)
        wanted.push_back({product.SKU, product.ProductType});
    // Last, so that no report from the phone can come before its handler and the log-in
    // subscription are in place.
    phone.Start(std::move(wanted));
}

void IAPStoreSystem_Engine::LogProducts(const std::vector<IAPStoreSystemProductInfo>& products) const {
    if (!Device::Current().isDebugBuild)
        return;
    LogUtil::Log("store items");
    for (const IAPStoreSystemProductInfo& wanted : products)
        if (const Purchases::Product* product = Phone::Current().purchases.Find(wanted.SKU))
            LogUtil::Log("- store item: {0} {1} {2}", wanted.SKU, product->id, product->priceText);
}

std::optional<IAPProductInfo> IAPStoreSystem_Engine::GetProductInfo(const std::string& productId) const {
    const Purchases::Product* product = Phone::Current().purchases.Find(productId);
    if (!product) {
        // Before the store is ready a missing price is normal and isn't logged here.
        if (isReady && Device::Current().isDebugBuild)
            LogUtil::LogError("No localized price for IAP product id: {0}", productId);
        return std::nullopt;
    }
    // The phone gives millionths: 4990000 becomes 4.99.
    return IAPProductInfo{static_cast<double>(product->priceMicros) / 1e6, product->currency, product->priceText};
}

void IAPStoreSystem_Engine::PurchaseProduct(const std::string& productId) {
    if (!isReady)
        return LogUtil::LogError("Store not ready yet");
    Phone::Current().purchases.Buy(productId);
}

void IAPStoreSystem_Engine::Delivered(const Purchases::Purchase& purchase) {
    // A purchase that fails here is neither sent to the server nor confirmed.
    if (!Purchases::IsGenuine(purchase)) {
        Analytics::Event("IAP_InvalidReceipt");
        LogUtil::LogError("Invalid receipt, not unlocking content");
        return PurchaseBanners::Failed();
    }
    LogUtil::LogWarning("Receipt is valid.");
    // Verify takes the logged-in user as the payer, so it can't run before there is one.
    mainServer->RunAfterAuthentication({this, [this, purchase] { Verify(purchase); }});
}

// Either way the player has the goods, so the purchase may be confirmed.
static bool IsCredited(const ProcessPurchaseRes& answer) {
    const ProcessPurchaseResult result = answer.Result;
    return result == ProcessPurchaseResult::SUCCESS_NEW_PURCHASE ||
        result == ProcessPurchaseResult::SUCCESS_ALREADY_PROCESSED;
}

void IAPStoreSystem_Engine::Verify(const Purchases::Purchase& purchase) {
    // Fixed now, because the account may change before the answer comes; isPayerHere compares the
    // two later.
    const std::string payer = accounts->AuthenticatedUserId();
    const auto isPayerHere = [this, payer] { return payer == accounts->AuthenticatedUserId(); };
    // One path for both platforms' requests, which differ in type and in the service method to
    // call. If no answer comes, the purchase goes into unanswered under its payer; the failure
    // banner shows only when the transaction is new there, not again for a repeated delivery, and
    // only if the payer is still logged in.
    const auto send = [&](auto request, auto call) {
        request.ItemId = purchase.productId;
        request.PurchaseExtraData = extrasTracker->GetPurchaseExtraData(purchase.productId);
        // The request is held back while another account is logged in, so that its goods aren't
        // credited to the wrong player.
        std::invoke(call, mainServer->InAppPurchaseService, request)
            .SetTarget(this)
            .DelayUntil([this, isPayerHere] { return mainServer->IsAuthenticated() && isPayerHere(); })
            .RetryUponFailure(1)
            .TakeLateAnswer()
            .OnComplete([=, this](const ProcessPurchaseRes& answer) {
                if (isPayerHere())
                    HandleResult(purchase, answer);
                else if (IsCredited(answer))
                    Confirm(purchase); // or the phone wouldn't sell the same to this player
            })
            .OnFailed([=, this] {
                // The latest receipt counts: an earlier one may say that it isn't paid yet.
                if (unanswered[payer].insert_or_assign(purchase.transactionId, purchase).second && isPayerHere())
                    PurchaseBanners::Failed();
            });
    };
    using Service = std::remove_pointer_t<decltype(mainServer->InAppPurchaseService)>;
    Record receipt = FromJson(purchase.receipt);
    if (Device::Current().platform == Platform::Android) {
        // The payload is JSON text inside the JSON receipt, so it has to be parsed a second time.
        Record payload = FromJson(receipt["Payload"]);
        DataMainServer::InAppPurchase::ProcessPurchaseGooglePlayReq request;
        request.OriginalJson = payload["json"];
        request.Signature = payload["signature"];
        request.TransactionId = receipt["TransactionID"];
        send(request, &Service::ProcessPurchaseGooglePlay);
    } else if (Device::Current().platform == Platform::iOS) {
        DataMainServer::InAppPurchase::ProcessPurchaseIOSReq request;
        // Here the payload goes to the server as it is, without being parsed.
        request.ReceiptDataBase64 = receipt["Payload"];
        send(request, &Service::ProcessPurchaseIOS);
    }
}

void IAPStoreSystem_Engine::AskAgain() {
    // The list is emptied before the requests go out: those that fail again put themselves back,
    // which mustn't happen to a map being walked through.
    for (const auto& [transaction, purchase] : std::exchange(unanswered[accounts->AuthenticatedUserId()], {}))
        Verify(purchase);
}

void IAPStoreSystem_Engine::HandleResult(const Purchases::Purchase& purchase, const ProcessPurchaseRes& answer) {
    // Any answer settles the question, even "pending", so AskAgain won't repeat this one. The
    // current user is the payer here, as Verify has checked.
    unanswered[accounts->AuthenticatedUserId()].erase(purchase.transactionId);
    const ProcessPurchaseResult result = answer.Result;
    LogUtil::Log("ProcessPurchaseResult {0}, productId: {1}", result, purchase.productId);
    switch (result) {
    // Not confirmed: the payment is still open and nothing has been credited.
    case ProcessPurchaseResult::PURCHASE_PENDING:
        return PurchaseBanners::Pending();
    case ProcessPurchaseResult::INVALID_DATA:
        return PurchaseBanners::Failed();
    // Confirmed without telling the listener, so an old purchase is neither announced nor counted
    // again.
    case ProcessPurchaseResult::SUCCESS_ALREADY_PROCESSED:
        return Confirm(purchase);
    case ProcessPurchaseResult::SUCCESS_NEW_PURCHASE:
        // The server repeats its answer whenever it is asked; the listener hears it once.
        if (!credited.insert(purchase.transactionId).second ||
            listener->ProcessPurchase(purchase.productId, purchase.transactionId, answer) ==
                IAPProcessingResult::PROCESSED)
            return Confirm(purchase);
        LogUtil::LogError("Failed to process purchase, not marking as confirmed.");
    }
}

// Lets the phone sell the same product again, so it is called only for purchases the server has
// credited.
void IAPStoreSystem_Engine::Confirm(const Purchases::Purchase& purchase) {
    LogUtil::LogWarning("ConsumeProduct: {0} - {1}", purchase.productId, purchase.transactionId);
    Phone::Current().purchases.Confirm(purchase.transactionId);
}

}
