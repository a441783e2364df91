#include "protocol/server/InAppPurchaseService.h"

#include "devserver/Products.h"
#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/rewards/RewardGames.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/services/Rooms.h"
#include "devserver/services/UserService.h"
#include "devserver/services/collections/Items.h"
#include "devserver/store/Offers.h"

#include <boost/beast/core/detail/base64.hpp>
#include <nlohmann/json.hpp>

namespace kivo::devserver {

namespace {

namespace iap = DataMainServer::InAppPurchase;

struct PurchaseHistory {
    std::map<std::string, int> counts; // by product
    Shared<iap::PersonalizedIapRewards> declaredRewards;
    std::optional<int> declaredDice;
    KIVO_KEPT(PurchaseHistory, counts, declaredRewards, declaredDice)
};

// Of the whole world: a receipt pays once, whoever shows it.
struct CreditedReceipts {
    std::set<std::string> orders;
    KIVO_KEPT(CreditedReceipts, orders)
};

std::string Decoded(const std::string& base64) {
    std::string bytes(base64.size(), '\0');
    bytes.resize(boost::beast::detail::base64::decode(bytes.data(), base64.data(), base64.size()).first);
    return bytes;
}

void CheckDeclaration(const iap::PersonalizedIapRewards& rewards) {
    const auto check = [](std::int64_t amount, std::int64_t most) {
        if (amount < 0 || amount > most)
            throw std::invalid_argument("no offer holds so much");
    };
    const auto checkAll = [&](const auto& counts, int highestKey, int most) {
        for (const auto& [key, count] : counts) {
            check(static_cast<int>(key), highestKey);
            check(count, most);
        }
    };
    check(rewards.Coins, 200'000'000); // the finest piggy bank at its fullest
    check(rewards.Charges, 10'000);
    check(rewards.ClubClashShields, 100);
    checkAll(rewards.Giftboxes, 2, 20);
    for (const auto& [tier, count] : rewards.SpinTheWheelPaidTierToTickets)
        check(count, 0); // spins have products of their own
    for (const auto& [tier, count] : rewards.ScratchCardTierToTickets)
        ScratchCardProduct(tier);
    for (const auto& [tier, count] : rewards.LuckyBoxTierToTickets)
        LuckyBoxProduct(tier);
    for (const auto& [dice, pieces] : rewards.DiceCards) {
        ItemOf("Dice", dice);
        check(pieces, piecesOfAnItem);
    }
    if (const auto& item = rewards.SpecificItemFromCollection)
        ItemOf(item->CollectionId, item->CollectableId);
    if (const auto& set = rewards.AllItemsFromSet)
        if (std::ranges::none_of(Catalogue(), [&](const CatalogueItem& i) {
                return i.collection == set->CollectionId && i.set == set->SetId;
            }))
            throw std::invalid_argument("there is no such set");
}

// A declaration names no product, so only the receipt tells: it buys one card or one box, of the tier at its price.
bool PaysForTickets(const std::string& productId, const iap::PersonalizedIapRewards& rewards) {
    int tickets = 0;
    const auto fit = [&](const auto& byTier, std::string (*productOf)(int)) {
        for (const auto& [tier, count] : byTier)
            if (count != 1 || ++tickets > 1 || productOf(tier) != productId)
                return false;
        return true;
    };
    return fit(rewards.ScratchCardTierToTickets, ScratchCardProduct) &&
        fit(rewards.LuckyBoxTierToTickets, LuckyBoxProduct);
}

void PayContents(Sale& sale) {
    using DataMainServer::Giftboxes::GiftboxType;
    const std::int64_t listed = sale.item.Coins;
    sale.answer.PurchasedCoinAmount =
        listed + std::llround(static_cast<double>(listed) * PromisedExtraCoins(sale)) + sale.declared.Coins;
    if (sale.answer.PurchasedCoinAmount > 0)
        ChangeCoins(sale.player, sale.answer.PurchasedCoinAmount, DataMainServer::CoinChangeReason::IN_APP_PURCHASE);

    for (const auto* boxes : {&sale.item.Giftboxes, &sale.declared.Giftboxes})
        for (const auto& [type, count] : *boxes)
            sale.answer.Giftboxes[type] += count;
    for (const auto* spins : {&sale.item.SpinTheWheelPaidTierToTickets, &sale.declared.SpinTheWheelPaidTierToTickets})
        for (const auto& [tier, count] : *spins)
            sale.answer.SpinTheWheelPaidTierToTickets[tier] = count; // the wheels' own seller hands them out
    const auto boxes = [&](GiftboxType type) {
        return sale.answer.Giftboxes.contains(type) ? sale.answer.Giftboxes[type] : 0;
    };
    Reward reward;
    reward.Charges = sale.answer.DiceCharges = sale.item.DiceCharges + sale.declared.Charges;
    reward.GiftboxTier1TicketsReward = boxes(GiftboxType::NORMAL_TIER1);
    reward.GiftboxTier2TicketsReward = boxes(GiftboxType::NORMAL_TIER2);
    reward.GiftboxTier3TicketsReward = boxes(GiftboxType::NORMAL_TIER3);
    reward.ScratchcardTicketsByTiers = sale.declared.ScratchCardTierToTickets;
    reward.LuckyBoxTicketsByTiers = sale.declared.LuckyBoxTierToTickets;
    Pay(sale.player, reward);
    for (const auto& [dice, pieces] : sale.declared.DiceCards)
        GivePieces(sale.player, "Dice", dice, pieces);
}

void BoostLevel(Sale& sale) {
    namespace news = DataMainServer::PersistentNotifications;
    Player& player = sale.player;
    if (player.xp.CurrentLevel < sale.item.BoostUserLevelTo)
        sale.answer.UserLevelBoostedTo = sale.item.BoostUserLevelTo;
    while (player.xp.CurrentLevel < sale.item.BoostUserLevelTo)
        EarnXp(player, std::max(1, static_cast<int>(player.xp.XPNeededToLevelUp - player.xp.CurrentXP)));

    std::optional<int>& dice = player.Get<PurchaseHistory>().declaredDice;
    if (!dice || sale.item.ItemId != "pelrando.starterlevelboost2")
        return;
    news::NotificationDiceReceived received;
    received.DiceId = *std::exchange(dice, std::nullopt);
    GivePieces(player, "Dice", received.DiceId);
    Notify(player, news::PersistentNotificationType::DiceReceived, received, {});
}

class InAppPurchases : public Service<DevServer::MainServer::InAppPurchaseServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.TotalIAPCount = 0;
        auto& bought = answer.UserIAPInfo.Edit().PurchaseCounts;
        for (const auto& [productId, count] : GetPlayer().Get<PurchaseHistory>().counts) {
            bought[productId] = count;
            answer.TotalIAPCount += count;
        }
        for (const iap::PurchaseItemInfo& item : Products())
            answer.IAPInfos.push_back(item);
        DescribePricingSegment(answer.IAPPricingSegmentData.Edit());
    }

    iap::ProcessPurchaseRes ProcessPurchaseGooglePlay(const iap::ProcessPurchaseGooglePlayReq& request) override {
        return Verify(request.ItemId, request.OriginalJson, request.Signature, request.PurchaseExtraData);
    }
    iap::ProcessPurchaseRes ProcessPurchaseHuawei(const iap::ProcessPurchaseHuaweiReq& request) override {
        return Verify(request.ItemId, request.DataRawJSON, request.Signature, request.PurchaseExtraData);
    }
    iap::ProcessPurchaseRes ProcessPurchaseIOS(const iap::ProcessPurchaseIOSReq& request) override {
        return Verify(request.ItemId, Decoded(request.ReceiptDataBase64), std::nullopt, request.PurchaseExtraData);
    }
    iap::ProcessPurchaseRes DEBUG_ProcessPurchase(const iap::DEBUG_ProcessPurchaseReq& request) override {
        return Credit(request.ItemId, World::NewId(), request.PurchaseExtraData);
    }

    iap::DeclareDiceRes DeclareDice(const iap::DeclareDiceReq& request) override {
        GetPlayer().Get<PurchaseHistory>().declaredDice = ItemOf("Dice", request.DiceId).id;
        return {};
    }

    iap::DeclarePersonalizedIapRewardsRes
    DeclarePersonalizedIapRewards(const iap::DeclarePersonalizedIapRewardsReq& request) override {
        CheckDeclaration(*request.RequestedPersonalizedRewards);
        GetPlayer().Get<PurchaseHistory>().declaredRewards = request.RequestedPersonalizedRewards;
        return {};
    }

    static iap::ProcessPurchaseRes Only(iap::ProcessPurchaseResult result) {
        iap::ProcessPurchaseRes answer;
        answer.Result = result;
        return answer;
    }

    // Receipts are those of the simulated phone's store; an iPhone's carries its signature within.
    iap::ProcessPurchaseRes Verify(const std::string& productId, const std::string& receipt,
                                   const std::optional<std::string>& signature,
                                   const Shared<iap::PurchaseExtraData>& extra) {
        const auto data = nlohmann::json::parse(receipt, nullptr, false);
        const auto text = [&](const char* name) {
            return data.contains(name) && data[name].is_string() ? data[name].get<std::string>() : "";
        };
        const std::string order = text("orderId");
        if (order.empty() || text("productId") != productId ||
            Decoded(signature.value_or(text("purchaseToken"))) != "kivo-store:" + order)
            return Only(iap::ProcessPurchaseResult::INVALID_DATA);
        if (text("purchaseState") != "0")
            return Only(iap::ProcessPurchaseResult::PURCHASE_PENDING);
        return Credit(productId, order, extra);
    }

    iap::ProcessPurchaseRes Credit(const std::string& productId, const std::string& order,
                                   const Shared<iap::PurchaseExtraData>& extra) {
        Player& player = GetPlayer();
        const iap::PurchaseItemInfo* item = FindProduct(productId);
        if (!item)
            return Only(iap::ProcessPurchaseResult::INVALID_DATA);
        if (!GetWorld().Get<CreditedReceipts>().orders.insert(order).second)
            return Only(iap::ProcessPurchaseResult::SUCCESS_ALREADY_PROCESSED);
        auto& history = player.Get<PurchaseHistory>();
        ++history.counts[productId];

        iap::ProcessPurchaseRes answer;
        iap::PersonalizedIapRewards declared;
        if (productId.starts_with("pelrando.personalized.")) {
            if (const auto rewards = std::exchange(history.declaredRewards, nullptr);
                rewards && PaysForTickets(productId, *rewards))
                declared = *rewards;
            else // it is paid for all the same
                declared.Coins = std::llround(item->DefaultUSDPrice) * 10'000;
            answer.PersonalizedIapRewards = declared;
        }
        const iap::PurchaseExtraData promised = extra ? *extra : iap::PurchaseExtraData();
        Sale sale{GetWorld(), player, *item, declared, promised, answer};
        PayContents(sale);
        BoostLevel(sale);
        for (const auto give : Seller::All())
            give(sale);
        return answer;
    }
};

const MainService<InAppPurchases> inAppPurchases;
const RoomOpener allRooms([](Player& player) { return HasBought(player, "pelrando.allroomsunlocked"); });

}

int TimesBought(Player& player, const std::string& productId) {
    const auto& counts = player.Get<PurchaseHistory>().counts;
    return counts.contains(productId) ? counts.at(productId) : 0;
}

bool HasBought(Player& player, const std::string& productId) {
    return TimesBought(player, productId) > 0;
}

}
