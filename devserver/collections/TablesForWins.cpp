/*
 * Counts a player's wins by room and gives a group's table for enough of them. A finished match or
 * a debug call leads to CountWinForTable, which raises the count and sends the new progress to a
 * player who is online. The table itself isn't given by the last win: the game has to claim it,
 * and ClaimBoard checks the counts again.
 */
#include "devserver/collections/TablesForWins.h"

#include "devserver/Client.h"
#include "devserver/Kept.h"
#include "devserver/collections/Items.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/BoardsForWinsService.h"

namespace kivo::devserver {

namespace {

namespace wins = DataMainServer::BoardsForWins;

constexpr int winsInEachRoom = 3;

struct WinsByRoom {
    std::map<std::string, int> wins;
    KIVO_KEPT(WinsByRoom, wins)
};

// Builds the progress of all groups: first the bet rooms, which create the groups, then the
// arenas, which are filled into them.
wins::BoardsForWinsProgress ProgressOf(Player& player) {
    wins::BoardsForWinsProgress progress;
    const auto inRoom = [&](const std::string& roomId) {
        wins::ProgressInRoom room;
        // An empty room id stands for an arena that isn't there: 0 wins of 0.
        room.RequiredWins = roomId.empty() ? 0 : winsInEachRoom;
        room.WinsPlayerHasNow = roomId.empty() ? 0 : player.Get<WinsByRoom>().wins[roomId];
        return room;
    };
    for (const auto& room : Rooms().BetRooms) {
        auto& group = progress.ProgressInGroupByGroupId[room->GroupId];
        // The first bet room of a group creates it, with the empty arena as a start.
        if (!group) {
            group = Shared<wins::ProgressInGroup>::New();
            group->ProgressInArena = inRoom("");
        }
        group->ProgressInRoomByBetId[room->BetId] = inRoom(room->RoomId);
    }
    // at() throws for a group that no bet room has created, so an arena's group needs at least one
    // bet room.
    for (const auto& arena : Rooms().ArenaRooms)
        progress.ProgressInGroupByGroupId.at(arena->GroupId)->ProgressInArena = inRoom(arena->RoomId);
    return progress;
}

// Of a group, or of all; the arena last.
std::vector<std::pair<std::string, int>> RoomsForTables(std::optional<int> group = {}) {
    std::vector<std::pair<std::string, int>> rooms;
    const auto add = [&](const auto& list) {
        for (const auto& room : list)
            if (!group || room->GroupId == *group)
                rooms.emplace_back(room->RoomId, room->GroupId);
    };
    add(Rooms().BetRooms);
    add(Rooms().ArenaRooms);
    return rooms;
}

class TablesForWins : public Service<DevServer::MainServer::BoardsForWinsServiceHandler> {
public:
    void Tell(int group) {
        wins::ProgressMadeEvt event;
        event.GroupId = group;
        event.BoardsForWinsProgress = ProgressOf(GetPlayer());
        PushProgressMade(event);
    }

private:
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.BoardsForWinsProgress = ProgressOf(GetPlayer());
    }

    // Asks for three wins in each room of the group, the arena included. A repeated claim is
    // harmless, since GivePieces adds nothing to a full item.
    wins::ClaimBoardRes ClaimBoard(const wins::ClaimBoardReq& request) override {
        const auto table = std::ranges::find(Catalogue(), request.GroupId, &CatalogueItem::group);
        if (request.GroupId < 0 || table == Catalogue().end())
            throw std::runtime_error("the group has no table");
        for (const auto& [roomId, group] : RoomsForTables(request.GroupId))
            if (GetPlayer().Get<WinsByRoom>().wins[roomId] < winsInEachRoom)
                throw std::runtime_error("the table isn't earned yet");
        GivePieces(GetPlayer(), table->collection, table->id);
        return {};
    }

    wins::DEBUG_GiveProgressRes DEBUG_GiveProgress(const wins::DEBUG_GiveProgressReq& request) override {
        // BetId is used as a position in the group's list. With three bet rooms, 0 to 2 are those
        // and 3 is the arena; anything beyond throws.
        CountWinForTable(GetPlayer(), RoomsForTables(request.GroupId).at(request.BetId).first);
        return {};
    }

    wins::DEBUG_ResetRes DEBUG_Reset(const wins::DEBUG_ResetReq&) override {
        GetPlayer().Get<WinsByRoom>().wins.clear();
        // The event carries the progress of all groups, whichever group it names.
        Tell(0);
        return {};
    }
};
const MainService<TablesForWins> tablesForWinsService;

// A match without a winner counts for nobody.
const AfterMatch winsEarnTables([](World&, const MatchReport& report) {
    if (Player* winner = report.Winner())
        CountWinForTable(*winner, report.request.roomId);
});

}

void CountWinForTable(Player& player, const std::string& roomId) {
    for (const auto& [id, group] : RoomsForTables()) {
        // The count stops at three. Further wins change nothing and send no event.
        if (id != roomId || player.Get<WinsByRoom>().wins[id] >= winsInEachRoom)
            continue;
        ++player.Get<WinsByRoom>().wins[id];
        if (auto* service = Online<TablesForWins>(&player))
            service->Tell(group);
    }
}

}
