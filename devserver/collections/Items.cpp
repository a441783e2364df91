/*
 * Keeps which collectable items a player has, which one is in use, which sets were paid for and
 * which trophies were won, all in one CollectedItems record per player. Three services answer the
 * game's calls from that record, and add their part of it to the log-in. Other server code goes
 * through GivePieces, GiveSet and GiveTrophy, or hands over a Reward that the payer here takes
 * apart. Pieces are stored first and told to the game afterwards, since the event carries the
 * state as it is when it is built.
 */
#include "devserver/collections/Items.h"

#include "devserver/Client.h"
#include "devserver/Kept.h"
#include "devserver/Rewards.h"
#include "protocol/server/ActivatableCollectablesService.h"
#include "protocol/server/CollectablesService.h"
#include "protocol/server/SetsService.h"

#include <set>

namespace kivo::devserver {

using namespace DataMainServer::CollectablesService;

namespace {

// A missing entry means no pieces, no wins or no paid set, so nothing has to be filled in for a
// new player.
struct CollectedItems {
    std::map<std::string, std::map<int, int>> pieces; // by collection and item
    // The item in use by collection, and the number of wins by trophy id.
    std::map<std::string, int> active, trophies;
    // Sets whose reward was paid. ClaimRewardForCollectingSet relies on a std::set refusing a
    // second insert.
    std::map<std::string, std::set<int>> claimedSets;
    KIVO_KEPT(CollectedItems, pieces, active, trophies, claimedSets)
};

// The way to a collection's pieces for reading and writing. Going through here keeps made-up
// collection names out of the record.
std::map<int, int>& PiecesIn(Player& player, const std::string& collection) {
    // Called for its check alone: it throws for an unknown collection before the line below would
    // create an entry under that name.
    ItemOf(collection, 0);
    return player.Get<CollectedItems>().pieces[collection];
}

// Copies the stored pieces only. An item that everybody owns may be missing here; the game learns
// of it from IsUnlockedByDefault in Describe.
GetCollectionRes StateOf(Player& player, const std::string& collection) {
    GetCollectionRes state;
    state.OwnedPiecesByItemId.Edit();
    for (const auto& [itemId, pieces] : PiecesIn(player, collection))
        state.OwnedPiecesByItemId[itemId] = pieces;
    return state;
}

// Works on a copy of the catalogue, because it removes what doesn't belong to the set. The result
// is never empty: a claim for an empty set would otherwise count as complete.
std::vector<CatalogueItem> ItemsOfSet(const std::string& collection, int setId) {
    std::vector<CatalogueItem> items = Catalogue();
    std::erase_if(items, [&](const CatalogueItem& item) { return item.collection != collection || item.set != setId; });
    // Set numbers start at 1, so items whose set is 0 or less can't be bought or claimed together.
    if (setId < 1 || items.empty())
        throw std::runtime_error("there is no such set");
    return items;
}

// Declared ahead because Mark calls it, while its body needs the whole Collectables class to find
// the player's service.
void TellCollection(Player& player, const std::string& collection, CollectionModifiedReason reason);

class Collectables : public Service<DevServer::MainServer::CollectablesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.CollectablesAuthInfo = CollectionsOf(GetPlayer());
    }

    // Answers for the player named in the request, who may be somebody else than the caller.
    GetCollectionRes GetCollection(const GetCollectionReq& request) override {
        GetPlayer();
        Player* owner = GetWorld().FindPlayer(request.UserId);
        if (!owner)
            throw std::runtime_error("there is no such player");
        return StateOf(*owner, request.CollectionId);
    }

    // Joins two things for each collection: the caller's pieces, and the description of its items
    // from the catalogue, which is the same for all players.
    GetAllUserCollectionsStateRes GetAllUserCollectionsState(const GetAllUserCollectionsStateReq&) override {
        GetAllUserCollectionsStateRes answer;
        for (const std::string& name : CollectionNames()) {
            CollectionInfoWithUserState collection;
            collection.UserState = StateOf(GetPlayer(), name);
            CollectionInfo& info = collection.Info.Edit();
            info.Id = name;
            info.PiecesRequiredToUnlockItem = piecesOfAnItem;
            for (const CatalogueItem& item : Catalogue())
                if (item.collection == name)
                    info.CollectableItems.push_back(Describe(item));
            answer.Collections.push_back(collection);
        }
        return answer;
    }

    DEBUG_MarkAllAsCollectedRes DEBUG_MarkAllAsCollected(const DEBUG_MarkAllAsCollectedReq& request) override {
        return Mark<DEBUG_MarkAllAsCollectedRes>(request.CollectionId, true, [&](const CatalogueItem& item) {
            // A negative set id means the whole collection. With 0, only items whose set is 0 are
            // marked.
            return request.SetId < 0 || item.set == request.SetId;
        });
    }
    DEBUG_MarkAllAsUncollectedRes DEBUG_MarkAllAsUncollected(const DEBUG_MarkAllAsUncollectedReq& request) override {
        return Mark<DEBUG_MarkAllAsUncollectedRes>(request.CollectionId, false,
                                                   [](const CatalogueItem&) { return true; });
    }
    DEBUG_MarkAsCollectedRes DEBUG_MarkAsCollected(const DEBUG_MarkAsCollectedReq& request) override {
        return Mark<DEBUG_MarkAsCollectedRes>(request.CollectionId, true,
                                              [&](const CatalogueItem& item) { return item.id == request.ItemId; });
    }
    DEBUG_MarkAsUncollectedRes DEBUG_MarkAsUncollected(const DEBUG_MarkAsUncollectedReq& request) override {
        return Mark<DEBUG_MarkAsUncollectedRes>(request.CollectionId, false,
                                                [&](const CatalogueItem& item) { return item.id == request.ItemId; });
    }

    // The common part of the four debug calls, which differ in the answer's type and in the test
    // for the items meant. If no item passes the test, nothing changes, but the event and the
    // answer are still sent.
    template <class Answer, class Meant> Answer Mark(const std::string& collection, bool collected, Meant isMeant) {
        std::map<int, int>& pieces = PiecesIn(GetPlayer(), collection);
        for (const CatalogueItem& item : Catalogue()) {
            // What everybody owns is left alone: PiecesOf counts it as full whatever is stored.
            if (item.collection != collection || item.ownedByAll || !isMeant(item))
                continue;
            // Collecting fills an item up at once. Uncollecting removes the entry, which reads as
            // no pieces.
            if (collected)
                pieces[item.id] = piecesOfAnItem;
            else
                pieces.erase(item.id);
        }
        TellCollection(GetPlayer(), collection, CollectionModifiedReason::ADMIN_MODIFICATION);
        Answer answer;
        answer.StateAfter = StateOf(GetPlayer(), collection);
        return answer;
    }

    static CollectableItemInfo Describe(const CatalogueItem& item) {
        CollectableItemInfo info;
        info.Id = item.id;
        info.Tier = item.tier;
        info.CanDropInGiftbox = item.drops;
        info.IsUnlockedByDefault = item.ownedByAll;
        info.SetId = item.set;
        info.BoundSeasonPassNumber = item.season;
        return info;
    }
};
const MainService<Collectables> collectablesService;

// Call it after the change, as it reads the pieces anew. A player who isn't online gets no event
// and sees the new state with the next log-in.
void TellCollection(Player& player, const std::string& collection, CollectionModifiedReason reason) {
    CollectionModifiedEvt event;
    event.CollectionId = collection;
    event.CollectionAfterModification = StateOf(player, collection);
    event.CollectionModifiedReason = reason;
    if (auto* service = Online<Collectables>(&player))
        service->PushCollectionModified(event);
}

// Remembers the board and the table a player uses. Other collections have no item in use.
class ActiveItems : public Service<DevServer::MainServer::ActivatableCollectablesServiceHandler> {
    using Request = DataMainServer::ActivatableCollectablesService::MarkItemActiveReq;
    using Answer = DataMainServer::ActivatableCollectablesService::MarkItemActiveRes;

    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        for (const char* collection : {"Boards", "Tables"}) {
            // A player who never chose gets 0 here, as the map creates a missing entry with that
            // value.
            const int active = GetPlayer().Get<CollectedItems>().active[collection];
            // The choice is checked again, because the item may have been uncollected since. Item
            // 0 then takes its place in the answer, while the stored choice stays.
            answer.AllUserActivatableCollectionsState.Edit().ActiveItemIdByCollectionId[collection] =
                Owns(GetPlayer(), collection, active) ? active : 0;
        }
    }

    Answer MarkItemActive(const Request& request) override {
        const std::string& collection = request.CollectionId;
        // Both checks come before the write, so the record holds only items that were owned when
        // they were chosen.
        if ((collection != "Boards" && collection != "Tables") || !Owns(GetPlayer(), collection, request.ItemId))
            throw std::runtime_error("this item can't be used");
        GetPlayer().Get<CollectedItems>().active[collection] = request.ItemId;
        return {};
    }
};
const MainService<ActiveItems> activeItemsService;

// Pays a reward once for each complete set, and tells the game which sets are paid.
class CompletedSets : public Service<DevServer::MainServer::SetsServiceHandler> {
    using Request = DataMainServer::Sets::ClaimRewardForCollectingSetReq;
    using Answer = DataMainServer::Sets::ClaimRewardForCollectingSetRes;

    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override { answer.ClaimedSetsInfo = Claimed(); }

    // Every item must be owned, and the reward grows with the sum of their tiers. Three items of
    // tiers 1, 2 and 3 are worth 6, which makes 6'000 coins and 60 charges.
    Answer ClaimRewardForCollectingSet(const Request& request) override {
        int worth = 0;
        for (const CatalogueItem& item : ItemsOfSet(request.CollectionId, request.SetId)) {
            if (!Owns(GetPlayer(), item.collection, item.id))
                throw std::runtime_error("the set isn't complete");
            worth += item.tier;
        }
        // Checks and marks in one step: insert reports false if the set was there already. It
        // stands after the check for completeness, so that a claim made too early doesn't use up
        // the reward, and before Pay, so that a repeated claim finds the mark.
        if (!GetPlayer().Get<CollectedItems>().claimedSets[request.CollectionId].insert(request.SetId).second)
            throw std::runtime_error("the set's reward was claimed before");
        Answer answer;
        Reward& reward = answer.ClaimedReward.Edit();
        reward.CoinReward.Edit().CoinAmount = 1'000 * worth;
        reward.Charges = 10 * worth;
        Pay(GetPlayer(), reward);
        answer.ClaimedSetsInfo = Claimed();
        return answer;
    }

    // Turns the stored sets into the protocol's lists, in ascending order. A collection without a
    // claim doesn't appear.
    DataMainServer::Sets::ClaimedSetsInfo Claimed() {
        DataMainServer::Sets::ClaimedSetsInfo info;
        auto& claimed = info.SetIdsWithClaimedRewardsByCollectionId.Edit();
        for (const auto& [collection, sets] : GetPlayer().Get<CollectedItems>().claimedSets)
            claimed[collection] = {sets.begin(), sets.end()};
        return info;
    }
};
const MainService<CompletedSets> setsService;

// Pays the parts of a Reward that are items or trophies, and ignores the rest. Items go through
// GivePieces, so a player who has the item already gets nothing for it.
const Payer itemsPayer([](Player& player, const Reward& reward, ClaimRewardRes&) {
    // Die 0 can't be given this way, since 0 stands for no die.
    if (reward.DiceToUnlock > 0)
        GivePieces(player, "Dice", reward.DiceToUnlock);
    // A reward that names an item without a count of pieces gives the whole item.
    if (const auto& item = reward.CollectableReward)
        GivePieces(player, item->CollectionId, item->ItemIdToGive,
                   item->ItemPiecesCount > 0 ? static_cast<int>(item->ItemPiecesCount) : piecesOfAnItem);
    if (!reward.Trophy.empty())
        GiveTrophy(player, reward.Trophy);
});

}

// Looks up the collection first, so an unknown one throws even before the item is looked at. An
// item that everybody owns counts as full without a stored entry.
int PiecesOf(Player& player, const std::string& collection, int itemId) {
    const std::map<int, int>& pieces = PiecesIn(player, collection);
    return ItemOf(collection, itemId).ownedByAll ? piecesOfAnItem : pieces.contains(itemId) ? pieces.at(itemId) : 0;
}

// The catalogue is searched first, and && stops there for an unknown item. That is why this
// answers false where PiecesOf would throw.
bool Owns(Player& player, const std::string& collection, int itemId) {
    const auto isIt = [&](const CatalogueItem& item) { return item.id == itemId && item.collection == collection; };
    return std::ranges::any_of(Catalogue(), isIt) && PiecesOf(player, collection, itemId) >= piecesOfAnItem;
}

int GivePieces(Player& player, const std::string& collection, int itemId, int pieces, CollectionModifiedReason reason) {
    // Gives no more than is missing: with 3 of 4 pieces, a gift of 4 adds 1. A negative count adds
    // 0. std::clamp needs an upper bound of at least 0, so no code may store more than
    // piecesOfAnItem.
    const int needed = std::clamp(pieces, 0, piecesOfAnItem - PiecesOf(player, collection, itemId));
    // An item that is full already causes no event.
    if (needed > 0) {
        PiecesIn(player, collection)[itemId] += needed;
        TellCollection(player, collection, reason);
    }
    return needed;
}

// Fills each item up whatever was there. ItemsOfSet throws before anything is written, and the
// game gets one event for the whole set instead of one for each item.
void GiveSet(Player& player, const std::string& collection, int setId) {
    for (const CatalogueItem& item : ItemsOfSet(collection, setId))
        PiecesIn(player, collection)[item.id] = piecesOfAnItem;
    TellCollection(player, collection, CollectionModifiedReason::IAP_UNLOCK_SET);
}

CollectablesAuthInfo CollectionsOf(Player& player) {
    CollectablesAuthInfo info;
    for (const std::string& name : CollectionNames()) {
        CollectionUserState state;
        state.CollectionId = name;
        state.UserState = StateOf(player, name);
        info.Collections.push_back(state);
    }
    return info;
}

const std::map<std::string, int>& TrophiesOf(Player& player) {
    return player.Get<CollectedItems>().trophies;
}

// A first win creates the entry at 0 and raises it to 1. No event is sent for it.
void GiveTrophy(Player& player, const std::string& trophyId) {
    ++player.Get<CollectedItems>().trophies[trophyId];
}

}
