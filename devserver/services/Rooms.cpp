/*
 * Builds one fixed list of rooms from a small table of stakes and offers it whole, through Rooms,
 * or one room at a time, through FindRoom. MakeRooms derives ids, stakes, fees and levels from the
 * table, and its result is shared by everything that asks. The Tournament service puts that list
 * into the login answer, together with the state of the current tournament week, which it computes
 * from the clock alone. No state of a player is read or changed here.
 */
#include "devserver/services/Rooms.h"

#include "devserver/Service.h"
#include "protocol/server/ArenaService.h"
#include "protocol/server/RankedTournamentService.h"

namespace kivo::devserver {

using namespace DataMainServer::RoomInfosNS;

namespace {

// The stakes of each group's rooms, and the level that opens the group.
struct Group {
    int minLevel;
    std::vector<std::int64_t> bets;
};
// The index in this table becomes the GroupId and part of the room ids. MakeRooms takes the first
// stake of every group and reads the first three groups for the arenas, so no list of stakes may
// be empty and at least three groups must stay.
const std::vector<Group> groups = {{0, {100, 250, 500}},
                                   {5, {1'000, 2'500, 5'000}},
                                   {10, {10'000, 25'000, 50'000}},
                                   {15, {100'000, 250'000, 500'000}},
                                   {20, {1'000'000, 2'500'000, 5'000'000}}};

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
            // Dearer rooms of a group open one level later each: group 1, place 2 is "room1-2"
            // with a stake of 5'000 and level 5 + 2 = 7.
            room.MinLevel = minLevel + place;
            rooms.BetRooms.push_back(room);
        }
        // One such room per group, at its lowest stake and its opening level; BetId is left as the
        // record has it.
        RoomInfoBet justGin;
        justGin.RoomId = "room" + std::to_string(group) + "-justgin";
        justGin.GroupId = group;
        justGin.BetCoins = bets.front();
        justGin.MinLevel = minLevel;
        rooms.JustGinRooms.push_back(justGin);
    }
    // Arena 1, for example, has a stake of 1'000, costs 2'000 to enter, pays 15'000 and opens at
    // level 5. Its trophy is "arena_2", as trophies count from 1 and groups from 0.
    for (int group = 0; group < 3; ++group) {
        const std::int64_t bet = groups[group].bets.front();
        RoomInfoArena arena;
        arena.RoomId = "arena" + std::to_string(group);
        arena.GroupId = group;
        arena.BetCoins = bet;
        arena.EntryCoins = 2 * bet;
        arena.RewardCoins = 15 * bet;
        arena.RewardTrophyId = "arena_" + std::to_string(group + 1);
        arena.MinLevel = groups[group].minLevel;
        rooms.ArenaRooms.push_back(arena);
    }
    // Rank 3 asks for 4 points and 1'500 coins, pays 9'000 and plays for 300.
    for (int rank = 1; rank <= 5; ++rank) {
        RoomInfoTournamentRank room;
        room.RoomId = "tournament" + std::to_string(rank);
        room.RankNo = rank;
        room.RequiredPoints = rank + 1;
        room.EntryCoins = 500 * rank;
        room.RewardCoins = 3'000 * rank;
        room.BetCoins = 100 * rank;
        rooms.TournamentRankRooms.push_back(room);
    }
    return rooms;
}

class Tournament : public Service<DevServer::MainServer::RankedTournamentServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.RoomInfos = Rooms();
        answer.TournamentInfo = GetTournamentInfo({});
    }
    DataMainServer::RankedTournament::GetTournamentInfoRes
    GetTournamentInfo(const DataMainServer::RankedTournament::GetTournamentInfoReq&) override {
        // Ticks are ten-millionths of a second. Weeks are counted from tick zero, so a new one
        // begins at a multiple of this number and not necessarily on a Monday.
        constexpr std::int64_t ticksPerWeek = 7ll * 24 * 60 * 60 * 10'000'000;
        const std::int64_t week = World::UtcTicks() / ticksPerWeek;
        DataMainServer::RankedTournament::GetTournamentInfoRes info;
        // The id runs from 1 to 53 and then starts again; the trophy returns every five weeks.
        // Week 2900 gives id 39 and "ring_1".
        info.WeekId = static_cast<int>(week % 53 + 1);
        info.RewardTrophyId = "ring_" + std::to_string(week % 5 + 1);
        for (int rank = 1; rank <= 5; ++rank)
            info.RankBoardIds.push_back("Table_Tournament_" + std::to_string(rank));
        info.ResetTimeUTCTicks = (week + 1) * ticksPerWeek;
        return info;
    }
};

class Arena : public Service<DevServer::MainServer::ArenaServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.UserArenaInfo.Edit().EnteredRooms.Edit();
    }
};

const MainService<Tournament> tournament;
const MainService<Arena> arena;

}

const RoomInfos& Rooms() {
    // Built on the first call and unchanged afterwards. The table it reads is itself filled during
    // static initialisation, so static initialisers of other files must not call this.
    static const RoomInfos rooms = MakeRooms();
    return rooms;
}

std::optional<Room> FindRoom(const std::string& roomId) {
    std::optional<Room> found;
    const auto search = [&](const auto& rooms) {
        for (const auto& room : rooms)
            if (!found && room->RoomId == roomId) {
                found = Room{roomId, room->BetCoins, 0};
                // A kind of room without a MinLevel member keeps the 0 set above; a plain access
                // would not compile for it.
                if constexpr (requires { room->MinLevel; })
                    found->minLevel = room->MinLevel;
            }
    };
    // The first match wins, so this order would decide if two lists shared an id. An unknown id
    // gives nullopt.
    search(Rooms().BetRooms);
    search(Rooms().JustGinRooms);
    search(Rooms().ArenaRooms);
    search(Rooms().TournamentRankRooms);
    return found;
}

}
