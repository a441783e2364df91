/*
 * Turns a successful purchase into analytics events by testing what kinds its product id belongs
 * to. The tests are independent of each other, so one id can give several events, or none.
 */
#include "game/services/purchases/InAppPurchaseAnalytics.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

static void CountPurchase(const std::string& productId, const ProcessPurchaseRes& answer) {
    using Kinds = IAPProductIdPrefixes;
    static constexpr std::pair<bool (*)(std::string_view), const char*> events[] = {
        {Kinds::IsGiftbox, "GiftboxPurchased"},
        {Kinds::IsPiggyBreak, "PiggyBreakPurchased"},
        {Kinds::IsGiftToSend, "GiftToSendPurchased"},
        {Kinds::IsNoMoreAds, "NoMoreAdsPurchased"},
        {Kinds::IsStarterPack, "StarterPackPurchased"}};
    // Asked at each purchase rather than at subscription, so a changed answer counts from the next
    // one.
    if (!IAPStore::ReportsPurchases())
        return;
    // Stands outside the table because its event also carries a number from the server's answer.
    if (Kinds::IsChargesPack(productId))
        Analytics::Event("ChargesPurchased",
                         {{"PurchasedCharges", static_cast<int>(answer.DiceCharges)}, {"ProductId", productId}});
    for (const auto& [isOfKind, event] : events)
        if (isOfKind(productId))
            Analytics::Event(event, {{"ProductId", productId}});
}

void InAppPurchaseAnalytics::Initialize() {
    project->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, CountPurchase);
}

}
