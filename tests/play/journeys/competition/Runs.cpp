/*
 * Plays whole arena and tournament runs through the screen: entering for a fee, winning or losing
 * matches, answering the question about resuming, and claiming the prize. The helpers at the top
 * follow that path: PlayFromPanel needs the run's panel with its play button and ends after the
 * table is left, and GoOn then answers the dialog in the menu and leads back to the panel. Coins
 * and charges are checked against the room data of the devserver. The tests in BothRuns go through
 * the same steps for both kinds, adding a killed game, lost answers and failing calls.
 */
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"
#include "game/features/competition/ResumeDialogs.h"
#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/player/inventory/ChargesManager.h"
#include "tests/play/player/Errands.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;
// Expected balances below are worked out from this amount, so players who are checked against it
// must arrive with exactly these coins.
constexpr std::int64_t purse = 50'000;
const Arrival veteran{.level = 40, .coins = purse, .name = "Anna"};

// Marks the tutorials as already shown, so that they don't stand in front of the panels. It has to
// run before the panel or dialog in question is opened.
void KnowsTheLessons(Player&) {
    for (const char* key : {TournamentPanel::TOURNAMENT_TUTORIAL_SHOWN_KEY, ArenaPanel::ARENA_TUTORIAL_SHOWN_KEY,
                            ResumeBaseDialog::TUTORIAL_SHOWN_KEY})
        KivoPlayerPrefs::SetBool(key, true);
    KivoPlayerPrefs::Save();
}

void OpenArena(Player& me) {
    GoToRoom(me, "ArenaButton0");
    me.Touch("ArenaButton0");
}

// The menu's opening may have other things to show first.
void AwaitInMenu(Player& me, std::string_view dialog) {
    me.CloseDialogsUntil([&] { return me.Sees(dialog); });
    me.Await(dialog);
}

// The names of both pictures are built from the last argument. The pauses let the table and the
// end dialog settle before they are photographed.
void PlayFromPanel(Player& me, bool wins, const std::string& picture) {
    me.Touch("play");
    AwaitDeal(me);
    me.Pass(6);
    me.Shoot("Game_" + picture);
    wins ? Win(me) : Lose(me);
    me.Pass(6);
    me.Shoot("GameEndDialog_" + picture);
    LeaveTable(me);
}

void GoOn(Player& me, const std::string& dialog, const std::string& picture) {
    AwaitInMenu(me, dialog);
    me.Pass(3);
    me.Shoot(dialog + "_" + picture);
    // The dialog offers a resumption after a loss and otherwise just a way on, so one helper
    // serves both. After a loss, calling it therefore spends charges.
    me.Touch(dialog + (me.Sees(dialog + "/resume") ? "/resume" : "/continue"));
    me.AwaitGone(dialog);
    me.Pass(1.5f);
}

// As if the connection was lost: the question is asked again until it has an answer.
void LeaveOpen(Player& me, const std::string& dialog) {
    AwaitInMenu(me, dialog);
    ReopenMenu(me);
}

void Claim(Player& me, std::int64_t prize) {
    me.Await("ClaimCoinsDialog");
    // Read after the dialog is there but before the touch, so that the difference is the prize
    // alone. A prize booked twice fails as well.
    const std::int64_t before = me.Account().rep.Coins;
    me.Touch("ClaimCoinsDialog/claim");
    me.AwaitGone("ClaimCoinsDialog");
    me.Pass(3);
    EXPECT_EQ(me.Account().rep.Coins, before + prize);
}

}

TEST(Tournament, ARankIsEnteredWonAndPaid) {
    Venue venue;
    Player anna(venue, veteran);
    KnowsTheLessons(anna);
    // The first room is the one behind "rank1" below. Taking fee, stake and reward from it keeps
    // the sums right when the rooms' numbers change.
    const auto& rank = *devserver::Rooms().TournamentRankRooms[0];
    anna.Touch("TournamentButton");
    anna.Pass(2.5f);
    anna.Shoot("Tournament_outside");
    EXPECT_FALSE(anna.CanTouch("play"));
    anna.Touch("rank2");
    // The second rank stays closed until the first is complete. The last line of this test finds
    // "enter" open again.
    EXPECT_FALSE(anna.CanTouch("enter"));
    anna.Touch("rank1");
    anna.Touch("enter");

    PlayFromPanel(anna, true, "point");
    GoOn(anna, "ResumeTournamentDialog", "won");
    anna.Shoot("Tournament_inside");
    // The fee was paid once on entering, and the won match has already paid its own coins, before
    // the rank is complete.
    EXPECT_EQ(anna.Account().rep.Coins, purse - rank.EntryCoins + rank.BetCoins);

    const int charges = anna.Get<ChargesManager>().TotalCharges();
    PlayFromPanel(anna, false, "pointLost");
    // The question is left without an answer once and must come back. Only the answer in the next
    // line costs the five charges.
    LeaveOpen(anna, "ResumeTournamentDialog");
    GoOn(anna, "ResumeTournamentDialog", "offer");
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges - 5);

    // The point from before the loss was kept by resuming, so this second win completes the rank.
    PlayFromPanel(anna, true, "rankComplete");
    GoOn(anna, "ResumeTournamentDialog", "complete");
    Claim(anna, rank.RewardCoins);
    anna.Shoot("Tournament_second");
    EXPECT_TRUE(anna.CanTouch("enter"));
}

TEST(Tournament, AMatchCountsForTheWeekInWhichItBegan) {
    Venue venue;
    Player anna(venue, veteran);
    KnowsTheLessons(anna);
    anna.Touch("TournamentButton");
    anna.Touch("enter");
    const auto& rank = *devserver::Rooms().TournamentRankRooms[0];
    for (int won = 1; won <= rank.RequiredPoints; ++won) {
        anna.Touch("play");
        AwaitDeal(anna);
        // The week ends only after the last match has been dealt. If two points were required,
        // that would be during the second match: its win comes after the change of week and must
        // still complete the old rank, whose reward is claimed below.
        if (won == rank.RequiredPoints)
            venue.Page("/debug/tournament/end-week");
        Win(anna);
        LeaveTable(anna);
        GoOn(anna, "ResumeTournamentDialog", "newWeek");
    }
    Claim(anna, rank.RewardCoins);
}

TEST(Tournament, ANewWeekBringsItsRingOnce) {
    Venue venue;
    OtherPlayer ben(venue, veteran);
    venue.Page("/debug/tournament/end-week");
    // The values stand for the two starts after the week's end: the first has to show the ring,
    // the second must not.
    for (const char* expected : {"1", "0"}) {
        // The game is killed without a chance to save, so what it has noted about dialogs already
        // shown is written to disk first.
        ben.Do([](Player&) { KivoPlayerPrefs::Save(); });
        ben.Kill();
        ben.Start();
        ben.Do(
            [](Player& me, const std::string& shown) {
                me.AwaitScene("MainMenu");
                if (shown == "1")
                    AwaitInMenu(me, "TournamentWeeklyRingDialog");
                // Without this time, the ring's absence at the second start would prove nothing,
                // since it might just not have opened yet.
                me.Pass(5);
                EXPECT_EQ(me.Sees("TournamentWeeklyRingDialog"), shown == "1");
                me.CloseDialogs();
                me.Await("TournamentButton/badge");
            },
            expected);
    }
}

TEST(Arena, ARunIsLostResumedAndWon) {
    Venue venue;
    Player anna(venue, veteran);
    KnowsTheLessons(anna);
    const auto& room = *devserver::Rooms().ArenaRooms[0];
    GoToRoom(anna, "ArenaButton0");
    anna.Shoot("MainMenu_arena");
    anna.Touch("ArenaButton0");
    anna.Pass(1.5f);
    anna.Shoot("Arena_outside");
    EXPECT_TRUE(anna.Sees("Entrant"));
    EXPECT_FALSE(anna.CanTouch("play"));
    anna.Touch("enter");

    PlayFromPanel(anna, true, "arenaWon");
    GoOn(anna, "ResumeArenaDialog", "won");
    PlayFromPanel(anna, false, "arenaLost");
    LeaveOpen(anna, "ResumeArenaDialog");
    GoOn(anna, "ResumeArenaDialog", "offer");
    // The win from before the loss still counts after resuming, and the loss itself adds nothing.
    // Two more wins then make it three of three.
    EXPECT_EQ(anna.TextOf("wins"), "1/3");
    // Neither the won match nor the resumption has moved any coins. Unlike in the tournament, the
    // arena pays only at the end.
    EXPECT_EQ(anna.Account().rep.Coins, purse - room.EntryCoins);
    anna.Shoot("Arena_inside");
    PlayFromPanel(anna, true, "arenaWon");
    GoOn(anna, "ResumeArenaDialog", "second");
    PlayFromPanel(anna, true, "arenaComplete");
    GoOn(anna, "ResumeArenaDialog", "complete");
    Claim(anna, room.RewardCoins);
    EXPECT_TRUE(anna.CanTouch("enter"));
}

TEST(Arena, ItsStakeIsRedOnlyWhileCoinsAreMissing) {
    Venue venue;
    Player anna(venue, {.level = 40, .coins = 0});
    KnowsTheLessons(anna);
    OpenArena(anna);
    anna.Await("enter");
    const Ref<Text> stake = sight::FindAll("entering/stake/amount").at(0)->GetComponent<Text>();
    // The colour at zero coins serves as the reference, so the test need not know the exact shade.
    const Color tooDear = stake->GetColor();
    // The coins are changed on the server's account, and the open panel has to pick that up
    // without being opened again.
    ChangeCoins(anna.Account(), purse, DataMainServer::CoinChangeReason::ADMIN_MODIFICATION);
    anna.Pass(1);
    EXPECT_NE(stake->GetColor(), tooDear);
}

// Runs its tests once per kind. The parameter is also part of object names such as
// "ResumeArenaDialog" or "TournamentCloseButton", so its values must match those names exactly.
// Open is static because lambdas without captures, which are handed to OtherPlayer, call it too.
struct BothRuns : testing::TestWithParam<std::string> {
    static void Open(Player& me, const std::string& kind) {
        KnowsTheLessons(me);
        kind == "Arena" ? OpenArena(me) : me.Touch("TournamentButton");
    }
    bool IsArena() const { return GetParam() == "Arena"; }
    Venue venue;
};
// With an empty prefix, GoogleTest puts none before the suite's name, and the last function makes
// the kind the end of each test's name.
INSTANTIATE_TEST_SUITE_P(, BothRuns, testing::Values("Arena", "Tournament"),
                         [](const auto& info) { return info.param; });

TEST_P(BothRuns, GoOnAfterTheGameWasKilled) {
    OtherPlayer ben(venue, veteran);
    ben.Do(
        [](Player& me, const std::string& kind) {
            Open(me, kind);
            me.Touch("enter");
            me.Touch("play");
            AwaitDeal(me);
            // A turn is played so that the match is under way when the game is killed.
            PlayTurn(me);
        },
        GetParam());
    ben.Kill();
    ben.Start();
    // Nothing is touched after the new start: the game has to find its way back to the table by
    // itself.
    ben.Do([](Player& me) { AwaitDeal(me); });
    devserver::Table& table = *devserver::TableOf(ben.Account());
    // The match is decided on the server's table, which wants a seat number: 0 if the first seat
    // is his, otherwise 1.
    table.WinForTesters(table.GetSetup().seats[0].userId == ben.Account().Id() ? 0 : 1);
    ben.Do(
        [](Player& me, const std::string& kind) {
            me.Await("GameEndDialog");
            // Testers can open the run's progress by itself.
            const std::string progress = kind == "Arena" ? "ArenaProgressDialog" : "TournamentPointsDialog";
            me.Get<DialogManager>().CreateDialog("UI/" + progress);
            me.Pass(3);
            me.Touch(progress + "/OK_BUTTON");
            LeaveTable(me);
            GoOn(me, "Resume" + kind + "Dialog", "afterRestart");
            EXPECT_TRUE(me.CanTouch("play"));
        },
        GetParam());
}

TEST_P(BothRuns, TakeTheirFeeOnceWhateverTheServerDoes) {
    Player anna(venue, veteran);
    anna.Tolerate();
    const auto isBackAtRooms = [&] { return anna.Sees("RoomPanel") && anna.CanTouch("TournamentButton"); };
    const std::string load = IsArena() ? "ArenaService.GetSelfArenaData" : "RankedTournamentService.GetSelfRankData";
    const std::string enter = IsArena() ? "ArenaService.EnterArena" : "RankedTournamentService.StartRank";
    const std::int64_t fee = IsArena() ? +devserver::Rooms().ArenaRooms[0]->EntryCoins
                                       : +devserver::Rooms().TournamentRankRooms[0]->EntryCoins;

    venue.Faults().answerDelay = 600; // and at the first visit, with the hostess waiting to explain it
    // Open isn't used here because it would mark the lessons as known, and this is meant to be a
    // first visit.
    IsArena() ? OpenArena(anna) : anna.Touch("TournamentButton");
    anna.Pass(2);
    anna.Shoot(GetParam() + "_loading");
    // The answers are held back, so the panel must give up by itself. The second visit, below, is
    // closed by hand and has to obey within two seconds.
    EXPECT_TRUE(anna.PassUntil(isBackAtRooms)) << sight::Describe();
    Open(anna, GetParam());
    anna.Touch(GetParam() + "CloseButton");
    EXPECT_TRUE(anna.PassUntil(isBackAtRooms, 2));
    venue.Faults().answerDelay = 0;

    // An error while loading has to lead back to the rooms, too, instead of leaving an empty
    // panel.
    venue.Faults().calls = {{load, Mishap::Error}};
    Open(anna, GetParam());
    anna.Pass(2);
    EXPECT_TRUE(isBackAtRooms());

    venue.Faults().calls = {{enter, Mishap::Error}};
    Open(anna, GetParam());
    anna.Touch("enter");
    anna.Pass(2);
    // A refused entry costs nothing, and the panel stays open: the next attempt touches "enter"
    // without opening it again.
    EXPECT_EQ(anna.Account().rep.Coins, purse);

    // Now the server lets her in and takes the fee, but the answer is lost. The fault is cleared
    // soon after, so that the screen can load the true state, and the fee must be gone exactly
    // once.
    venue.Faults().calls = {{enter, Mishap::DropAfter}};
    anna.Touch("enter");
    anna.Pass(1);
    venue.Faults().calls.clear();
    EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("play"); })); // the screen finds out by itself
    EXPECT_EQ(anna.Account().rep.Coins, purse - fee);

    // A resumption whose answer is lost has its price all the same.
    const std::string dialog = "Resume" + GetParam() + "Dialog";
    if (!IsArena()) {
        PlayFromPanel(anna, true, "point");
        GoOn(anna, dialog, "won");
    }
    PlayFromPanel(anna, false, IsArena() ? "arenaFirstLost" : "pointLost");
    AwaitInMenu(anna, dialog);
    // With no charges left, the resumption leads to the offer of more. The question has to stay
    // open beneath it, since it is touched again afterwards.
    devserver::TakeCharges(anna.Account(), devserver::ChargesOf(anna.Account()));
    anna.Touch(dialog + "/resume");
    anna.Await("ChargesOfferDialog");
    anna.Pass(1);
    anna.Back(); // closes only that
    anna.AwaitGone("ChargesOfferDialog");
    devserver::GiveCharges(anna.Account(), 20);
    anna.Pass(1);
    venue.Faults().answerDelay = 600;
    anna.Touch(dialog + "/resume");
    anna.Pass(1);
    venue.Faults().answerDelay = 0;
    anna.AwaitGone(dialog);
    anna.Pass(2);
    EXPECT_TRUE(anna.CanTouch("play"));
    // Of the 20 charges given above, the resumption took 5, once, although its answer was held
    // back.
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), 15);

    // The next loss is accepted, and the menu doesn't come back to it.
    PlayFromPanel(anna, false, "lostAgain");
    AwaitInMenu(anna, dialog);
    anna.Pass(1);
    anna.Back();
    anna.AwaitGone(dialog);
    // Created before the menu is reopened, so that it also notices a question that CloseDialogs
    // would close at once.
    const Lookout question(venue, dialog);
    ReopenMenu(anna);
    anna.CloseDialogs();
    EXPECT_FALSE(question.HasSeen());
    EXPECT_TRUE(isBackAtRooms());
}

TEST_P(BothRuns, AskAgainAfterACutOnlyIfNothingWasResumed) {
    Player anna(venue, veteran);
    anna.Tolerate();
    Open(anna, GetParam());
    anna.Touch("enter");
    const std::string dialog = "Resume" + GetParam() + "Dialog";
    PlayFromPanel(anna, true, "beforeTheCut");
    GoOn(anna, dialog, "beforeTheCut");
    // With these calls failing, the game can't learn how the run stands after the loss, so no
    // question can be asked yet. Both kinds are listed to spare a branch.
    venue.Faults().calls = {{"ArenaService.GetSelfArenaData", Mishap::Error},
                            {"RankedTournamentService.GetSelfRankData", Mishap::Error}};
    PlayFromPanel(anna, false, "cut");
    anna.CloseDialogs();
    EXPECT_TRUE(anna.Sees("RoomPanel"));
    venue.Faults().calls.clear();
    if (IsArena()) { // another one's screen has nothing to ask
        GoToRoom(anna, "ArenaButton1");
        anna.Touch("ArenaButton1");
        anna.Await("enter");
        anna.Back();
    }
    Open(anna, GetParam()); // the question waits until it can be shown
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    // The order matters. With DropBefore the server never gets the call, so nothing is paid and
    // the question must return. With DropAfter the run is resumed and paid for, after which there
    // is nothing left to ask.
    for (const Mishap mishap : {Mishap::DropBefore, Mishap::DropAfter}) {
        AwaitInMenu(anna, dialog);
        venue.Faults().calls = {{"ArenaService.ResumeArena", mishap},
                                {"RankedTournamentService.ResumeTournament", mishap}};
        anna.Touch(dialog + "/resume");
        anna.Pass(1);
        venue.Faults().calls.clear();
        AwaitLogin(anna);
        // Either both hold, an open run and fewer charges, or the resumption didn't happen. That
        // must be so exactly when the server had carried out the call.
        EXPECT_EQ(anna.CanTouch("play") && anna.Get<ChargesManager>().TotalCharges() < charges,
                  mishap == Mishap::DropAfter);
        ReopenMenu(anna);
    }
    const Lookout question(venue, dialog);
    anna.CloseDialogs();
    EXPECT_FALSE(question.HasSeen());
}

TEST(Tournament, ANewWeekBeginsOnItsOpenScreen) {
    Venue venue;
    Player anna(venue, veteran);
    KnowsTheLessons(anna);
    const std::int64_t end = anna.Get<TournamentRepresentation>().TournamentInfo->ResetTimeUTCTicks;
    const auto secondsLeft = [&] { return static_cast<double>(end - Venue::UtcTicks()) / Time::ticksPerSecond; };
    // Leaves two minutes of the week. That is enough to enter, and the wait of up to 150 seconds
    // further down passes its end.
    venue.SkipTime(secondsLeft() - 120);
    AwaitLogin(anna);
    anna.CloseDialogs();
    anna.Touch("TournamentButton");
    anna.Touch("enter");
    anna.Touch("ConfirmationDialog/left"); // there is little time left
    EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("play"); }));
    EXPECT_GT(secondsLeft(), 0);
    anna.PassUntil([&] { return secondsLeft() < 0; }, 150);
    LogInAgain(anna); // which tells of the new week, too
    // The panel was never left. In the new week she has not entered yet, so "enter" must take the
    // place of "play".
    EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("enter"); }, 150));
    EXPECT_LT(secondsLeft(), 0);
}

TEST(Tournament, OpensWithTheTwentiethLevel) {
    Venue venue;
    const auto almostThere = [](devserver::Player& account) {
        // One point short of the next level, so that the experience from a single win lifts her
        // from 19 to 20.
        account.xp.CurrentXP = account.xp.XPNeededToLevelUp - 1;
    };
    Player anna(venue, {.level = 19, .coins = purse, .prepare = almostThere});
    WinAMatch(anna);
    AwaitInMenu(anna, "TournamentUnlockedDialog");
    anna.Pass(1);
}

}
