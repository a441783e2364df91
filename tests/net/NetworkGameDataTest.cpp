/*
 * Stores the data of a network game as JSON in the player prefs and reads it back. The record's
 * key depends on the user, so somebody else finds none. The fixture injects a local user whose id
 * a test can change; a test then saves through the provider or writes a record by hand, and calls
 * RestoreData, which returns false for what it can't read.
 */
#include "game/net/NetworkGameData.h"
#include "tests/net/Fakes.h"

using namespace kivo;
using testing::HasSubstr;

namespace {

struct User : ILocalUser {
    std::string id = "me";
    std::string UserId() const override { return id; }
};

struct NetworkGameDataTest : ConnectionFixture {
    NetworkGameDataTest() {
        container.BindInstance(&user).As<ILocalUser>();
        container.InjectInto(provider);
    }
    User user;
    NetworkGameDataProvider provider;
};

}

TEST_F(NetworkGameDataTest, ComesBackAsItWasStored) {
    NetworkGameData& data = provider.Data;
    // The stake doesn't fit into 32 bits, and the empty option is left out of the JSON.
    data.MatchData = MatchData{"room1-2", MatchType::ARENA, 5'000'000'000, std::nullopt, true, "Ada's table"};
    data.OpponentUserSeatId = 1;
    // Set so that SetGameJoinData has something to clear below.
    data.GameSpectateData = NetworkGameData::SpectateData();
    NetworkGameData::JoinData join;
    join.GameId = "game";
    join.GameConnectToken = "token";
    join.SeatId = 0;
    join.PlayersWereFriendsAtGameStartTime = false;
    data.SetGameJoinData(join);
    NetworkGameData::UserRep opponent;
    opponent.Name = "Ünal";
    // An empty seat is kept in the JSON, as null.
    data.SeatUserReps()[0] = nullptr;
    data.SeatUserReps()[1] = opponent;

    const std::string json = data.ToJson();
    EXPECT_THAT(json,
                testing::StartsWith(R"({"MatchData":{"RoomId":"room1-2","MatchType":2,"BetCoins":5000000000,)"
                                    R"("FromInvite":true,"CustomMatchName":"Ada's table"},)"
                                    R"("OpponentUserSeatId":1,"GameJoinDataJson":")"));
    EXPECT_THAT(json, testing::Not(HasSubstr("Spectate"))) << "who joins doesn't watch";
    EXPECT_THAT(json, HasSubstr(R"("SeatUserRepsJson":{"0":null,"1":")"));

    provider.SaveRestorationData();
    user.id = "somebody else";
    EXPECT_FALSE(provider.HasRestorationData());
    user.id = "me";
    // Emptied so that what follows can come from the prefs alone.
    provider.Data = {};
    ASSERT_TRUE(provider.RestoreData());
    EXPECT_EQ(provider.Data.ToJson(), json);
    EXPECT_EQ(std::string(provider.Data.OpponentUserRep()->Name), "Ünal");
    // The flag was set to false, and must come back as set, not as absent.
    EXPECT_TRUE(provider.Data.GameJoinData()->PlayersWereFriendsAtGameStartTime.Isset);
    EXPECT_THROW(NetworkGameData().OpponentUserRep(), std::out_of_range);
}

TEST_F(NetworkGameDataTest, ADamagedRecordSpoilsOneStartOnly) {
    for (const char* damaged : {"", "{", "[]", R"({"GameJoinDataJson":"?"})", R"({"GameJoinDataJson":"GP8="})",
                                R"({"SeatUserRepsJson":{"x":null}})", R"({"MatchData":7})"}) {
        KivoPlayerPrefs::SetString(provider.NetworkGameDataKey(), damaged);
        EXPECT_FALSE(provider.RestoreData()) << damaged;
        // After a failed restore the record no longer counts, so it isn't tried again.
        EXPECT_FALSE(provider.HasRestorationData()) << damaged;
    }
}
