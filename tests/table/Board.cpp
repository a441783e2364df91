/*
 * Checks the way from a room id to a loaded table. The fixture fills the room and tournament data
 * first, because the lookup turns an id into a resource path with their help. The path then goes
 * to the scene setup, which yields the table and floor, or the loader does the whole way and
 * reports success or failure.
 */
#include "game/net/NetworkGameData.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/services/rooms/TournamentRepresentation.h"
#include "game/table/board/BoardLoader.h"
#include "tests/table/Fixture.h"

namespace kivo {

using testing::HasSubstr;

// The ids and groups are picked for the cases below: group 7 has no table of its own, and rank 9
// belongs to a room whose table can't be loaded.
static DataMainServer::RoomInfosNS::RoomInfos SomeRooms() {
    DataMainServer::RoomInfosNS::RoomInfos rooms;
    for (const auto& [id, group] : {std::pair{"bet3", 3}, {"bet7", 7}, {"My_JustGin", 1}}) {
        RoomInfoBet room;
        room.RoomId = id;
        room.GroupId = group;
        rooms.BetRooms.push_back(room);
    }
    RoomInfoArena arena;
    arena.RoomId = "arena";
    arena.GroupId = 4;
    rooms.ArenaRooms.push_back(arena);
    for (const auto& [id, number] : {std::pair{"rank2", 2}, {"rankless", 9}}) {
        RoomInfoTournamentRank rank;
        rank.RoomId = id;
        rank.RankNo = number;
        rooms.TournamentRankRooms.push_back(rank);
    }
    return rooms;
}

struct BoardTest : TableTest {
    // The container is a member with an initialiser, so it is ready before this body runs, though
    // it is declared further down.
    BoardTest() {
        container.Get<RoomInfosRepresentation>()->SetRoomInfos(SomeRooms());
        GetTournamentInfoRes week;
        week.RankBoardIds = {"RoomA", "RoomB"};
        container.Get<TournamentRepresentation>()->SetTournamentInfo(week);
    }
    Container& container = *Scenes::Current();
};

TEST_F(BoardTest, EveryRoomHasItsTable) {
    const std::pair<const char*, const char*> cases[] = {
        {"bet3", "RoomD"},
        {"bet7", "RoomA"},
        {"arena", "RoomE"},
        {"My_JustGin", "Table_Justgin"},
        {"rank2", "Table_Tournament_2"},
        {"elsewhere", "RoomA"},
    };
    // A room that nobody knows and a group without a mapping both end at RoomA; the log line
    // checked below comes from bet7.
    for (const auto& [room, table] : cases) {
        const std::string path = container.Get<RoomResourceMap>()->GetByRoomId(room);
        EXPECT_EQ(path, std::string("Views/Rooms/") + table);
        const auto preset = container.Get<GameSceneSetup>()->SetRoomByResourcePath(path, true);
        // Stops the test here, since the next lines reach through the preset.
        ASSERT_TRUE(preset) << path;
        EXPECT_TRUE(preset->GetTableTemplate()) << path;
        EXPECT_TRUE(preset->GetFloorMaterial()) << path;
    }
    EXPECT_THAT(log, HasSubstr("Mapping doesn't contain key: 7. Returned default id."));
}

// A missing table is reported at once, so that nobody waits for it; ids from outside can't leave the folder of rooms.
TEST_F(BoardTest, MissingTablesAreReported) {
    struct Match {
        std::string RoomId, OverrideBoardId;
    };
    // An override takes the place of the room's own table, so bet3 succeeds or fails with the name
    // that is given.
    const std::pair<Match, AssetLoadingResult> cases[] = {
        {{"bet3", ""}, AssetLoadingResult::SUCCESS},
        {{"bet3", "Table_Tournament_5"}, AssetLoadingResult::SUCCESS},
        {{"rankless", ""}, AssetLoadingResult::FAIL},
        {{"bet3", "NoSuchTable"}, AssetLoadingResult::FAIL},
        {{"bet3", "../Tables/RoomA"}, AssetLoadingResult::FAIL},
        {{"bet3", "../../../etc/passwd"}, AssetLoadingResult::FAIL},
    };
    for (const auto& [match, expected] : cases) {
        // Stays empty if the callback is never called. As it is compared right after the call, the
        // loader has to answer before it returns.
        std::optional<AssetLoadingResult> result;
        container.Get<BoardLoader>()->LoadBoard(
            MatchData{match.RoomId, MatchType::BET, 0, match.OverrideBoardId, false, {}},
            [&](AssetLoadingResult r) { result = r; }, true, nullptr);
        EXPECT_EQ(result, expected) << match.RoomId << " " << match.OverrideBoardId;
    }
    container.Get<GameSceneSetup>()->SetRoomByResourcePath("Views/Rooms/NoSuchTable", false);
    EXPECT_TRUE(container.Get<GameSceneSetup>()->Room()) << "the standard table stands in";
}

}
