/*
 * Both searches share one pass that remembers the cheapest room and the dearest that fits, and
 * differ in the price, the test and the level filter that FindBetRoom applies first.
 */
#include "game/menu/carousel/AdvertRooms.h"

#include <algorithm>

namespace kivo {

// With prices 100, 500 and 2000 and a limit of 600 the answer is 500; with a limit of 50 it is
// 100. Among equal prices the first room wins, as both comparisons are strict.
template <class Room, class Price, class Fits>
static Shared<Room> DearestThatFits(const std::vector<Shared<Room>>& rooms, Price price, Fits fits) {
    Shared<Room> cheapest, best;
    for (const Shared<Room>& room : rooms) {
        if (!cheapest || price(*room) < price(*cheapest))
            cheapest = room;
        if (fits(*room) && (!best || price(*room) > price(*best)))
            best = room;
    }
    return best ? best : cheapest;
}

Shared<RoomInfoArena> AdvertRooms::FindBestArena(const std::vector<Shared<RoomInfoArena>>& rooms, std::int64_t coins,
                                                 int level) {
    return DearestThatFits(
        rooms, [](const RoomInfoArena& room) -> std::int64_t { return room.EntryCoins; },
        [&](const RoomInfoArena& room) { return level >= room.MinLevel && coins >= room.EntryCoins; });
}

Shared<RoomInfoBet> AdvertRooms::FindBetRoom(const std::vector<Shared<RoomInfoBet>>& rooms, std::int64_t coins,
                                             int level, std::int64_t minimumCoins) {
    // A copy, because the caller's list must stay whole. Filtering first means that even the
    // cheapest fallback is open at this level, which FindBestArena does not promise.
    std::vector<Shared<RoomInfoBet>> open = rooms;
    std::erase_if(open, [level](const auto& room) { return room->MinLevel > level; });
    // With a minimum of 500, a purse of 10000 gives 2500 and one of 1000 gives 500.
    const std::int64_t target = std::max(minimumCoins, coins / 4);
    return DearestThatFits(
        open, [](const RoomInfoBet& room) -> std::int64_t { return room.BetCoins; },
        [target](const RoomInfoBet& room) { return room.BetCoins <= target; });
}

}
