/*
 * Turns store receipts into goods. The platform handlers pass their receipt to Verify, which
 * checks order and product, notes who showed a receipt that isn't paid yet, and sends a paid one
 * on to Credit. Credit claims the order for the whole world, looks up what the buyer had declared,
 * and lets PayContents, BoostLevel and the registered sellers fill one answer. That answer stays
 * in the player's history, so a receipt shown again is answered without paying twice. Player and
 * buyer may differ: goods go to whoever shows the paid receipt, declarations come from whoever
 * first showed it unpaid.
 */
#include "protocol/server/InAppPurchaseService.h"

#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Items.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/services/BattlePassService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/store/Declarations.h"
#include "devserver/store/Offers.h"
#include "devserver/store/PersonalizedOffers.h"
#include "devserver/store/Products.h"
#include "engine/core/Base64.h"

#include <nlohmann/json.hpp>

namespace kivo::devserver {

namespace {

namespace iap = DataMainServer::InAppPurchase;

// Kept for each player. The counts and answers belong to whoever was credited, while the
// declarations wait here until a purchase by this player takes them.
struct PurchaseHistory {
    std::map<std::string, int> counts; // by product
    Declarations<iap::PersonalizedIapRewards> rewardDeclarations;
    Declarations<int> diceDeclarations;
    std::deque<std::pair<std::string, iap::ProcessPurchaseRes>> answers; // to the latest orders
    KIVO_KEPT(PurchaseHistory, counts, rewardDeclarations, diceDeclarations, answers)
};

// Of the whole world: a receipt pays once, whoever shows it.
struct CreditedReceipts {
    std::set<std::string> orders;
    KIVO_KEPT(CreditedReceipts, orders)
};

// Those that weren't paid yet when the game showed them: their orders, and who has made them.
struct UnpaidReceipts {
    std::map<std::string, std::string> buyers;
    KIVO_KEPT(UnpaidReceipts, buyers)
};

// A receipt counts whole milliseconds; this is the end of its one.
std::int64_t TimeOfPayment(const std::string& purchaseTime) {
    constexpr std::int64_t ticksOfAMillisecond = 10'000;
    const std::int64_t milliseconds = std::strtoll(purchaseTime.c_str(), nullptr, 10);
    // Text that holds no number reads as 0 and an overlong number as the largest 64-bit value.
    // Both count as paid now, as does a time in the future. Comparing in milliseconds, before
    // multiplying, keeps the product below from overflowing.
    if (milliseconds <= 0 || milliseconds > World::UtcTicks() / ticksOfAMillisecond)
        return World::UtcTicks();
    // Millisecond 5 covers the ticks 50,000 to 59,999, and the result is 59,999. What happened
    // within the same millisecond is therefore not later than the payment, though the result may
    // lie slightly ahead of the clock.
    return (milliseconds + 1) * ticksOfAMillisecond - 1;
}

constexpr char allRoomsProduct[] = "pelrando.allroomsunlocked";

// Most things can be bought again and again.
bool IsOfUse(Player& player, const iap::PurchaseItemInfo& item) {
    if (item.HasBattlePassTicket)
        return CanUsePass(player, item.BattlePassPointsEarningMultiplier > 1);
    return item.ItemId != allRoomsProduct || !HasBought(player, allRoomsProduct);
}

// Pays what the product lists together with what was declared for it, and writes the same sums
// into the answer, so that the game shows what the player really got.
void PayContents(Sale& sale) {
    using DataMainServer::Giftboxes::GiftboxType;
    // The promised extra applies to the listed coins only, not to declared ones. With 140,000
    // listed and an extra of 0.25, the player gets 140,000 + 35,000.
    const std::int64_t listed = sale.item.Coins;
    sale.answer.PurchasedCoinAmount =
        listed + std::llround(static_cast<double>(listed) * PromisedExtraCoins(sale)) + sale.declared.Coins;
    if (sale.answer.PurchasedCoinAmount > 0)
        ChangeCoins(sale.player, sale.answer.PurchasedCoinAmount, DataMainServer::CoinChangeReason::IN_APP_PURCHASE);

    // A type that is both listed and declared is added up, so later steps must read the answer and
    // not the product.
    for (const auto* boxes : {&sale.item.Giftboxes, &sale.declared.Giftboxes})
        for (const auto& [type, count] : *boxes)
            sale.answer.Giftboxes[type] += count;
    // Looks before it reads, because operator[] alone would put types with a count of 0 into the
    // answer.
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

// Raises the player to the product's level, then hands out the declared dice if the product comes
// with one. A player who is already at that level keeps his level but still gets the dice.
void BoostLevel(Sale& sale) {
    namespace news = DataMainServer::PersistentNotifications;
    Player& player = sale.player;
    // Has to come before the loop, after which the level is no longer below the target.
    if (player.xp.CurrentLevel < sale.item.BoostUserLevelTo)
        sale.answer.UserLevelBoostedTo = sale.item.BoostUserLevelTo;
    // Each round earns just what is missing for the next level. The minimum of 1 keeps the loop
    // moving where the difference is cut down to 0.
    while (player.xp.CurrentLevel < sale.item.BoostUserLevelTo)
        EarnXp(player, std::max(1, static_cast<int>(player.xp.XPNeededToLevelUp - player.xp.CurrentXP)));

    // The product list has no field for the dice, so the id decides. The third boost leads to the
    // same level without one.
    if (sale.item.ItemId != "pelrando.starterlevelboost2")
        return;
    // The buyer declared the dice, but the player who shows the receipt receives it.
    const std::optional<int> dice = TakeDeclaration(sale.buyer.Get<PurchaseHistory>().diceDeclarations, sale.paidAt);
    if (!dice)
        return;
    news::NotificationDiceReceived received;
    received.DiceId = *dice;
    GivePieces(player, "Dice", received.DiceId);
    Notify(player, news::PersistentNotificationType::DiceReceived, received, {});
}

class InAppPurchases : public Service<DevServer::MainServer::InAppPurchaseServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.TotalIAPCount = 0;
        auto& bought = answer.UserIAPInfo.Edit().PurchaseCounts;
        // The total counts purchases, not products: two of one and one of another make 3.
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
    // Passes no signature, which makes Verify read the one inside the receipt.
    iap::ProcessPurchaseRes ProcessPurchaseIOS(const iap::ProcessPurchaseIOSReq& request) override {
        return Verify(request.ItemId, FromBase64(request.ReceiptDataBase64).value_or(""), std::nullopt,
                      request.PurchaseExtraData);
    }
    // Skips Verify and makes up an order id for each call, so that repeated calls are credited as
    // separate purchases.
    iap::ProcessPurchaseRes DEBUG_ProcessPurchase(const iap::DEBUG_ProcessPurchaseReq& request) override {
        return Credit(request.ItemId, World::NewId(), World::UtcTicks(), request.PurchaseExtraData);
    }

    iap::DeclareDiceRes DeclareDice(const iap::DeclareDiceReq& request) override {
        Declare(GetPlayer().Get<PurchaseHistory>().diceDeclarations, ItemOf("Dice", request.DiceId).id);
        return {};
    }

    iap::DeclarePersonalizedIapRewardsRes
    DeclarePersonalizedIapRewards(const iap::DeclarePersonalizedIapRewardsReq& request) override {
        // Throws before anything is stored, so a refused declaration leaves the earlier ones as
        // they were.
        CheckDeclaration(*request.RequestedPersonalizedRewards);
        Declare(GetPlayer().Get<PurchaseHistory>().rewardDeclarations, *request.RequestedPersonalizedRewards);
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
        // Parsing without exceptions turns broken text into a discarded value, in which no field
        // is found. It then fails the order check below like a receipt without an order.
        const auto data = nlohmann::json::parse(receipt, nullptr, false);
        const auto text = [&](const char* name) {
            return data.contains(name) && data[name].is_string() ? data[name].get<std::string>() : "";
        };
        const std::string order = text("orderId");
        // A signature that can't be decoded is an empty optional and equals no string, so it ends
        // here too.
        if (order.empty() || text("productId") != productId ||
            FromBase64(signature.value_or(text("purchaseToken"))) != "kivo-store:" + order)
            return Only(iap::ProcessPurchaseResult::INVALID_DATA);
        // A missing state counts as unpaid as well. The first player to show the order stays its
        // buyer, because try_emplace doesn't replace an entry.
        if (text("purchaseState") != "0") {
            GetWorld().Get<UnpaidReceipts>().buyers.try_emplace(order, GetPlayer().Id());
            return Only(iap::ProcessPurchaseResult::PURCHASE_PENDING);
        }
        return Credit(productId, order, TimeOfPayment(text("purchaseTime")), extra);
    }

    iap::ProcessPurchaseRes Credit(const std::string& productId, const std::string& order, std::int64_t paidAt,
                                   const Shared<iap::PurchaseExtraData>& extra) {
        Player& player = GetPlayer();
        const iap::PurchaseItemInfo* item = FindProduct(productId);
        // Returns before the order is claimed, so a receipt for an unknown product isn't used up.
        if (!item)
            return Only(iap::ProcessPurchaseResult::INVALID_DATA);
        GetWorld().save(); // where nothing can be stored, the receipt stays unused
        auto& history = player.Get<PurchaseHistory>();
        // Inserting is both the test and the claim. It comes before any payment, so one order
        // can't be paid twice.
        if (!GetWorld().Get<CreditedReceipts>().orders.insert(order).second)
            return FirstAnswer(history, order);
        // Must be asked before the count goes up, or the first purchase of all rooms would look
        // like a second one.
        const bool isOfUse = IsOfUse(player, *item);
        ++history.counts[productId];
        // Takes the entry out, as the order is settled now. Without an entry, or if its player
        // can't be found, whoever shows the receipt counts as the buyer.
        const auto ordered = GetWorld().Get<UnpaidReceipts>().buyers.extract(order);
        Player* known = ordered ? GetWorld().FindPlayer(ordered.mapped()) : nullptr;
        Player& buyer = known ? *known : player;

        iap::ProcessPurchaseRes answer;
        iap::PersonalizedIapRewards declared;
        // The contents of these products come from the declaration. Another product that is of no
        // use pays its worth instead: all rooms at 9.99, bought again, brings 100,000 coins.
        if (productId.starts_with("pelrando.personalized.")) {
            declared = ContentsOf(*item, player, buyer,
                                  TakeDeclaration(buyer.Get<PurchaseHistory>().rewardDeclarations, paidAt));
            answer.PersonalizedIapRewards = declared;
        } else if (!isOfUse)
            declared.Coins = WorthInCoins(productId);
        const iap::PurchaseExtraData promised = extra ? *extra : iap::PurchaseExtraData();
        Sale sale{GetWorld(), player, buyer, *item, declared, promised, answer, paidAt};
        PayContents(sale);
        BoostLevel(sale);
        // Sellers run last and find the listed and declared contents already paid; the one for
        // piggy banks relies on that for declared coins.
        for (const auto give : Seller::All())
            give(sale);
        constexpr std::size_t remembered = 20;
        // Only the latest 20 answers are kept. The 21st pushes out the oldest, whose receipt then
        // gets just SUCCESS_ALREADY_PROCESSED. This must precede the save, or a repeated receipt
        // could lose its answer after a restart.
        history.answers.emplace_back(order, answer);
        if (history.answers.size() > remembered)
            history.answers.pop_front();
        GetWorld().save(); // the phone drops a receipt that was answered
        return answer;
    }

    // Whoever asks again hasn't heard what his purchase brought. Another player gets nothing for it.
    static iap::ProcessPurchaseRes FirstAnswer(const PurchaseHistory& history, const std::string& order) {
        // Searches the history of whoever asks, so an order credited to somebody else isn't found.
        for (const auto& [answered, answer] : history.answers)
            if (answered == order) {
                iap::ProcessPurchaseRes again = answer;
                again.ExtraInfo = nullptr; // the log-in has told of later changes
                return again;
            }
        return Only(iap::ProcessPurchaseResult::SUCCESS_ALREADY_PROCESSED);
    }
};

const MainService<InAppPurchases> inAppPurchases;
const RoomOpener allRooms([](Player& player) { return HasBought(player, allRoomsProduct); });

}

// Includes purchases whose contents were replaced by coins, since Credit counts each order that it
// accepts.
int TimesBought(Player& player, const std::string& productId) {
    const auto& counts = player.Get<PurchaseHistory>().counts;
    return counts.contains(productId) ? counts.at(productId) : 0;
}

bool HasBought(Player& player, const std::string& productId) {
    return TimesBought(player, productId) > 0;
}

}
