#pragma once
#include "devserver/World.h"
#include "protocol/records/InAppPurchaseService.h"

// What the store sells. Products.cpp lists every product with its price and contents.
//
// The store itself pays coins, levels, the piggy bank, gifts and dice, and through `Pay` all that a Reward can hold:
// charges, giftboxes, scratch cards, lucky boxes, trophies. A feature that sells something else enters a seller:
//
//     const Seller passes([](Sale& sale) {
//         if (sale.item.HasBattlePassTicket || sale.declared.BattlePassBoost) …
//     });

namespace kivo::devserver {

// A purchase that is being credited; this happens once for each receipt.
struct Sale {
    World& world;
    Player& player;
    Player& buyer; // who has ordered it and said what it is for; the phone may belong to another account since then
    const DataMainServer::InAppPurchase::PurchaseItemInfo& item;
    const DataMainServer::InAppPurchase::PersonalizedIapRewards&
        declared;                                                  // of a personalized product, and worth its price
    const DataMainServer::InAppPurchase::PurchaseExtraData& extra; // what the game says an offer promised
    DataMainServer::InAppPurchase::ProcessPurchaseRes& answer;
    std::int64_t paidAt; // ticks; it may be long ago
};

// Hears of every sale, before the game has the answer.
struct Seller {
    explicit Seller(void (*give)(Sale&)) { All().push_back(give); }
    static std::vector<void (*)(Sale&)>& All();
};

const std::vector<DataMainServer::InAppPurchase::PurchaseItemInfo>& Products();
const DataMainServer::InAppPurchase::PurchaseItemInfo* FindProduct(const std::string& productId);

int TimesBought(Player& player, const std::string& productId);
bool HasBought(Player& player, const std::string& productId); // "pelrando.allroomsunlocked" opens every room

}
