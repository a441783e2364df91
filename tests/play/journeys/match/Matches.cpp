/*
 * Plays matches against the dev server by touching what a player sees, then compares what the
 * client shows with what the server holds. A test fixes its options, opens a Venue with them and
 * brings a player into it, whose waits let time pass until a condition holds or a limit is
 * reached. Trouble comes through the venue: answers are delayed, a call is made to fail or the
 * connection is dropped. How a match ended is read from the server's list of finished tables, from
 * the result dialog and from the client's history and quests. Conditions that later steps build on
 * are mostly asserted, so a test stops there instead of acting on a table that isn't ready.
 */
#include "tests/play/player/Matches.h"
#include "tests/play/player/OtherPlayer.h"

#include "devserver/friends/FriendsService.h"
#include "devserver/services/QuestsService.h"
#include "devserver/tables/Tables.h"
#include "engine/draw/Screen.h"
#include "game/features/quests/QuestManager.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/table/controls/PassButton.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/MatchHistory.h"
#include "game/table/timers/TimeoutMultiClock.h"

namespace kivo::play {

TEST(Matches, OneIsPlayedFromTheMenuToTheMenu) {
    devserver::Options options = Venue::Quiet();
    options.targetPoints = 30;
    Venue venue(options);
    const auto nearlyRisen = [](devserver::Player& account) {
        // One point short of the next level, so whatever experience the match brings lifts level 3
        // to the 4 expected at the end.
        account.xp.CurrentXP = account.xp.XPNeededToLevelUp - 1;
    };
    Player anna(venue, {.level = 3, .coins = 1'000, .prepare = nearlyRisen});
    anna.Touch("HowToPlayButton");
    anna.Await("HowToPlayDialog");
    anna.Leave("HowToPlayDialog");
    anna.Touch(firstRoom);
    anna.Await("MatchMakingDialog");
    anna.Pass(2);
    anna.Shoot("MatchMakingDialog_searching");
    // An assertion, because the next line dereferences the table, which is null until the search
    // has found an opponent.
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }, 60));
    // Read while the match is on, since the final sum needs it too. The stake is taken on sitting
    // down: with a stake of 50, the account holds 950 during play, then 1,050 after a win or still
    // 950 after a defeat.
    const std::int64_t stake = devserver::TableOf(anna.Account())->GetSetup().bet;
    EXPECT_EQ(anna.Account().rep.Coins, 1'000 - stake);
    anna.Pass(1.2f);
    anna.Shoot("MatchMakingDialog_found");
    AwaitDeal(anna);
    PlayTurn(anna);
    anna.Shoot("Game_playing");
    PlayToTheEnd(anna);
    anna.Pass(6);
    anna.Shoot("GameEndRematchDialog_played");
    EXPECT_EQ(anna.TextOf("levelUp/level"), "4");

    const devserver::MatchReport report = venue.Server().Get<devserver::Tables>().finished.back();
    EXPECT_FALSE(report.wasResigned);
    // The winner is an index into the request's players, so comparing the account's address tells
    // whether it was anna. PlayToTheEnd doesn't settle who wins, and the checks below hold for
    // both outcomes.
    const bool won = report.request.players[report.winner] == &anna.Account();
    EXPECT_EQ(anna.Account().rep.Coins, 1'000 + (won ? stake : -stake));
    ASSERT_EQ(anna.Get<MatchHistory>().History.size(), 1u);
    EXPECT_EQ(anna.Get<MatchHistory>().History[0].didPlayerWon, won);
    LeaveTable(anna);
}

TEST(Matches, RoundsFollowEachOtherWithinSeconds) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    SitDown(anna);
    const std::string pause = "New round starting in ";
    // Turns are played until the log announces a new round. The end of the match also stops the
    // loop, and the assertion below then fails if no second round was ever announced.
    while (!SeesTheEnd(anna) && anna.WholeLog().find(pause) == std::string::npos)
        PlayTurn(anna);
    const std::size_t counted = anna.WholeLog().find(pause);
    ASSERT_NE(counted, std::string::npos);
    // The pointer is moved just past the announcement, where atof reads the number and stops at
    // the first character that doesn't belong to it: "New round starting in 3 s" would give 3.
    EXPECT_LT(std::atof(anna.WholeLog().c_str() + counted + pause.size()), 5);
}

// Three matches in one session, ended in three ways, so that the result dialog, the server's list
// and the client's history are also tested for what an earlier match leaves behind.
TEST(Matches, WonLostAndGivenUp) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    SitDown(anna);
    Win(anna);
    anna.Back(); // was meant for the table, and doesn't close the result unseen
    // Shots at about 1.5, 3, 4.5 and 6 seconds follow the result dialog as it unfolds.
    for (int moment = 0; moment < 4; ++moment) {
        anna.Pass(1.5f);
        anna.Shoot("GameEndRematchDialog_won" + std::to_string(moment));
    }
    // Both profiles open over the result, and going back must close just the profile, because the
    // result's own button is touched next.
    for (const char* face : {"players/me/Profile", "players/them"}) {
        anna.Touch(face);
        anna.Await("UserProfileDialog");
        anna.Pass(1);
        anna.Back();
        anna.AwaitGone("UserProfileDialog");
    }
    anna.Get<NetworkGameDataProvider>().Data.MatchData->FromInvite = true; // as if it had been a friend's
    anna.Touch("newOpponent");                                             // by way of the menu
    anna.AwaitScene("MainMenu");
    // There is no SitDown before this, since the button for a new opponent leads through the menu
    // into the next match by itself. That match must clear the mark set by hand above.
    Lose(anna);
    EXPECT_FALSE(anna.Get<NetworkGameDataProvider>().Data.MatchData->FromInvite);
    anna.Pass(4);
    anna.Shoot("GameEndRematchDialog_lost");
    EXPECT_EQ(anna.TextOf("lost/score"), "0 : 0");
    EXPECT_EQ(anna.TextOf("lost/reason"), Translator::T("LOSE_REASON_POINTS"));
    LeaveTable(anna);
    anna.CloseDialogs();

    SitDown(anna);
    PlayTurn(anna);
    // Set only now, so that sitting down and playing go at full speed, while the answer to giving
    // up takes long enough to press a key during it.
    venue.Faults().answerDelay = 3;
    anna.Touch("TableMenu");
    anna.Pass(0.5f);
    // The place is worked out once, before the first tap, because the question that opens may
    // cover the button and the second tap has to land on the same spot.
    const Vec2 giveUp = *sight::Reach(*sight::FindAll("resign").front());
    for (int click = 0; click < 2; ++click) { // the second one doesn't close the question again
        anna.Tap(giveUp);
        anna.Pass(0.2f);
    }
    anna.Touch("ConfirmationDialog/RESIGN_BUTTON");
    anna.Await("LoadingDialog");
    anna.Back();
    // One second is well within the delay of three, so the dialog can't have gone because the
    // answer came.
    anna.Pass(1);
    EXPECT_TRUE(anna.Sees("LoadingDialog")) << "a hasty key changes nothing";
    anna.AwaitGone("LoadingDialog");
    venue.Faults().answerDelay = 0;
    EXPECT_EQ(anna.TextOf("lost/reason"), Translator::T("LOSE_REASON_RESIGNED"));
    LeaveTable(anna);
    EXPECT_TRUE(venue.Server().Get<devserver::Tables>().finished.back().wasResigned);
    // One entry for each way of ending: won, lost and given up. The client's history must have
    // counted the same three.
    EXPECT_EQ(venue.Server().Get<devserver::Tables>().finished.size(), 3u);
    EXPECT_EQ(anna.Get<MatchHistory>().History.size(), 3u);
}

TEST(Matches, NobodyIsRemindedOfHisTurnOnceItIsOver) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    SitDown(anna);
    EXPECT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    anna.Touch("TableMenu");
    anna.Touch("PauseMenu/HOW_TO_PLAY");
    anna.Pass(1);
    anna.Shoot("HowToPlayDialog_onTurn");
    anna.Back();
    // This only opens the question. It is left unanswered, so the turn goes on and the reminder
    // has to appear over it.
    anna.Touch("resign");
    const auto isReminded = [&] { return anna.Reads(Translator::T("YOUR_TURN_CLOCK_RUNS")); };
    EXPECT_TRUE(anna.PassUntil(isReminded, 3));
    Win(anna);
    anna.Pass(1);
    // False here means that three whole seconds went by without the reminder, not just that it was
    // missing at one moment. The second before gives one that was still showing time to go.
    EXPECT_FALSE(anna.PassUntil(isReminded, 3));
}

// Its second half, half a second later, is meant for what the first has closed, and not for the table.
TEST(Matches, ASlowDoubleClickClosesAndPlaysNothing) {
    Venue venue;
    Player anna(venue, {.level = 5, .coins = 1'000});
    SitDown(anna);
    // Opens something, then taps twice at the same place, 0.3 seconds apart. The first tap should
    // close it and the second should do nothing, so the opener must be within reach again at most
    // about 0.9 seconds after the first tap.
    const auto closeByDoubleClick = [&](const char* opener, Vec2 at) {
        anna.Touch(opener);
        anna.Pass(0.6f);
        for (int click = 0; click < 2; ++click) {
            anna.Tap(at);
            anna.Pass(0.3f);
        }
        EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch(opener); }, 0.3f)) << sight::Describe();
    };
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna) && anna.CanTouch("passFace"); }, 60));
    // Taken while nothing covers the button, so that the taps fall where a pass would be made if
    // one came through to the table.
    const Vec2 pass = anna.PlaceOf("passFace") + Vec2(100, 0);
    closeByDoubleClick("openChat", pass);
    if (Screen::Width() > Screen::Height()) // else the rules cover it
        closeByDoubleClick("howToPlay", pass);
    // Passing is still possible, so none of the taps has passed for her.
    EXPECT_TRUE(anna.Get<PassButton>().PassEnabled());

    PlayTurn(anna);
    const auto& stock = anna.Get<StockPile>();
    // The stock must allow a card to be drawn at this moment, or the count below would prove
    // nothing about the taps.
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna) && stock.AllowPick(); }, 60));
    // The stock lies in the scene and not in the interface, so the main camera has to turn its
    // position into a point on the screen.
    closeByDoubleClick("TableMenu", anna.Get<Camera>("MainCamera").WorldToScreen(stock.GetTransform().Position()));
    // A tap that reached the stock would have drawn a card and made it 11.
    EXPECT_EQ(anna.Get<HandCardsController>().Count(), 10);

    // Two hundredths of the screen's width to the right of the menu's button, about 38 pixels at a
    // width of 1,920. The first tap opens the menu there, and the second falls on what the menu
    // has put in that place.
    const Vec2 overResume = anna.PlaceOf("TableMenu") + Vec2(0.02f * static_cast<float>(Screen::Width()), 0);
    // A quick double click and a slow one. The menu is closed again after each, so that both start
    // from the bare table.
    for (const float pause : {0.15f, 0.4f}) {
        anna.Tap(overResume);
        anna.Pass(pause);
        anna.Tap(overResume);
        anna.Pass(0.6f);
        EXPECT_TRUE(anna.CanTouch("resign")) << "the menu that a double click opens stays, " << pause;
        anna.Back();
        anna.Pass(0.6f);
    }
}

TEST(Matches, TheNextRoundIsCountedDownToItsStart) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    SitDown(anna);
    const auto isCounting = [&] { return anna.Sees("NextRoundTimer"); };
    for (int turn = 0; turn < 100 && !isCounting(); ++turn) {
        PlayTurn(anna);
        // The wait ends on whichever comes first, and its result is left aside because the loop
        // looks again. Without the countdown among the conditions, it could pass by unseen while
        // she waits for her turn.
        anna.PassUntil([&] { return isCounting() || IsOnTurn(anna) || SeesTheEnd(anna); }, 60);
    }
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads("Start!"); }, 30)) << sight::Describe();
    anna.Shoot("Game_nextRound");
}

// It is told once, to everybody who counts matches.
TEST(Matches, OneThatEndsWithoutThePlayerCounts) {
    Venue venue;
    Player anna(venue, {.level = 12, .coins = 1'000, .prepare = [](devserver::Player& account) {
                            // A goal of five stays out of reach, so the progress itself can be
                            // read: 1 is right, and 2 would mean that the match was counted twice.
                            devserver::GiveQuest(account, 1, QuestType::PLAY_GAMES, 5);
                            devserver::GiveQuest(account, 2, QuestType::WIN_GAMES, 5);
                        }});
    anna.Tolerate();
    SitDown(anna);
    devserver::Table* table = devserver::TableOf(anna.Account());
    // This has to be in place before the connection drops, or the client would be back at the
    // table before the match is decided without it.
    venue.Faults().calls["JoinService.JoinGame"] = devserver::Faults::Mishap::Error;
    venue.Page("/debug/drop");
    anna.Await("GameReconnectDialog");
    // Seats are numbered 0 and 1. If the first isn't hers, she has the other, and either way the
    // win goes to her while she is away.
    table->WinForTesters(table->GetSetup().seats[0].userId == anna.Account().Id() ? 0 : 1);
    // From here on joining works again, which is how the client gets to hear of the end.
    venue.Faults().calls.clear();
    ASSERT_TRUE(anna.PassUntil([&] { return SeesTheEnd(anna); }, 30)) << sight::Describe();
    // Time for a second, mistaken count to show itself before the progress is read.
    anna.Pass(3);
    EXPECT_EQ(anna.Get<QuestManager>().GetQuest(1)->ProgressCurrent, 1);
    EXPECT_EQ(anna.Get<QuestManager>().GetQuest(2)->ProgressCurrent, 1);
    ASSERT_EQ(anna.Get<MatchHistory>().History.size(), 1u);
    EXPECT_TRUE(anna.Get<MatchHistory>().History[0].didPlayerWon);
    LeaveTable(anna);
}

// Its end has reached the challenges before its last round is counted, and reaches them only once.
TEST(Matches, OneThatIsLeftDuringItsLastCountCounts) {
    devserver::Options options = Venue::Quiet();
    // With one point to reach, the first round that scores decides the match, and its count is the
    // last one.
    options.targetPoints = 1;
    Venue venue(options);
    OtherPlayer ben(venue, {.level = 12, .coins = 1'000, .prepare = [](devserver::Player& account) {
                                devserver::GiveQuest(account, 1, QuestType::PLAY_GAMES, 5);
                            }});
    const auto isOver = [&] { return !venue.Server().Get<devserver::Tables>().finished.empty(); };
    // Asks the running client afresh at every call, so it can be used both before the restart and
    // after it.
    const auto counted = [&] {
        return ben.Do([](Player& me) { return +me.Get<QuestManager>().GetQuest(1)->ProgressCurrent; });
    };
    ben.Do([](Player& me) {
        me.Tolerate();
        SitDown(me);
    });
    // The server is asked whether it is over, since the client doesn't show the end until the
    // count is done. The limit allows up to 600 seconds of waiting, 3,000 times 0.2, besides the
    // turns played.
    for (int moment = 0; moment < 3'000 && !isOver(); ++moment)
        if (ben.Do([](Player& me) { return IsOnTurn(me); }))
            ben.Do([](Player& me) { PlayTurn(me); });
        else
            venue.Pass(0.2f);
    ASSERT_TRUE(isOver());
    venue.Pass(1);
    // This proves that the test is still within the count: the match is over on the server, the
    // quest has moved, and the result isn't shown yet.
    EXPECT_FALSE(ben.Do([](Player& me) { return SeesTheEnd(me); }));
    EXPECT_EQ(counted(), 1);

    ben.Kill();
    ben.Start();
    EXPECT_TRUE(ben.Do([](Player& me) { return me.PassUntil([&] { return SeesTheEnd(me); }, 90); }));
    venue.Pass(3);
    // After the restart the client learns of the same end once more, and the progress must not
    // move to 2.
    EXPECT_EQ(counted(), 1);
}

// Nobody is taken from the table then, and it counts once.
TEST(Matches, OneWhoseLineBreaksDuringItsLastCountCounts) {
    devserver::Options options = Venue::Quiet();
    options.targetPoints = 1;
    Venue venue(options);
    Player anna(venue, {.level = 12, .coins = 1'000, .prepare = [](devserver::Player& account) {
                            devserver::GiveQuest(account, 1, QuestType::PLAY_GAMES, 5);
                        }});
    anna.Tolerate();
    SitDown(anna);
    const auto& finished = venue.Server().Get<devserver::Tables>().finished;
    for (int moment = 0; moment < 3'000 && finished.empty(); ++moment)
        IsOnTurn(anna) ? PlayTurn(anna) : anna.Pass(0.2f);
    ASSERT_FALSE(finished.empty());
    anna.Pass(1);
    // The drop has to fall before the result is shown, otherwise the test would miss the moment it
    // is about.
    EXPECT_FALSE(SeesTheEnd(anna));
    venue.Page("/debug/drop");
    EXPECT_TRUE(anna.PassUntil([&] { return SeesTheEnd(anna); }, 60)) << sight::Describe();
    anna.Pass(3);
    EXPECT_EQ(anna.Get<QuestManager>().GetQuest(1)->ProgressCurrent, 1);
    EXPECT_EQ(anna.Get<MatchHistory>().History.size(), 1u);
}

// Who returns finds the time that is left, and loses with it.
TEST(Matches, ABrokenConnectionWinsNoTime) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    anna.Tolerate();
    SitDown(anna);
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    const auto reserve = [&] {
        // The timer is looked up at every call and not kept, because reconnecting goes through
        // another scene before the table is back.
        const int self = anna.Get<GameLaunchSettings>().Player1.ControllerId;
        return anna.Get<TimeoutMultiClock>().GetTimer(self).HardTimeLeft;
    };
    // Nothing is played, so the clock runs down into the reserve until less than 30 seconds are
    // left.
    ASSERT_TRUE(anna.PassUntil([&] { return reserve() < 30; }, 90));
    EXPECT_TRUE(anna.Sees("TutorialHandController")) << "nobody shows the move";
    anna.Touch("TableMenu");
    anna.Pass(3);
    EXPECT_FALSE(anna.Sees("TutorialHandController")) << "it is shown over the table's menu";
    anna.Back();
    venue.Page("/debug/drop");
    anna.AwaitScene("GameReconnect");
    AwaitDeal(anna);
    anna.Pass(1);
    // The reserve was below 30 before the break. The limit of 40 leaves some room, but a reserve
    // that had been filled up anew by returning would stand out.
    EXPECT_LT(reserve(), 40);
    ASSERT_TRUE(anna.PassUntil([&] { return SeesTheEnd(anna); }, 60)) << sight::Describe();
    EXPECT_EQ(anna.TextOf("lost/reason"), Translator::T("LOSE_REASON_TIME"));
    anna.Pass(3);
    anna.Shoot("GameEndRematchDialog_outOfTime");
    LeaveTable(anna);
}

// All the time the client's clock still grants the player, the soft part and the reserve together:
// 5 and 60 seconds give 65. Zero means that both are used up.
static float SecondsLeft(Player& player) {
    const int self = player.Get<GameLaunchSettings>().Player1.ControllerId;
    const auto& timer = player.Get<TimeoutMultiClock>().GetTimer(self);
    return timer.SoftTimeLeft + timer.HardTimeLeft;
}

TEST(Matches, ThePlayersClockRunsOutWithTheServers) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    venue.Faults().answerDelay = 0.7;
    SitDown(anna);
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    // Less than half a second is left while an answer takes 0.7, so the clock has run out by the
    // time the pass is answered.
    ASSERT_TRUE(anna.PassUntil([&] { return SecondsLeft(anna) < 0.5f; }, 90));
    anna.Touch("passFace"); // over a slow line, it still counts
    venue.Faults().answerDelay = 0;
    // Getting another turn shows that the late pass was accepted and the match wasn't lost on
    // time.
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 20)) << sight::Describe();

    const auto& finished = venue.Server().Get<devserver::Tables>().finished;
    ASSERT_TRUE(anna.PassUntil([&] { return SecondsLeft(anna) <= 0; }, 30));
    // The order matters: when the player's clock reaches zero the server must not have ended the
    // match yet, but it has to follow within 2.5 seconds.
    EXPECT_TRUE(finished.empty());
    EXPECT_TRUE(anna.PassUntil([&] { return !finished.empty(); }, 2.5f));
}

// Turn by turn a slow line would take more of the reserve than the player's clock shows.
TEST(Matches, ASlowLineCostsNoReserve) {
    devserver::Options options = Venue::Quiet();
    options.seed = 2; // a round that lasts
    Venue venue(options);
    Player anna(venue, {.level = 8, .coins = 1'000});
    venue.Faults().answerDelay = 0.6;
    SitDown(anna);
    for (int turn = 0; turn < 5; ++turn) {
        ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
        // Five turns of 22 seconds make 110 seconds of thinking, over which a delay charged to the
        // player would add up.
        anna.Pass(22);
        PlayTurn(anna);
    }
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    EXPECT_LT(SecondsLeft(anna), 70) << "it is still the same round";
    ASSERT_TRUE(anna.PassUntil([&] { return SecondsLeft(anna) <= 0; }, 90));
    // If the delay of 0.6 seconds were charged at each of the five turns, the server would be some
    // 3 seconds ahead and would have ended the match before the player's clock got to zero.
    EXPECT_TRUE(venue.Server().Get<devserver::Tables>().finished.empty());
}

// An attempt to reach the table that is still under way brings nobody back who has given up.
TEST(Matches, GivingUpIsFinal) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    anna.Tolerate();
    SitDown(anna);
    // Four seconds keep the attempt to rejoin open while the player gives up.
    venue.Faults().answerDelay = 4;
    venue.Page("/debug/drop");
    anna.Await("GameReconnectDialog");
    anna.Touch("GameReconnectDialog/resign");
    anna.Touch("ConfirmationDialog/RESIGN_BUTTON");
    // Longer than the delay, so the late answer arrives within this wait. The ten seconds that
    // follow leave time for anything it might set off.
    anna.Pass(5);
    venue.Faults().answerDelay = 0;
    anna.Pass(10);
    EXPECT_FALSE(anna.Find<ControllerUser>()) << "back at the table";
    anna.AwaitScene("MainMenu");
}

TEST(Matches, OneBringsALevelAndItsOpponentIsRemembered) {
    Venue venue;
    const auto almostThere = [](devserver::Player& account) {
        account.xp.CurrentXP = account.xp.XPNeededToLevelUp - 1;
    };
    Player anna(venue, {.level = 8, .coins = 1'000, .prepare = almostThere});
    const std::vector<devserver::Player*> residents = venue.Server().Residents();
    const auto isAway = [](const devserver::Player* resident) { return !devserver::IsOnline(*resident); };
    // The friend has to be offline for the warning later on, so this relies on at least one
    // resident being away. One star is for the iterator, the other for the pointer it holds.
    devserver::MakeFriends(anna.Account(), **std::ranges::find_if(residents, isAway));
    anna.CloseDialogs();
    SitDown(anna);
    PlayTurn(anna); // the end of a game waits for the deal, the new level doesn't
    Win(anna);
    for (int moment = 0; moment < 3; ++moment) {
        anna.Pass(1.5f);
        anna.Shoot("GameEndRematchDialog_level" + std::to_string(moment));
    }
    EXPECT_EQ(anna.TextOf("GameEndLevelUp/level"), "9");
    LeaveTable(anna);
    anna.CloseDialogs();

    GoToRoom(anna, "PlayWithFriendsButton");
    anna.Touch("PlayWithFriendsButton");
    anna.Pass(1.5f);
    anna.Shoot("PlayWithFriendsDialog_recent");
    // Inviting the friend made at the start, who is offline, brings up a warning.
    anna.Touch("PlayWithFriendsDialog/offline");
    anna.Await("InGameWarning");
    anna.Pass(0.5f);
    anna.Shoot("InGameWarning");
    // The opponent of the match just played is listed here, and touching the entry has to open a
    // profile.
    anna.Touch("RecentOpponent");
    anna.Await("UserProfileDialog");
}

}
