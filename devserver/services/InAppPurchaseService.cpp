/*
 * Builds the list of products on sale at login, then an offer and the price steps of the deluxe
 * spin. The helper adds a product with its name and price, and the caller fills in the contents
 * through the reference it gets back. The offer names two of the coin packs, so renaming those
 * takes a change in both places.
 */
#include "protocol/server/InAppPurchaseService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class InAppPurchases : public Service<DevServer::MainServer::InAppPurchaseServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::InAppPurchase;
        answer.TotalIAPCount = 0;
        answer.UserIAPInfo.Edit();
        // The return type is written out because a deduced one would drop the reference, and the
        // contents set by the caller would go into a copy.
        const auto add = [&](const std::string& id, double price) -> PurchaseItemInfo& {
            PurchaseItemInfo item;
            item.ItemId = "pelrando." + id;
            item.DefaultUSDPrice = price;
            answer.IAPInfos.push_back(item);
            return *answer.IAPInfos.Edit().back();
        };
        const double prices[] = {1.99, 4.99, 9.99, 19.99, 49.99, 99.99};
        // Each pack holds four times as much as the one before: 10'000, 40'000, 160'000 and so on
        // up to 10'240'000 coins.
        for (int i = 0; i < 6; ++i)
            add("coinpack" + std::to_string(i + 1), prices[i]).Coins = 10'000ll << (2 * i);
        // The first four prices serve here too, for 50, 200, 800 and 3'200 charges.
        for (int i = 0; i < 4; ++i)
            add("charges" + std::to_string(i + 1), prices[i]).DiceCharges = 50 << (2 * i);
        add("piggybreak", 2.99).PiggyBankBreak = true;
        add("giftbox_tier2", 1.99).Giftboxes[DataMainServer::Giftboxes::GiftboxType::NORMAL_TIER2] = 1;
        add("giftbox_tier3", 4.99).Giftboxes[DataMainServer::Giftboxes::GiftboxType::NORMAL_TIER3] = 1;
        add("battlepassticket", 9.99).HasBattlePassTicket = true;
        add("starterlevelboost2", 4.99).BoostUserLevelTo = 12;
        add("nomoreads1", 2.99).Coins = 5'000;
        // Prices end just below the tier: tier 1 costs 0.99 and tier 100 costs 99.99.
        for (const int tier : {1, 2, 5, 10, 20, 50, 100})
            add("personalized.tier" + std::to_string(tier), tier - 0.01);

        auto& segment = answer.IAPPricingSegmentData.Edit();
        auto& offer = segment.OfferPricingSegmentData.Edit();
        offer.ProductId = "pelrando.coinpack2";
        offer.ProductIdBeforeDiscount = "pelrando.coinpack3";
        offer.ExtraCoinsMultiplier = 1.5;
        for (int i = 1; i <= 6; ++i) {
            DataMainServer::PricingSegment::DeluxeSpinTheWheelPriceStep step;
            step.ProductId = "pelrando.deluxespinticket" + std::to_string(i);
            step.EarningsMultiplier = i;
            segment.DeluxeSpinTheWheelData.Edit().PriceSteps.push_back(step);
            segment.DeluxeSpinTheWheelData->SpinomaniaPriceSteps.push_back(step);
        }
    }
};

const MainService<InAppPurchases> inAppPurchases;

}

}
