// The game's own messages: what servers and stored records rely on byte by byte.
#include "protocol/NetworkUtil.h"
#include "protocol/records/ClubService.h"
#include "protocol/records/GameService.h"
#include "protocol/records/InAppPurchaseService.h"
#include "protocol/records/local/LocalStats.h"
#include "protocol/records/local/Settings.h"
#include "protocol/records/shared/Reward.h"
#include "protocol/wire/Json.h"

#include <gtest/gtest.h>

using namespace kivo;

TEST(Schema, AFreshRewardTravelsWithItsDefaults) {
    const DataMainServer::ClaimableReward::Reward reward;
    // The first bytes step to ids 3, 5, 6, 7, 8 and 9, each an i32 of 0. 0x22 is id 11 and already
    // says false, so the last 0 is the end of the record and not a value.
    EXPECT_EQ(NetworkUtil::SerializeThrift(reward),
              (Bytes{0x35, 0, 0x25, 0, 0x15, 0, 0x15, 0, 0x15, 0, 0x15, 0, 0x22, 0}));
    EXPECT_EQ(reward.ToString(),
              "Reward(Charges: 0, GiftboxTier1TicketsReward: 0, GiftboxTier2TicketsReward: 0, "
              "GiftboxTier3TicketsReward: 0, DiceToUnlock: 0, BaseSpinTheWheelSpinTickets: 0, HasWildCard: False)");
}

TEST(Schema, StoredSettingsKeepTheirForm) {
    // Keys are field ids and each value is wrapped in the tag of its type. Renaming a field leaves
    // stored settings readable, while a new id or type does not.
    const std::string stored = R"({"1":{"i32":9},"2":{"tf":0},"3":{"tf":1},"5":{"tf":1},"7":{"tf":1},"8":{"tf":1},)"
                               R"("9":{"tf":1},"10":{"tf":1},"11":{"tf":1},"12":{"tf":1},"13":{"tf":1},"14":{"tf":1},)"
                               R"("15":{"tf":1},"16":{"tf":1},"17":{"tf":1}})";
    Settings_ns::Settings settings;
    EXPECT_EQ(wire::ToJson(settings), stored);
    EXPECT_TRUE(settings.ToString().starts_with("Settings(Version: 9, LowPowerMode: False, MenuMusicEnabled: True, "
                                                "SoundFXEnabled: True, SpeechBubbleEnabled: True"));
    // The text breaks off inside field 3, after field 2 was read as true. Reading writes straight
    // into the given record, so a caller that catches the error holds a mixture.
    EXPECT_THROW(wire::FromJson(R"({"1":{"i32":9},"2":{"tf":1},"3":{)", settings), wire::ProtocolError);
    EXPECT_TRUE(settings.LowPowerMode) << "what was read before the damage stays";
}

TEST(Schema, StoredStatisticsKeepTheirForm) {
    LocalStats_ns::LocalStats stats;
    LocalStats_ns::NetworkGameLog game;
    game.BetCoins = 500;
    stats.NetworkGameLogs.push_back(game);
    stats.ShowAdEventAcc = 0.25;
    const std::string text = wire::ToJson(stats);
    EXPECT_NE(text.find(R"("15":{"dbl":0.25})"), text.npos);
    // A list states its element type and its count before the elements. Field 1 with 3 was never
    // assigned here, so it is a default that gets stored too.
    EXPECT_NE(text.find(R"("27":{"lst":["rec",1,{"1":{"i32":3},"3":{"i64":500}}]})"), text.npos);
    EXPECT_EQ(text.find(R"("25":)"), text.npos) << "never set, so not stored";
}

TEST(Schema, PurchasesKeepTheirProofOutOfTheLog) {
    DataMainServer::InAppPurchase::ProcessPurchaseGooglePlayReq request;
    request.OriginalJson = "proof";
    request.Signature = "proof";
    // Both fields hold the same word, so one search finds a leak of either.
    EXPECT_EQ(request.ToString().find("proof"), std::string::npos);
}
