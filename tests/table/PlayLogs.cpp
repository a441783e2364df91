/*
 * Puts a play log with numbered fields into the preferences, stores a second log through
 * PlayLogsStorage, then checks the raw JSON and both logs as they are read back.
 */
#include "game/table/results/PlayLogsStorage.h"
#include "tests/foundation/Fixture.h"

#include <nlohmann/json.hpp>

namespace kivo {

struct PlayLogs : FoundationTest {};

TEST_F(PlayLogs, StandByTheNamesOfTheirFieldsAndTheirFirstFormIsStillRead) {
    // Key "2" comes back as Name, and inside "9" as ClubName; the number 1 under "5" is read as
    // true for IsArabic.
    KivoPlayerPrefs::SetString(
        PlayLogsStorage::PLAY_LOGS_KEY,
        R"([{"userRep":{"1":{"str":"b"},"2":{"str":"Ben"},"9":{"rec":{"2":{"str":"Aces"},"5":{"tf":1}}}},"timeStamp":7}])");
    DataMainServer::UserRep anna;
    anna.UserId = "a";
    // FF can't occur in valid UTF-8, so only the part before it is compared.
    anna.Name = "\"Anna\" {1}\xFF";
    anna.Coins = 5'000'000'000;
    PlayLogsStorage storage;
    storage.StorePlayLog(anna);

    // Storing the new log has also rewritten the old entry with named fields; what it lacked is
    // null or marked unset.
    const auto stored = nlohmann::json::parse(KivoPlayerPrefs::GetString(PlayLogsStorage::PLAY_LOGS_KEY));
    const auto& ben = stored.at(0).at("userRep");
    EXPECT_EQ(ben.at("BasicClubInfo").at("ClubName"), "Aces");
    EXPECT_EQ(ben.at("PictureURL"), nullptr);
    EXPECT_EQ(ben.at("__isset").at("Coins"), false);

    const auto logs = storage.GetPlayLogs();
    ASSERT_EQ(logs.size(), 2u);
    EXPECT_EQ(logs[0].timeStamp, 7);
    EXPECT_EQ(logs[0].userRep->Name, "Ben");
    EXPECT_TRUE(logs[0].userRep->BasicClubInfo->IsArabic);
    EXPECT_TRUE(logs[0].userRep->PictureURL.IsNone());
    EXPECT_EQ(logs[1].userRep->Coins, 5'000'000'000);
    EXPECT_THAT(logs[1].userRep->Name, testing::StartsWith("\"Anna\" {1}"));
}

}
