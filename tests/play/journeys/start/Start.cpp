/*
 * Plays whole journeys against a development server to show that a login gives a player one
 * lasting identity and a full set of data. WhoAmI waits for the login and sums the player up in
 * one line, which the tests compare across a restart or search for a name. A second login, made
 * while a listener is registered, lets the server's answer itself be inspected share by share.
 */
#include "game/net/LoginSteps.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

static std::string WhoAmI(Player& me) {
    // The id is empty until the login has filled the store, so reading any earlier would describe
    // nobody.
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
    // Counted before the restart, so that a login which made a second guest instead of finding Ben
    // would show.
    const std::size_t accounts = venue.Server().Players().size();

    ben.Kill();
    venue.StopServer();
    venue.StartServer();
    ben.Start();
    EXPECT_EQ(ben.Do([](Player& me) { return WhoAmI(me); }), before);
    EXPECT_EQ(venue.Server().Players().size(), accounts);
}

// A store that stumbles over its share fails the journey by its error. Here no step and no share may be missing.
static void ExpectEveryStoreToBeFilled(Player& me) {
    std::set<int> steps;
    for (const LoginStep* step : Scenes::Project().GetAll<LoginStep>())
        steps.insert(step->number);
    for (int number = 1; number <= 43; ++number)
        EXPECT_TRUE(steps.contains(number) || (number >= 28 && number <= 30)) << number; // the club takes four at once

    // Shared and captured by value, because the registered step may still be called after this
    // function has returned.
    const auto heard = std::make_shared<std::optional<AuthenticateRes>>();
    OnLogin<UserRepStorage>(Scenes::Project(), 99, [heard](auto&, const AuthenticateRes& answer) { *heard = answer; });
    auto& authentication = me.Get<AuthenticationManager>();
    // Logging in again with the token already in use makes an answer arrive after the listener is
    // in place.
    authentication.AuthenticateUser(authentication.AuthenticatedToken());
    // A failed ASSERT leaves this function, so the optional is not dereferenced below while it is
    // empty.
    ASSERT_TRUE(me.PassUntil([&] { return heard->has_value(); }));
    const auto areThere = [](const auto&... shares) { return std::vector{static_cast<bool>(shares)...}; };
    const AuthenticateRes& a = **heard;
    EXPECT_THAT(areThere(a.RoomInfos, a.TournamentInfo, a.UserXPInfo, a.HourlyBonusInfo, a.UserQuestsInfo,
                         a.GameEventsInfo, a.PersistentNotifications, a.PiggyBankInfo, a.UserIAPInfo, a.FriendsInfo,
                         a.PrivateChatInfo, a.IAPPricingSegmentData, a.ChargesInfo, a.GiftboxInfo, a.FreeRewardsInfo,
                         a.ScratchCardInfo, a.SpinTheWheelFullInfo, a.GeneralClubFeatureInfo, a.HotBoardState,
                         a.AllUserActivatableCollectionsState, a.CollectablesAuthInfo, a.BoardsForWinsProgress,
                         a.ClaimedSetsInfo, a.EmailLoginInfoForAuth, a.LuckyBoxInfo, a.ClubClashGeneralFeatureInfo),
                testing::Each(true));
}

TEST(Start, TwoGamesShareOneServer) {
    Venue venue;
    Player anna(venue, {.name = "Annie", .isNewcomer = true});
    EXPECT_THAT(WhoAmI(anna), testing::HasSubstr("Annie"));
    ExpectEveryStoreToBeFilled(anna);
    OtherPlayer ben(venue, {.name = "Ben", .isNewcomer = true});
    EXPECT_THAT(ben.Do([](Player& me) { return WhoAmI(me); }), testing::HasSubstr("Ben"));
    anna.Pass(60);
    EXPECT_TRUE(anna.Account().client && ben.Account().client);
}

}
