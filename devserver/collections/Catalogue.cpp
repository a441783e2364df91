/*
 * Writes the list of collectable items in code and answers questions about it. WriteCatalogue goes
 * through the collections one after the other: Begin names the collection and restarts the
 * numbering of sets, and what is added afterwards belongs to it. The list is built once, at the
 * first call of Catalogue, and doesn't change later, so pointers and references to its items stay
 * good.
 */
#include "devserver/collections/Catalogue.h"

#include <stdexcept>

namespace kivo::devserver {

namespace {

class CatalogueWriter {
public:
    std::vector<CatalogueItem> items;

    // Each collection starts with an item of id 0 that everybody owns and no giftbox holds.
    void Begin(std::string name) {
        collection = std::move(name);
        set = 0;
        Add({.ownedByAll = true});
    }
    // Fills in the current collection, so callers leave that field out.
    void Add(CatalogueItem item) {
        item.collection = collection;
        items.push_back(std::move(item));
    }
    // Counts up first, so the first set after Begin has number 1.
    void NextSet(const std::vector<int>& common, const std::vector<int>& rare, int legendary) {
        ++set;
        for (const int id : common)
            Add({.id = id, .tier = 1, .set = set, .drops = true});
        for (const int id : rare)
            Add({.id = id, .tier = 2, .set = set, .drops = true});
        Add({.id = legendary, .tier = 3, .set = set, .drops = true});
    }
    // Started with 1, the sets begin at 1, 7 and 13, each with three common, two rare and one
    // legendary item. Number 19 follows as the item of season 1, outside the sets and the
    // giftboxes.
    void ThreeSetsOfSix(int first) {
        for (int id = first; id < first + 18; id += 6)
            NextSet({id, id + 1, id + 2}, {id + 3, id + 4}, id + 5);
        Add({.id = first + 18, .tier = 3, .season = 1});
    }

    int set = 0;

private:
    std::string collection;
};

std::vector<CatalogueItem> WriteCatalogue() {
    CatalogueWriter list;
    list.Begin("Boards");
    list.ThreeSetsOfSix(1);

    list.Begin("Tables");
    // The five tables of the groups form set 1 by hand, so the sets below become 2 to 4. Halving
    // the group gives them tiers 1, 1, 2, 2 and 3.
    list.set = 1;
    for (int group = 0; group < 5; ++group)
        list.Add({.id = group + 1, .tier = 1 + group / 2, .set = 1, .group = group});
    list.ThreeSetsOfSix(6);

    list.Begin("AvatarFrames");
    list.ThreeSetsOfSix(1);

    list.Begin("Emotes");
    for (int id = 1; id <= 11; ++id)
        list.Add({.id = id, .tier = id < 10 ? 1 : 2, .ownedByAll = true});
    list.Add({.id = 12, .tier = 3, .season = 1});
    // Sets of eight, from 16, 24 and 32: of the first, 16 to 18 are common, 19 to 22 rare and 23
    // legendary.
    for (int id = 16; id < 40; id += 8)
        list.NextSet({id, id + 1, id + 2}, {id + 3, id + 4, id + 5, id + 6}, id + 7);

    list.Begin("Dice");
    list.NextSet({1, 2, 3, 6}, {7, 8, 9}, 10);
    list.NextSet({12, 13, 14, 26}, {4, 5, 11}, 60);
    list.NextSet({17, 19, 24, 25}, {15, 16, 31}, 62);
    list.NextSet({21, 22, 27, 28}, {20, 30, 35}, 61);
    list.NextSet({23, 29, 34, 42}, {43, 44, 54}, 57);
    list.NextSet({50, 51, 52, 53}, {46, 48, 49}, 47);
    list.NextSet({18, 32, 33, 56}, {45, 55, 58}, 59);
    // Numbered in the order of this list: 41 belongs to season 1, 37 to 2 and 38 to 3.
    for (int season = 0; const int id : {41, 37, 38})
        list.Add({.id = id, .tier = 3, .season = ++season});
    for (const int id : {36, 39, 40}) // of events
        list.Add({.id = id, .tier = 3});
    return list.items;
}

}

const std::vector<std::string>& CollectionNames() {
    // Must match the names passed to Begin, since items are found by comparing them.
    static const std::vector<std::string> names = {"Boards", "Tables", "AvatarFrames", "Emotes", "Dice"};
    return names;
}

const std::vector<CatalogueItem>& Catalogue() {
    static const std::vector<CatalogueItem> items = WriteCatalogue();
    return items;
}

const CatalogueItem& ItemOf(const std::string& collection, int itemId) {
    for (const CatalogueItem& item : Catalogue())
        if (item.id == itemId && item.collection == collection)
            return item;
    throw std::runtime_error("there is no such item");
}

std::optional<int> SeasonItem(const std::string& collection, int season) {
    // The first test keeps a question for season -1 from finding the items that belong to no
    // season.
    for (const CatalogueItem& item : Catalogue())
        if (item.season >= 0 && item.season == season && item.collection == collection)
            return item.id;
    return std::nullopt;
}

}
