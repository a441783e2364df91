/*
 * Plays through the lessons of the main menu as a player would, by touches and passing game time.
 * Whether a lesson runs is read from TutorialState: the tests wait until it has steps, answer the
 * pages and wait until it has none. What is changed directly on the server account, such as
 * experience or win points, is followed by a new load of the menu, which then has to react to it.
 * Each test builds its own Venue and Player.
 */
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Giftboxes.h"
#include "engine/core/Scenes.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

static bool HasALesson(Player& player) {
    return player.Get<TutorialState>().HasSteps();
}

// Agrees to all that the hostess says, until she has done. Answers her pages.
static int ListenToHostess(Player& player, const std::string& album) {
    // The counter names the pictures and is also the result: after six answered pages it returns
    // 6, with pictures _0 to _5.
    for (int pages = 0;; ++pages) {
        // Waits for the lesson's end as well as for a button, as after the last page no further
        // "ok" comes.
        EXPECT_TRUE(player.PassUntil([&] { return player.CanTouch("ok") || !HasALesson(player); }));
        player.Pass(1.5f);
        // Asked again, since the wait also ends with the lesson. A missing button ends the loop
        // after a failed wait, too.
        if (!player.CanTouch("ok"))
            return pages;
        player.Shoot(album + "_" + std::to_string(pages));
        player.Touch("ok");
        player.Pass(1);
    }
}

static void OpenTheMenuAgain(Player& player) {
    player.Pass(1);
    Scenes::Load("MainMenu");
    player.Pass(2);
}

// Gives experience in steps of 50 until the account reports the level, then loads the menu anew. A
// player who already has the level gets no experience, but the menu is still loaded.
static void RiseTo(Player& player, int level) {
    while (player.Account().rep.Level < level)
        devserver::EarnXp(player.Account(), 50);
    OpenTheMenuAgain(player);
}

TEST(MenuLessons, TheFirstLeadsFromTheBonusToATable) {
    Venue venue;
    Player anna(venue);
    // Must come before the menu loads, so that the load finds the first lesson undone.
    anna.Get<LocalStatsService>().Modify([](LocalStats& stats) { stats.MenuTutorialFinished = 0; });
    anna.Get<MenuVisits>().freshLaunch = true; // its bars slide in
    Scenes::Load("MainMenu");
    anna.Pass(0.2f);
    // One long frame, 0.2 seconds into the menu, while the bars still move. The arrow must find
    // its place all the same.
    anna.HoldUpFrame(0.5f);
    anna.Pass(4);
    const auto& arrow = anna.Get<TutorialArrowController>();
    // Stops the test here if no arrow is shown, because the next line reads through the result.
    ASSERT_TRUE(arrow.Shown());
    EXPECT_NEAR(arrow.Shown()->y, sight::OnScreen(*sight::FindAll("HourlyBonusSlot").front()).Max().y, 20);
    anna.Shoot("Lesson_bonus");
    // Taps the bare place of a button that isn't part of the lesson; no dialog may open.
    anna.Tap(anna.PlaceOf("SettingsButton"));
    anna.Pass(1);
    EXPECT_EQ(anna.ForemostDialog(), "");

    anna.Tap(anna.PlaceOf("HourlyBonusSlot"));
    for (const char* page : {"Lesson_again", "Lesson_coins"}) {
        ASSERT_TRUE(anna.PassUntil([&] { return anna.CanTouch("ok"); }));
        anna.Pass(1.5f);
        anna.Shoot(page);
        anna.Touch("ok");
        anna.Pass(1);
    }
    anna.Pass(2);
    anna.Shoot("Lesson_table");
    anna.Touch(firstRoom);
    anna.Pass(1.5f);
    EXPECT_TRUE(anna.Sees("MatchMakingDialog/cancel"));
    // The search for a match shows its cancel button, but during the lesson it can't be pressed.
    EXPECT_FALSE(anna.CanTouch("MatchMakingDialog/cancel"));
    AwaitDeal(anna);
    Win(anna);
    LeaveTable(anna);
    EXPECT_FALSE(HasALesson(anna));
}

TEST(MenuLessons, FullWinPointsAreExplainedOnce) {
    Venue venue;
    Player anna(venue, {.level = 3});
    devserver::GiveWinPoints(anna.Account(), 10);
    OpenTheMenuAgain(anna);
    ASSERT_TRUE(anna.CloseDialogsUntil([&] { return HasALesson(anna); }));
    anna.Pass(3);
    EXPECT_GT(anna.PlaceOf("TutorialHandController/hand").y, 0) << "the hand lies below the screen";
    anna.Shoot("Lesson_giftbox");
    // Back in the middle of the lesson brings up a question. Its left button closes it, and the
    // lesson must still lead on to the giftbox.
    anna.Back();
    anna.Touch("ConfirmationDialog/left");
    anna.AwaitGone("ConfirmationDialog");
    anna.Tap(anna.PlaceOf("WinPoints"));
    anna.Await("GiftboxOpeningDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return !HasALesson(anna); }));
}

TEST(MenuLessons, LevelTwentyOpensTheTournamentWithItsLesson) {
    Venue venue;
    // Starts one level short, so that level 20 is reached during the test and its dialog is
    // announced.
    Player anna(venue, {.level = 19, .coins = 20'000});
    RiseTo(anna, 20);
    ASSERT_TRUE(anna.CloseDialogsUntil([&] { return anna.ForemostDialog() == "TournamentUnlockedDialog"; }));
    // Bought while the tournament's dialog is still open, so the coins and the wheel come between
    // that dialog and the lesson.
    anna.Get<IAPStore>().PurchaseProduct(IAPProductIdList::CoinsPack1, "Journey"); // leads to a wheel
    anna.Leave("TournamentUnlockedDialog");
    anna.Await("CoinsPurchasedAnimation");
    anna.AwaitGone("CoinsPurchasedAnimation");
    anna.Pass(2);
    anna.Touch("SpinTheWheelContainerDialog/frameClose"); // the hostess waits
    anna.Touch("SpinTheWheelClosingPromptDialog/later");
    anna.Pass(2);
    anna.Shoot("Lesson_tournament");
    anna.Touch("TournamentButton");
    // Ten pages are required: a missing one fails the wait for its "ok".
    for (int page = 0; page < 10; ++page) {
        ASSERT_TRUE(anna.PassUntil([&] { return anna.CanTouch("ok"); }));
        anna.Pass(1.5f);
        anna.Shoot("Lesson_tournament_" + std::to_string(page));
        anna.Touch("ok");
        anna.Pass(1);
    }
    anna.Pass(2);
    anna.Pass(0.6f);
    anna.Shoot("Lesson_tournament_close");
    anna.Touch("TournamentCloseButton");
    EXPECT_TRUE(anna.PassUntil([&] { return !HasALesson(anna); }));
    anna.CloseDialogs();
    // With the lesson over, other buttons must work again.
    anna.Touch("SettingsButton");
    anna.Await("SettingsDialog");
}

TEST(MenuLessons, TheArenaIsExplainedAndTheFirstResumeIsFree) {
    Venue venue;
    Player anna(venue, {.level = 15, .coins = 20'000});
    GoToRoom(anna, "ArenaButton0");
    anna.Touch("ArenaButton0");
    ASSERT_TRUE(anna.PassUntil([&] { return HasALesson(anna); }));
    EXPECT_EQ(ListenToHostess(anna, "Lesson_arena"), 6);

    anna.Touch("enter");
    anna.Touch("play");
    Lose(anna);
    LeaveTable(anna);
    // Taken after the lost match and compared after both resumes, so a charge spent by either
    // would show.
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    anna.Tolerate();
    // In the first round the call to resume is dropped, and the menu is opened again. The lesson
    // must then come back for the second round, where the call goes through.
    for (const bool isCutOff : {true, false}) { // and then it is offered again
        ASSERT_TRUE(anna.CloseDialogsUntil([&] { return HasALesson(anna); }));
        ASSERT_TRUE(anna.PassUntil([&] { return anna.CanTouch("ok"); }));
        // Back is pressed on the page and once more after it. Neither may end the lesson, as
        // "resume" is touched next.
        anna.Back();
        anna.Pass(1);
        anna.Touch("ok");
        anna.Pass(3);
        anna.Back();
        anna.Pass(1);
        anna.Shoot("Lesson_resume");
        if (isCutOff)
            venue.Faults().calls["ArenaService.ResumeArena"] = devserver::Faults::Mishap::DropBefore;
        anna.Touch("resume");
        EXPECT_TRUE(anna.PassUntil([&] { return !HasALesson(anna); }));
        anna.AwaitGone("ResumeArenaDialog");
        // Cleared once the dialog is gone, so that neither the new menu nor the second round meets
        // the fault.
        venue.Faults().calls.clear();
        if (isCutOff)
            OpenTheMenuAgain(anna);
    }
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges);
    anna.CloseDialogs();
    anna.Touch("SettingsButton");
    anna.Await("SettingsDialog");
}

TEST(Opening, NewLevelsAnnounceTheirRoomsAndFeatures) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 5'000});
    RiseTo(anna, 12);
    std::vector<std::string> met;
    // Looks 25 times, two seconds apart, and notes the foremost dialog before Back closes it.
    // Moments without a dialog use up a turn, too.
    for (int i = 0; i < 25; ++i) {
        anna.Pass(2);
        if (anna.ForemostDialog().empty())
            continue;
        met.push_back(anna.ForemostDialog());
        anna.Back();
    }
    EXPECT_EQ(std::ranges::count(met, "RoomGroupUnlockedDialog"), 2);
    EXPECT_EQ(std::ranges::count(met, "ModeUnlockedDialog"), 2);
    EXPECT_GE(std::ranges::count(met, "LevelUpDialog"), 1);
    EXPECT_TRUE(anna.Get<NewRoomsStorage>().IsNewBetRoom(1, 0));
    EXPECT_TRUE(anna.Get<NewRoomsStorage>().IsNewArenaRoom(1));
    EXPECT_FALSE(anna.Get<NewRoomsStorage>().IsNewArenaRoom(0));
    anna.Shoot("MainMenu_new_rooms");
}

}
