/*
 * Tests the debug console from the outside: it stays hidden from an ordinary player and opens with
 * a key or a trigger when the game was started with "--debug". Its cheats are checked by their
 * effect on the server's account, its remote settings by what the configuration returns, and its
 * menu by the dialogs and the match that it starts. RunEveryAction walks through whole option
 * objects to show that their entries can be read or run, while other tests look closely at single
 * ones.
 */
#include "game/debug/console/DebugConsoleEnabler.h"
#include "game/debug/options/Options.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/AllEvents.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

TEST(Console, APlayerSeesNothingOfIt) {
    Venue venue;
    // Started without "--debug", which is the difference from the players in the other tests here.
    Player anna(venue);
    anna.Press(FunctionKey(2));
    EXPECT_FALSE(anna.Sees("DebugConsole"));
}

// All but those that end the program, leave the scene or want a value first.
static void RunEveryAction(Player& tester, const DebugOptions& options) {
    static const std::set<std::string> spared = {"ResetAllData",
                                                 "UseProductionServer",
                                                 "UseStagingServer",
                                                 "CleanupShortcutPrefs",
                                                 "TriggerANR",
                                                 "MonkeyTest",
                                                 "ConnectMS1",
                                                 "ConnectMS2",
                                                 "MainServerDisconnect",
                                                 "AddById",
                                                 "AddByName",
                                                 "AddLotsOfFriends",
                                                 "ShowDialog",
                                                 "AddToMonkeyIgnoreList",
                                                 "HandleDeepLink",
                                                 "StartMainMenuTutorial",
                                                 "StartFullTournamentTutorial"};
    for (const DebugOption& option : options.All()) {
        // Adds the option's name to any failure inside the loop, which otherwise wouldn't tell
        // which one caused it.
        SCOPED_TRACE(option.name);
        // The name is tested before the kind, so these get a number whatever their kind. Other
        // values are only read, and actions run unless they are spared by name or belong to the
        // category of scenes. The short pause after an action lets its consequences surface while
        // the trace still names it.
        if (option.name.ends_with("PointsToAdd"))
            option.set("1");
        else if (option.kind != DebugOption::Kind::Action)
            option.get();
        else if (!spared.contains(option.name) && option.category != "Scenes")
            option.set({}), tester.Pass(0.2f);
    }
}

TEST(Console, ItsCheatsReachTheServer) {
    Venue venue;
    // Started before the player arrives, so that cheats concerning events find them running.
    StartAllEvents(venue);
    Player anna(venue, {.level = 20, .coins = 100, .arguments = {"--debug"}});
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    anna.Touch("DebugTrigger");
    anna.Pass(0.5f);
    anna.Shoot("DebugConsole");
    anna.Write("CoinsAmount", "77");
    anna.Press(Key::Return);
    for (const char* action : {"AddCoins", "AddCharges", "AddRandomFriend", "AddPiggyBankCoins", "SetTournamentRank",
                               "FreeStoreReward", "Extras", "AddWinPoint", "UnlockAllCollectablesWithSet",
                               "LockAllCollectables", "MakeAllQuestsClaimable", "Log", "All", "SetHourlyBonusStage"})
        anna.Touch(std::string("DebugConsole/") + action);
    anna.AwaitGone("DebugConsole/panel");
    // The 100 she came with and the 77 typed in. The coins that another cheat puts into the piggy
    // bank must not show up in this balance.
    EXPECT_EQ(anna.Account().rep.Coins, 177);
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges + 1);

    anna.Press(FunctionKey(2));
    // The filter ignores case: "piggy" keeps "FillPiggyBankToFull" and drops "AddCoins".
    anna.Write("DebugConsole/lines/FilterAll", "piggy");
    anna.AwaitGone("AddCoins");
    EXPECT_TRUE(anna.Sees("FillPiggyBankToFull"));

    RunEveryAction(anna, anna.Get<DebugConsoleCheats>());
    RunEveryAction(anna, anna.Get<DebugConsoleProjectOptions>());
    RunEveryAction(anna, anna.Get<DebugConsoleMainMenuOptions>());
    RunEveryAction(anna, anna.Get<DebugConsoleExternalSceneOptions>());
    RunEveryAction(anna, anna.Get<DebugConsoleExternalOptions>());
}

TEST(Console, AValueThatFailsIsToldOnceAndHidesNoOther) {
    Venue venue;
    Player anna(venue, {.arguments = {"--debug"}});
    anna.Tolerate("no value");
    bool fails = false;
    int behind = 0;
    DebugOptions options;
    // A throw expression may be one branch of a conditional, so the lambda still returns text.
    // Flipping the flag later makes the same option fail while it is on display.
    options.Category("Debug").Value("First", [&] { return fails ? throw std::runtime_error("no value") : "fine"; });
    // Counts how often the console asks for it, which shows whether the display still gets past
    // the failing option before it.
    options.Value("Second", [&] { return std::to_string(++behind); });
    anna.Get<DebugConsoleEnabler>().AddOptionsObject(&options);
    anna.Press(FunctionKey(2));
    anna.Await("Second");
    fails = true;
    // Both are noted before any time passes with the failing value, so the differences below
    // belong to that value alone.
    const int problems = Log::Problems(), before = behind;
    anna.Pass(2);
    // The second value must go on being refreshed, at least five times in this span, while the
    // failure that repeats with each refresh is logged just once.
    EXPECT_GE(behind, before + 5);
    EXPECT_EQ(Log::Problems(), problems + 1);
    // The console holds a pointer to a local that is destroyed before the player, so it has to be
    // removed here.
    anna.Get<DebugConsoleEnabler>().RemoveOptionsObject(&options);
}

TEST(Console, OverridesARemoteSetting) {
    Venue venue;
    Player anna(venue, {.arguments = {"--debug"}});
    anna.Press(FunctionKey(2));
    anna.Touch("FirebaseScene");
    anna.Write("filter", "createclub");
    anna.Write("CreateClubCostCharges/input", "7");
    anna.Touch("CreateClubCostCharges/permanent");
    // The second argument is the fallback. 7 can only come from the override, and the 1 after the
    // reset shows that nothing of it is left.
    EXPECT_EQ(FirebaseRemote::Int("CreateClubCostCharges", 1), 7);
    anna.Shoot("FirebaseOverride");
    anna.Touch("reset");
    EXPECT_EQ(FirebaseRemote::Int("CreateClubCostCharges", 1), 1);
}

TEST(Console, ItsMenuOpensTheDialogThatWasChosenAndDealsTheHandThatWasLaidOut) {
    Venue venue;
    Player anna(venue, {.level = 3, .arguments = {"--debug"}});
    anna.Press(FunctionKey(2));
    anna.Touch("DebugScene");
    anna.Await("authTokens");
    anna.Pass(0.5f);
    anna.Shoot("DebugMenu");
    EXPECT_TRUE(anna.Reads("***"));
    anna.Touch("All dialogs");
    for (const char* chosen : {"LanguageSelectDialog", "TutorialOfferDialog", "TutorialExitDialog"}) {
        anna.Touch(chosen);
        anna.Pass(2);
        // Compared with the name that was touched, so an entry that opens some other dialog fails
        // here.
        EXPECT_EQ(anna.ForemostDialog(), chosen);
        anna.Find<IDialog>()->CloseDialog();
        anna.Pass(1);
    }
    anna.Touch("PlayerLeaderboardsDialog");
    anna.Await("LeaderboardUser");
    anna.Pass(1);
    anna.Shoot("PlayerLeaderboardsDialog");
    const std::string left = anna.TextOf("PlayerLeaderboardsDialog/time");
    anna.Touch("PlayerLeaderboardsDialog/country");
    anna.Touch("PlayerLeaderboardsDialog/allTime");
    anna.Await("allTimeCountry/LeaderboardUser");
    // Only the length is compared, so the digits may change while the lists are switched.
    EXPECT_EQ(anna.TextOf("PlayerLeaderboardsDialog/time").size(), left.size());
    anna.Find<IDialog>()->CloseDialog();
    anna.Pass(1);
    anna.Touch("NotEnoughChipsDialog");
    anna.Pass(1);
    anna.Shoot("NotEnoughChipsDialog");
    anna.Touch("NotEnoughChipsDialog/OPEN_STORE_BUTTON");
    // The button for the store must replace this dialog with the one that sells coins, which then
    // has to be closed before the next step.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.ForemostDialog() == "CoinStoreDialog"; }));
    anna.Find<IDialog>()->CloseDialog();
    anna.Pass(1);
    const auto loading = anna.Get<DialogManager>().CreateDialog<LoadingProgressDialog>();
    loading->Set(LocText::DOWNLOADING_BOARD()); // a table's download is over before anybody sees it
    anna.Pass(2);
    loading->CloseDialog();
    anna.Press(FunctionKey(2));
    anna.Touch("DebugConsole/All");
    anna.Touch("GameLaunchScene");
    anna.AwaitScene("GameLAUNCHER");
    anna.Pass(2);
    // Chooses a prepared hand in the launcher, and the wait for the deal shows that a match really
    // starts from it. The console is then opened once more at the table, to win by cheat.
    anna.Touch("Gin in hand");
    AwaitDeal(anna);
    anna.Press(FunctionKey(2));
    anna.Touch("DebugConsole/All");
    anna.Touch("SetTable1");
    anna.Touch("WinGame");
    // Only the beginning of the name is compared, so any dialog that starts this way counts as the
    // end of the match.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.ForemostDialog().starts_with("GameEnd"); }, 60));
}

}
