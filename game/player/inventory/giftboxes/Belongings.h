#pragma once
#include "engine/core/Container.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "protocol/records/shared/Giftbox.h"

namespace kivo {

// The coins and pieces that the player has. When the answer to an opening was lost, the difference between before and
// after shows what was inside; only what duplicates were worth in charges stays untold.
class Belongings {
public:
    static Belongings Now(Container& project);
    std::vector<Shared<DataMainServer::Giftboxes::BoxRewardItem>> GainedSince(const Belongings& before) const;

private:
    std::int64_t coins = 0;
    std::map<std::string, PiecesByItemId> pieces; // by collection
};

}
