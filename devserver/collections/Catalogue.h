#pragma once
#include <optional>
#include <string>
#include <vector>

// Everything that can be collected. The game has the same list in content/collections.
namespace kivo::devserver {

constexpr int piecesOfAnItem = 4;

struct CatalogueItem {
    std::string collection;
    int id = 0;
    int tier = 1; // 1 common, 2 rare, 3 legendary
    int set = 0;
    bool drops = false; // from giftboxes
    bool ownedByAll = false;
    int season = -1; // the pass that gives it
    int group = -1;  // the rooms in which it is won
};

const std::vector<std::string>& CollectionNames();
const std::vector<CatalogueItem>& Catalogue();
const CatalogueItem& ItemOf(const std::string& collection, int itemId); // throws for what isn't there
std::optional<int> SeasonItem(const std::string& collection, int season);

}
