#pragma once
#include "devserver/store/Products.h"

// The game says what a personalized product holds, and names no price until the receipt comes.

namespace kivo::devserver {

using DataMainServer::InAppPurchase::PersonalizedIapRewards;

std::int64_t WorthInCoins(const std::string& productId); // for whoever can't use what it holds

void CheckDeclaration(const PersonalizedIapRewards& rewards); // throws for what doesn't exist

// What the player gets: what the buyer has declared if that is to be had at its price, else its worth in coins.
PersonalizedIapRewards ContentsOf(const DataMainServer::InAppPurchase::PurchaseItemInfo& product, Player& player,
                                  Player& buyer, const std::optional<PersonalizedIapRewards>& declared);

}
