#include "game/services/account/UserRepStorage.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

static std::string WhoAmI(Player& me) {
    EXPECT_TRUE(me.PassUntil([&] { return !me.Get<UserRepStorage>().UserId().empty(); }));
    const auto user = me.Get<UserRepStorage>().UserRepData();
    return Format("{0} {1} {2} {3}", std::string(user->UserId), std::string(user->Name), +user->Level, +user->Coins);
}

TEST(Start, AGuestIsTheSameAfterGameAndServerWereKilled) {
    devserver::Options options = Venue::Quiet();
    options.dataFile = "world";
    Venue venue(options);
    OtherPlayer ben(venue, {.level = 3, .coins = 1234, .name = "Ben", .isNewcomer = true});
    const std::string before = ben.Do([](Player& me) { return WhoAmI(me); });
    EXPECT_EQ(before, ben.Account().Id() + " Ben 3 1234");
    const std::size_t accounts = venue.Server().Players().size();

    ben.Kill();
    venue.StopServer();
    venue.StartServer();
    ben.Start();
    EXPECT_EQ(ben.Do([](Player& me) { return WhoAmI(me); }), before);
    EXPECT_EQ(venue.Server().Players().size(), accounts);
}

TEST(Start, TwoGamesShareOneServer) {
    Venue venue;
    Player anna(venue, {.name = "Annie", .isNewcomer = true});
    EXPECT_THAT(WhoAmI(anna), testing::HasSubstr("Annie"));
    OtherPlayer ben(venue, {.name = "Ben", .isNewcomer = true});
    EXPECT_THAT(ben.Do([](Player& me) { return WhoAmI(me); }), testing::HasSubstr("Ben"));
    anna.Pass(60);
    EXPECT_TRUE(anna.Account().client && ben.Account().client);
}

}
