/*
 * Builds the fixed lists of rooms and checks whether a player may enter one. MakeRooms derives the
 * bet, Just Gin and arena rooms from the groups' stakes and the tournament rooms from their rank,
 * and Rooms keeps the result. FindRoom brings a room of whichever kind into the common form of
 * Room, whose level and stake can then be given to CheckLevel and CheckCoins. A registered
 * RoomOpener can lift the level limit, but not the need for coins.
 */
#include "devserver/matchmaking/Rooms.h"

#include "devserver/events/GameEventsService.h"

namespace kivo::devserver {

using namespace DataMainServer::RoomInfosNS;

namespace {

// The stakes of each group's rooms, and the level that opens the group.
struct Group {
    int minLevel;
    std::vector<std::int64_t> bets;
};
const std::vector<Group> groups = {{0, {100, 250, 500}},
                                   {5, {1'000, 2'500, 5'000}},
                                   {10, {10'000, 25'000, 50'000}},
                                   {15, {100'000, 250'000, 500'000}},
                                   {20, {1'000'000, 2'500'000, 5'000'000}}};

// The ids differ between the kinds, and the tournament recognizes its matches by room id alone, so
// a new kind needs a prefix of its own.
RoomInfos MakeRooms() {
    RoomInfos rooms;
    for (int group = 0; group < static_cast<int>(groups.size()); ++group) {
        const auto& [minLevel, bets] = groups[group];
        for (int place = 0; place < static_cast<int>(bets.size()); ++place) {
            RoomInfoBet room;
            room.RoomId = "room" + std::to_string(group) + "-" + std::to_string(place);
            room.GroupId = group;
            room.BetId = place;
            room.BetCoins = bets[place];
            // Each dearer room asks for one level more: room2-1 has a stake of 25,000 and opens at
            // level 11.
            room.MinLevel = minLevel + place;
            rooms.BetRooms.push_back(room);
        }
        // Takes the lowest stake of its group. MinLevel and BetId keep the defaults of the record.
        RoomInfoBet justGin;
        justGin.RoomId = "room" + std::to_string(group) + "-justgin";
        justGin.GroupId = group;
        justGin.BetCoins = bets.front();
        rooms.JustGinRooms.push_back(justGin);
    }
    for (int group = 0; group < static_cast<int>(groups.size()); ++group) {
        const std::int64_t bet = groups[group].bets.front();
        RoomInfoArena arena;
        arena.RoomId = "arena" + std::to_string(group);
        arena.GroupId = group;
        arena.BetCoins = bet;
        // Group 1 has a stake of 1,000, so the entry costs 2,000, the reward is 15,000 and the
        // trophy is arena_cup_b.
        arena.EntryCoins = 2 * bet;
        arena.RewardCoins = 15 * bet;
        arena.RewardTrophyId = std::string("arena_cup_") + char('a' + group);
        arena.MinLevel = groups[group].minLevel;
        rooms.ArenaRooms.push_back(arena);
    }
    for (int rank = 1; rank <= 5; ++rank) {
        RoomInfoTournamentRank room;
        room.RoomId = "tournament" + std::to_string(rank);
        room.RankNo = rank;
        // Rank 3 needs 4 points, costs 1,500 to enter and pays 9,000.
        room.RequiredPoints = rank + 1;
        room.EntryCoins = 500 * rank;
        room.RewardCoins = 3'000 * rank;
        room.BetCoins = 100 * rank;
        rooms.TournamentRankRooms.push_back(room);
    }
    return rooms;
}

}

const RoomInfos& Rooms() {
    // Built at the first call, so static objects in other files can use it whatever the order in
    // which they are set up.
    static const RoomInfos rooms = MakeRooms();
    return rooms;
}

Room FindRoom(const std::string& roomId, RoomKind kind) {
    const auto search = [&](const auto& rooms) {
        for (const auto& room : rooms)
            if (room->RoomId == roomId) {
                // Decided at compile time, because a tournament room has no MinLevel and the
                // others no RankNo. A tournament room gets level 0 here, and its rank is checked
                // by CheckIsInRank.
                if constexpr (requires { room->MinLevel; })
                    return Room{roomId, room->BetCoins, room->MinLevel, room->GroupId};
                else
                    return Room{roomId, room->BetCoins, 0, room->RankNo};
            }
        throw std::runtime_error("there is no such room");
    };
    switch (kind) {
    case RoomKind::JustGin:
        return search(Rooms().JustGinRooms);
    case RoomKind::Arena:
        return search(Rooms().ArenaRooms);
    case RoomKind::Tournament:
        return search(Rooms().TournamentRankRooms);
    default:
        return search(Rooms().BetRooms);
    }
}

std::vector<bool (*)(Player&)>& RoomOpener::All() {
    // Inside the function, the list exists before the first RoomOpener adds itself, whichever file
    // that one is in.
    static std::vector<bool (*)(Player&)> all;
    return all;
}

static const RoomOpener openHouse([](Player& player) {
    return RunningEvent(player.world, GameEventId::ALL_ROOMS_UNLOCKED_WEEKEND) ||
        RunningEvent(player.world, GameEventId::ALL_ROOMS_UNLOCKED_NORMAL);
});

void CheckLevel(Player& player, int minLevel) {
    // The openers are asked only when the level is too low, and one yes is enough.
    if (player.rep.Level < minLevel &&
        std::ranges::none_of(RoomOpener::All(), [&](auto opens) { return opens(player); }))
        throw std::runtime_error("the player's level doesn't open this room");
}

// Exactly the stake is enough, and nothing is taken here. For arenas and ranks too this compares
// BetCoins, not EntryCoins.
void CheckCoins(const Player& player, const Room& room) {
    if (player.rep.Coins < room.bet)
        throw std::runtime_error("not enough coins for this room");
}

}
