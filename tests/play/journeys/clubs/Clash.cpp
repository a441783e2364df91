/*
 * Plays club clashes from the player's side, from the battle found through a match at the table to
 * the rewards for battle and season. It also covers a battle that ends during a match, battles
 * nobody fought and a claim the server refuses. EnterBattle brings a player into a club and its
 * battle through the interface, while AdmitWhileAway enters the account at the server for tests
 * that only need membership. Debug pages of the venue move the clash along, and the tests then
 * wait for the client to learn of it.
 */
#include "engine/phone/Device.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "tests/play/journeys/clubs/ClubLife.h"
#include "tests/play/player/Errands.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

// Leaves the player on the clash page with a battle ready to be fought. The player must not have
// been in a club before, because ClaimWelcome waits for the bonus paid for the first one.
static void EnterBattle(Venue& venue, Player& anna) {
    JoinByTouch(anna, "Knock on Wood");
    ClaimWelcome(anna);
    anna.Touch("clashTab");
    anna.Await("clashPage/pause");
    anna.Pass(1);
    anna.Shoot("ClubDialog_waiting");
    venue.Page("/debug/clash/start");
    anna.Pass(2.5f);
    // The battle has begun, but its announcement has to wait behind the club dialog; it is touched
    // only after that dialog has been left.
    EXPECT_EQ(anna.ForemostDialog(), "ClubDialog") << "the news interrupt the player";
    anna.Leave("ClubDialog");
    anna.Touch("ClubClashBattleFoundDialog/start");
    anna.Await("clashPage/fight");
}

TEST(Clash, IsFoughtAtTheTableAndPaidInTheMenu) {
    Venue venue;
    Player anna(venue, {.level = 12, .coins = 20'000, .name = "Anna"});
    EnterBattle(venue, anna);
    venue.Page("/debug/clash/fight");
    anna.Pass(12);
    anna.Shoot("ClubDialog_battle");

    anna.Touch("ClashRoom", 0);
    AwaitDeal(anna);
    // The clash page is opened over a running match, so it has to withhold the rooms. The player
    // then goes back, and Win finishes the same match.
    ClubDialog::OpenOnClashPage(anna.Get<DialogManager>());
    anna.Await("clashPage/higherStakes");
    anna.Pass(1);
    anna.Shoot("ClubDialog_atTheTable");
    EXPECT_FALSE(anna.Sees("ClashRoom")) << "a second match could be begun";
    anna.Back();
    Win(anna);
    anna.Await("PostGamePoints/earned", 30);
    anna.Pass(1);
    anna.Shoot("Table_clashPoints");
    EXPECT_GT(ClubOf(anna.Account())->Find(anna.Account().Id())->battlePoints, 0);
    LeaveTable(anna);
    anna.CloseDialogsUntil([&] { return anna.Sees("clashPage"); });
    anna.Await("clashPage");
    anna.CloseDialogs();
    anna.Shoot("MainMenu_battle");

    venue.Page("/debug/clash/points?points=5000");
    // Read after the points are given and just before the battle ends, so that only what is paid
    // from here on can raise the balance.
    const std::int64_t coins = anna.Account().rep.Coins;
    venue.Page("/debug/clash/end");
    anna.Pass(2.5f);
    anna.Touch("ClubClashBattleEndedDialog/claim");
    anna.AwaitGone("ClubClashBattleEndedDialog");
    EXPECT_GT(std::int64_t(anna.Account().rep.Coins), coins);
    anna.CloseDialogs();
    anna.Touch("ClubButton");
    anna.Touch("clashTab");
    anna.Await("seasonLog/pastBattle");
    anna.Pass(1);
    anna.Shoot("ClubDialog_afterBattle");
    anna.Leave("ClubDialog");

    venue.Page("/debug/clash/end-season");
    anna.Pass(2.5f);
    anna.Touch("ClubClashSeasonEndedDialog/claim");
    anna.AwaitGone("ClubClashSeasonEndedDialog");
    anna.CloseDialogs();
    // After both claims the client's copy of the balance must equal the server's; a reward booked
    // on one side only would show here.
    EXPECT_EQ(std::int64_t(anna.Get<UserRepStorage>().UserRepData()->Coins), std::int64_t(anna.Account().rep.Coins));
    anna.Touch("ClubButton");
    anna.Await("clubPage");
    anna.Pass(2);
    anna.Shoot("ClubDialog_member");
}

TEST(Clash, TheWayBackToItsPageIsTakenOnce) {
    Venue venue;
    Player anna(venue, {.level = 12, .coins = 20'000});
    EnterBattle(venue, anna);
    anna.Touch("ClashRoom", 0);
    AwaitDeal(anna);
    // The battle ends and the next one begins while the player sits at the table, so the match won
    // below was started in a battle that is already over.
    venue.Page("/debug/clash/end");
    venue.Page("/debug/clash/start");
    Win(anna);
    LeaveTable(anna);
    anna.CloseDialogsUntil([&] { return anna.ForemostDialog() == "ClubClashBattleFoundDialog"; });
    anna.Touch("ClubClashBattleFoundDialog/start");
    anna.Await("clashPage");
    anna.Leave("ClubDialog");
    // Set up only after the club dialog has been left, so it can report nothing but a second
    // opening while the remaining dialogs are closed.
    const Lookout again(venue, "ClubDialog");
    anna.CloseDialogs();
    EXPECT_FALSE(again.HasSeen());
}

// Serves as the prepare step of an arrival. It puts the account into the first club of the list by
// coins, so no joining by touch is needed.
static void AdmitWhileAway(devserver::Player& account) {
    Admit(*ClubsByCoins(account.world, false).at(0), account);
}

TEST(Clash, BattlesThatNobodyFoughtEndInOneWindow) {
    Venue venue;
    Player anna(venue, {.level = 12, .prepare = AdmitWhileAway});
    // Runs the ten battles twice, first with the menu in view and then with it covered by what
    // buyCoins opens. Either way the ten endings must leave a single window.
    for (const bool isMenuCovered : {false, true}) {
        if (isMenuCovered)
            anna.Touch("buyCoins");
        for (int battle = 0; battle < 10; ++battle)
            for (const char* page : {"/debug/clash/start", "/debug/clash/end"}) {
                venue.Page(page);
                anna.Pass(4);
            }
        if (isMenuCovered)
            anna.Back();
        anna.Await("ClubClashBattleEndedDialog", 2);
        anna.Leave("ClubClashBattleEndedDialog");
        // Gives a second window five seconds to appear after the first was left; none may come.
        anna.Pass(5);
        EXPECT_EQ(anna.ForemostDialog(), "");
    }
}

TEST(Clash, ARewardThatCouldNotBeClaimedComesAgain) {
    Venue venue;
    Player anna(venue, {.level = 50, .coins = 0, .prepare = AdmitWhileAway});
    // The player arrives with 0 coins, so the balance consists of the bonus for a first club
    // alone.
    EXPECT_EQ(std::int64_t(anna.Get<UserRepStorage>().UserRepData()->Coins), devserver::Club::firstJoinCoins);
    venue.Page("/debug/clash/start");
    anna.Await("ClubClashBattleFoundDialog");
    anna.Leave("ClubClashBattleFoundDialog");
    venue.Page("/debug/clash/points?points=5000");
    venue.Page("/debug/clash/end");
    const std::int64_t coins = anna.Account().rep.Coins;
    anna.Tolerate();
    // Claiming depends on this call. While it fails the window still closes, but the balance must
    // stay as it was.
    venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = Mishap::Error;
    anna.Touch("ClubClashBattleEndedDialog/claim");
    anna.AwaitGone("ClubClashBattleEndedDialog");
    EXPECT_EQ(std::int64_t(anna.Account().rep.Coins), coins);

    venue.Faults().calls.clear();
    // Loading the menu again brings the unclaimed reward back. This time the window is left and
    // not claimed, and the coins must arrive all the same.
    Scenes::Load("MainMenu");
    anna.Leave("ClubClashBattleEndedDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.Coins > coins; }));
}

TEST(Clash, IsExplainedAndSellsShields) {
    Venue venue;
    Player anna(venue, {.level = 12});
    EnterBattle(venue, anna);
    anna.Touch("clashPage/info");
    anna.Pass(2);
    // Turns pages until the button onward cannot be touched for two seconds, with seven turns as
    // the limit.
    for (int page = 1; page < 8 && anna.PassUntil([&] { return anna.CanTouch("ClubClashInfoDialog/after"); }, 2);
         ++page) {
        anna.Touch("ClubClashInfoDialog/after");
        anna.Pass(1);
        anna.Shoot("ClubClashInfoDialog_" + std::to_string(page));
    }
    anna.Back();
    anna.Touch("clashPage/division");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("ClubClashInfoDialog/before"); }));
    anna.Back();

    const int shields = ClubOf(anna.Account())->shields;
    anna.Touch("moreShields");
    anna.Pass(2);
    anna.Touch("ClubClashBuyShieldsDialog/buy");
    EXPECT_TRUE(anna.PassUntil([&] { return ClubOf(anna.Account())->shields > shields; }));

    // A made-up clash comes by its switch, or while a key is held.
    anna.AwaitGone("ClubClashBuyShieldsDialog");
    anna.Tolerate("Didnt find roomInfo");
    // The exchange keeps the former value, which is put back after the loop because the device is
    // shared with other tests.
    const bool wasDebugBuild = std::exchange(Device::Current().isDebugBuild, true);
    // The three rounds are neither, switch alone and key alone, so the made-up clash is expected
    // as no, yes, yes. The last round also leaves the switch off.
    for (const auto& [isSwitchedOn, isKeyHeld] : {std::pair(false, false), {true, false}, {false, true}}) {
        DebugSwitches::Current().ForceShowMockData = isSwitchedOn;
        // The key goes down only in the last round and stays down until it is released after the
        // loop. A round added behind this one would find it still held.
        if (isKeyHeld)
            Input::PressKey(static_cast<Key>('6'));
        anna.Touch("clashTab");
        anna.Pass(6);
        EXPECT_EQ(anna.Sees("Prawaki"), isSwitchedOn || isKeyHeld);
    }
    Device::Current().isDebugBuild = wasDebugBuild;
    Input::ReleaseKey(static_cast<Key>('6'));
}

}
