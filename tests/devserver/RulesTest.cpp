// What a client that keeps no rules of its own gets out of the server.
#include "devserver/clubs/Clash.h"
#include "devserver/friends/SmallTalk.h"
#include "protocol/clients/DebugService.h"
#include "protocol/clients/FreeRewardsService.h"
#include "protocol/clients/HourlyBonusService.h"
#include "protocol/clients/LeaderboardsService.h"
#include "protocol/clients/MatchmakingService.h"
#include "protocol/clients/UserService.h"
#include "protocol/clients/WelcomeBonusService.h"
#include "tests/devserver/LiveServer.h"

using namespace kivo;

namespace {

struct RulesTest : testing::Test {
    // Steps frames until the login is through, so the tests start with an account.
    void SetUp() override {
        ASSERT_TRUE(live.StepUntil([&] { return server->IsAuthenticated(); }));
    }

    static devserver::Options Quiet() {
        devserver::Options options;
        options.isQuiet = true; // no event opens all rooms
        return options;
    }
    // Sends the call and steps frames until it completes or fails. A refusal gives false; no
    // answer in time also fails the test.
    template <class Call> bool IsAnswered(const Call& call) {
        std::optional<bool> answered;
        call.NotSettingTargetOnPurpose().OnComplete([&] { answered = true; }).OnFailed([&] { answered = false; });
        EXPECT_TRUE(live.StepUntil([&] { return answered.has_value(); }));
        return answered.value_or(false);
    }
    bool SitsDownIn(const std::string& room) {
        DataMainServer::Matchmaking::StartMatchmakingBetReq request;
        request.RoomId = room;
        // Lets a single player be seated without a second one searching.
        request.DebugInstantMatchWithAI = true;
        return IsAnswered(server->MatchmakingService->StartMatchmakingBet(request));
    }
    bool AddsCoins(std::int64_t coins) {
        DataMainServer::DebugService::AddCoinsReq request;
        request.CoinChangeAmount = coins;
        return IsAnswered(server->DebugService->DEBUG_AddCoins(request));
    }
    // For calls that must succeed: a failure is not listened for, so it shows as a timeout and an
    // empty answer.
    template <class Answer> Answer AnswerOf(const RpcCall<Answer>& call) {
        std::optional<Answer> received;
        call.NotSettingTargetOnPurpose().OnComplete([&](const Answer& answer) { received = answer; });
        EXPECT_TRUE(live.StepUntil([&] { return received.has_value(); }));
        return received.value_or(Answer());
    }
    // What the hours and the days bring, as far as it is to be had now.
    std::string ClaimGifts() {
        using namespace DataMainServer;
        // Each gift that pays adds its word in a fixed order, so one comparison shows which were
        // to be had; an empty string means none.
        std::string paid;
        if (AnswerOf(server->HourlyBonusService->ClaimBonus(HourlyBonus::ClaimBonusReq())).ClaimedRewardCoins > 0)
            paid += "hourly ";
        if (AnswerOf(server->FreeRewardsService->ClaimFreeReward(FreeRewards::ClaimFreeRewardReq())).EarnedCoins > 0)
            paid += "free ";
        if (AnswerOf(server->WelcomeBonusService->ClaimWelcomeBonus(WelcomeBonus::ClaimWelcomeBonusReq())).Result ==
            WelcomeBonus::WelcomeBonusResult::SUCCESS)
            paid += "welcome ";
        return paid;
    }
    // Reads the account on the server's thread and returns a copy, so it shows the server's state
    // and not what the client was told.
    DataMainServer::UserRep Account() {
        const std::string id = services.login.answer->UserRep->UserId;
        return live.Ask([&](devserver::World& world) -> DataMainServer::UserRep { return world.FindPlayer(id)->rep; });
    }

    // The order matters: the services need the address of a running server, and the last member is
    // taken from the services.
    LiveServer live{Quiet()};
    PlayerServices services{live.server.Address()};
    Ref<MainServerConnection> server = services.connection;
};

}

TEST_F(RulesTest, OneStakeSitsAtOneTable) {
    // Brings the balance to exactly 100, whatever the account started with: from 5000 it adds
    // -4900.
    ASSERT_TRUE(AddsCoins(100 - Account().Coins));
    for (int table = 0; table < 3; ++table) { // each calls the one before it off
        EXPECT_TRUE(SitsDownIn("room0-0"));
        // The stake of 100 is out each time. A second table can only be paid for because the first
        // one's stake came back.
        EXPECT_EQ(+Account().Coins, 0);
    }
    // The refused request still calls off the table before it, so the 100 coins are back.
    EXPECT_FALSE(SitsDownIn("room0-1"));
    EXPECT_EQ(+Account().Coins, 100);
}

TEST_F(RulesTest, ARoomAsksForItsLevel) {
    // With this many coins, only the level can be what keeps the player out.
    ASSERT_TRUE(AddsCoins(1'000'000));
    EXPECT_FALSE(SitsDownIn("room2-0"));
    EXPECT_TRUE(SitsDownIn("room0-0"));
}

TEST_F(RulesTest, NamesAreShortAndReadable) {
    const std::string before = Account().Name;
    // Too long, broken UTF-8 (C3 must not be followed by 28), a line break, and nothing but
    // blanks.
    for (const std::string& name :
         {std::string(50'000, 'a'), std::string("An\xC3\x28na"), std::string("An\nna"), std::string("  ")}) {
        DataMainServer::User::SetDisplayNameReq request;
        request.Name = name;
        // The reply is ignored on purpose: what counts is that the stored name has not changed.
        IsAnswered(server->UserService->SetDisplayName(request));
        EXPECT_EQ(std::string(Account().Name), before);
    }
}

TEST_F(RulesTest, MessagesShowOnlyWhatWasUploadedHere) {
    const std::string server = "http" + live.server.Address().substr(2);
    // Only a plain name under this server's files is taken. Paths that climb out of the folder,
    // written openly or as %2E, other pages of the server and other hosts are not.
    for (const auto& [address, isTaken] : {std::pair(server + "/files/1f-2e", true),
                                           {server + "/files/../debug/clubs/end-week", false},
                                           {server + "/files/..", false},
                                           {server + "/files/%2E%2E/debug/clubs/end-week", false},
                                           {server + "/debug/clubs/end-week", false},
                                           {"http://192.168.0.1/files/1f-2e", false}}) {
        const std::string message = "%!K@I#V$O%{\"type\":1,\"url\":\"" + address + "\"}";
        const auto check = [&](devserver::World& world) {
            try {
                // The comma turns a check that returns into true. A refusal is thrown and must be
                // caught here, on the server's thread.
                return devserver::CheckMessage(world, message), true;
            } catch (const std::runtime_error&) {
                return false;
            }
        };
        EXPECT_EQ(live.Ask(check), isTaken) << address;
    }
}

// Changes at the ends of the number range must be refused outright, leaving coins and level as
// they were.
TEST_F(RulesTest, TheTestersCallsDoNotOverflow) {
    const DataMainServer::UserRep before = Account();
    for (const bool upwards : {true, false}) {
        EXPECT_FALSE(AddsCoins(upwards ? INT64_MAX : INT64_MIN));
        DataMainServer::DebugService::AddLevelReq level;
        DataMainServer::DebugService::AddXPReq xp;
        level.LevelChangeAmount = upwards ? INT32_MAX : INT32_MIN;
        xp.XPChangeAmount = upwards ? INT32_MAX : INT32_MIN;
        EXPECT_FALSE(IsAnswered(server->DebugService->DEBUG_AddLevel(level)));
        EXPECT_FALSE(IsAnswered(server->DebugService->DEBUG_AddXP(xp)));
    }
    EXPECT_EQ(+Account().Coins, +before.Coins);
    EXPECT_EQ(+Account().Level, +before.Level);
}

TEST_F(RulesTest, AWelcomeRewardOpensAtThreeInTheMorning) {
    namespace welcome = DataMainServer::WelcomeBonus;
    // Static so that the calendar's lambda can read it without a capture. Once the calendar is in
    // use, it is changed on the server's thread.
    static std::int64_t now;
    now = DateTime::UtcNow().Ticks();
    live.Ask([](devserver::World& world) {
        // A fixed five hours behind UTC without summer time, so three in the morning is 08:00 UTC
        // on each date below.
        setenv("TZ", "EST5", true);
        world.UseCalendar([] { return now; });
        return true;
    });
    const auto utc = [](int day, int hour, int minute, int second = 0) {
        return DateTime(2026, 3, day, hour, minute, second).Ticks();
    };
    // Pairs of claim and next opening. A claim on the 9th at 13:00 opens on the 10th at 08:00, and
    // one at 07:30 opens half an hour later. One second before the hour the opening skips to the
    // 11th, just as it does on the hour itself.
    for (const auto& [claimed, opens] : {std::pair(utc(9, 13, 0), utc(10, 8, 0)),
                                         {utc(10, 7, 30), utc(10, 8, 0)},
                                         {utc(10, 7, 59, 59), utc(11, 8, 0)}, // the game's clock may be ahead
                                         {utc(10, 8, 0), utc(11, 8, 0)}}) {
        // Assigning inside the return also gives Ask the value it needs.
        live.Ask([claimed = claimed](devserver::World&) { return now = claimed; });
        // Clears the previous claim, so each pair starts with a bonus that can be claimed.
        EXPECT_TRUE(
            IsAnswered(server->WelcomeBonusService->DEBUG_ResetWelcomeBonus(welcome::DEBUG_ResetWelcomeBonusReq())));
        welcome::ClaimWelcomeBonusReq request;
        request.ExpectedNextBonusTimestamp = claimed; // it would like to go on at once
        std::optional<std::int64_t> told;
        server->WelcomeBonusService->ClaimWelcomeBonus(request).NotSettingTargetOnPurpose().OnComplete(
            [&](const auto& answer) { told = answer.Info->NextBonusTimestampUTC; });
        EXPECT_TRUE(live.StepUntil([&] { return told.has_value(); }));
        EXPECT_EQ(told, opens);
    }
    // The time zone belongs to the whole process and would otherwise reach the tests that follow.
    live.Ask([](devserver::World& world) {
        unsetenv("TZ");
        world.UseCalendar(nullptr);
        return true;
    });
}

TEST_F(RulesTest, AClockThatWasAheadDelaysNothingAndPaysNothingTwice) {
    static std::int64_t now;
    now = DateTime::UtcNow().Ticks();
    const auto turnClock = [&](int hours) {
        live.Ask([=](devserver::World& world) {
            // An hour has 36,000,000,000 ticks of 100 nanoseconds, and negative hours turn the
            // clock back.
            now += hours * 36'000'000'000;
            world.UseCalendar([] { return now; });
            return true;
        });
    };
    // Puts the calendar under the test's control without moving the time yet.
    turnClock(0);
    IsAnswered(server->WelcomeBonusService->DEBUG_ResetWelcomeBonus(
        DataMainServer::WelcomeBonus::DEBUG_ResetWelcomeBonusReq()));
    EXPECT_EQ(ClaimGifts(), "hourly free welcome ");
    turnClock(7 * 24);
    EXPECT_EQ(ClaimGifts(), "hourly free welcome ");
    DataMainServer::Leaderboards::GetLeaderboardsReq board;
    board.Id = DataMainServer::Leaderboards::LeaderboardId::DAILY_COINS;
    // Asked for while the clock is a week ahead, so that leaderboard and season get their ends
    // from that wrong time.
    AnswerOf(server->LeaderboardsService->GetLeaderboards(board));
    live.Ask([](devserver::World& world) { return CurrentSeason(world).phaseEnd; });

    turnClock(-7 * 24);
    // The gifts were already claimed at this time and a week later, so nothing may be paid again.
    EXPECT_EQ(ClaimGifts(), "");
    // An end left over from the week ahead would lie about seven days off; both must be at most
    // one day away.
    EXPECT_LE(AnswerOf(server->LeaderboardsService->GetLeaderboards(board)).ResetTicksUTC, now + devserver::ticksOfDay);
    EXPECT_LE(live.Ask([](devserver::World& world) { return CurrentSeason(world).phaseEnd; }),
              now + devserver::ticksOfDay);
    turnClock(25);
    // The last claims are dated 143 hours ahead of this moment, yet a day after the real ones the
    // three gifts are due again.
    EXPECT_EQ(ClaimGifts(), "hourly free welcome ");
    live.Ask([](devserver::World& world) {
        world.UseCalendar(nullptr);
        return true;
    });
}
