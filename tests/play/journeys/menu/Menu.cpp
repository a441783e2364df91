/*
 * Checks what the main menu does when pressed: turning its pages, locked features, the bottom bar
 * and the settings. The loops bring the menu back to a known state before the next round, mostly
 * by Back and a wait, since a dialog left open would spoil the next press. Expected texts mostly
 * come from the Translator by key, so a new wording doesn't break them.
 */
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/Translator.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

TEST(Menu, EveryRoomHasItsPage) {
    Venue venue;
    Player anna(venue, {.level = 11, .coins = 3'000});
    EXPECT_TRUE(anna.Reads(Translator::T("BET_GROUP_1_NAME"))); // the highest stake that leaves coins to spare
    // Two steps back from BET_GROUP_1 lead to EXTRA_MODES, the first name in the list; from there
    // the loop goes forward.
    anna.Touch("PreviousRoom");
    anna.Touch("PreviousRoom");
    for (const char* room : {"EXTRA_MODES_NAME", "BET_GROUP_0_NAME", "BET_GROUP_1_NAME", "BET_GROUP_2_NAME",
                             "BET_GROUP_3_NAME", "BET_GROUP_4_NAME"}) {
        anna.Pass(1);
        EXPECT_TRUE(anna.Reads(Translator::T(room)));
        anna.Shoot("MainMenu_" + std::to_string(anna.Get<RoomPanel>().CurrentPage()));
        // The last page needs no next button. Were it missing earlier, the following name wouldn't
        // be read and the test would fail.
        if (anna.CanTouch("NextRoom"))
            anna.Touch("NextRoom");
    }
}

TEST(Menu, ALockedFeatureSaysWhenItOpens) {
    Venue venue;
    Player anna(venue, {.level = 2});
    for (const auto& [button, text] : {std::pair{"LeaderboardsButton", "LEADERBOARDS_REQUIRED_LEVEL_DIALOG_TEXT"},
                                       {"ClubButton", "CLUBS_REQUIRED_LEVEL_DIALOG_TEXT"}}) {
        anna.Touch(button);
        anna.Await(Translator::T(text, 6));
        anna.Pass(1);
        anna.Shoot(std::string("StarterPackDialog_") + button);
        anna.Back();
        // Both buttons open a dialog of this name, so the first must be gone before the second is
        // awaited.
        anna.AwaitGone("StarterPackDialog");
    }
}

TEST(Menu, ADoubleClickOpensWhatTheBottomBarOffers) {
    Venue venue;
    Player anna(venue, {.level = 21});
    // Set before the first touch, so that the tournament's tutorial counts as shown and doesn't
    // get in the way.
    KivoPlayerPrefs::SetBool(TournamentPanel::TOURNAMENT_TUTORIAL_SHOWN_KEY, true);
    const std::pair<const char*, const char*> screens[] = {
        {"TournamentButton", "TournamentPanel"}, {"LeaderboardsButton", "LeaderboardsDialog"},
        {"QuestsButton", "QuestsDialog"},        {"ClubButton", "ClubDialog"},
        {"FriendsButton", "FriendsPanel"},       {"CollectionsButton", "CollectionsMainMenuDialog"}};
    for (const auto& [button, screen] : screens)
        for (const float pause : {0.0f, 0.1f, 0.25f}) {
            SCOPED_TRACE(std::string(button) + std::to_string(pause));
            // Taken before the first tap, so the second one hits the same point even if the new
            // screen now covers the button.
            const Vec2 place = anna.PlaceOf(button);
            anna.Tap(place);
            anna.Pass(pause);
            anna.Tap(place);
            anna.Pass(1);
            // The second tap may not close what the first has opened, be it in the same moment or
            // a quarter of a second later.
            EXPECT_TRUE(anna.Sees(screen));
            anna.Back();
            anna.AwaitGone(screen);
        }
    // A whole second apart, two touches are no double click, and the second closes the panel.
    anna.Touch("TournamentButton");
    anna.Pass(1);
    anna.Touch("TournamentButton"); // leads back
    anna.AwaitGone("TournamentPanel");
}

TEST(Menu, SettingsAreKeptAndTheBackKeyAsksOnce) {
    Venue venue;
    Player anna(venue, {.arguments = {"--platform", "ios"}});
    for (const char* button : {"CollectionsButton", "SettingsButton"})
        for (const int frames : {0, 1, 2, 9}) { // an impatient finger opens one dialog, too
            const Vec2 place = anna.PlaceOf(button);
            anna.Tap(place);
            // Counted in frames: 0 puts both taps into the same one, 9 lets the dialog begin to
            // open.
            anna.Pass(frames * Venue::frame);
            anna.Tap(place);
            anna.Pass(1);
            anna.Press(Key::Return); // keys don't press again what lies below
            anna.Pass(0.5f);
            // Exactly one dialog: neither the second tap nor the Return key may have created
            // another.
            EXPECT_EQ(anna.Get<DialogManager>().CreatedDialogCount(), 1) << button << frames;
            anna.Back();
            anna.Pass(1);
        }
    anna.Touch("SettingsButton");
    anna.Touch("DoubleTapToUseCard");
    // The switch starts on, so one touch turns it off.
    EXPECT_FALSE(anna.Get<SettingsService>().DoubleTapToUseCard());
    anna.Touch("CreditsButton");
    anna.Touch("FirstQuestion");
    anna.Pass(1.2f);
    anna.Shoot("CreditsDialog_answer");
    anna.Leave("CreditsDialog");
    anna.Touch("LicenseButton");
    anna.Await("LicenseDialog");
    anna.Pass(1);
    anna.Leave("LicenseDialog");
    anna.Touch("LanguageButton");
    anna.Touch("Türkçe");
    // Choosing a language closes the settings without a press on their close button, and the
    // menu's labels change at once.
    anna.AwaitGone("SettingsDialog");
    EXPECT_EQ(anna.TextOf("FriendsButton"), "Arkadaşlar");

    anna.Back();
    anna.Await("ConfirmationDialog");
    anna.Get<DialogManager>().CreateDialog("UI/AvatarDialog"); // what opens meanwhile lies below the question
    anna.Pass(0.5f);
    // Must answer the question and not the dialog created after it, which has to be there still to
    // be left below.
    anna.Back();
    anna.AwaitGone("ConfirmationDialog");
    anna.Leave("AvatarDialog");
}

}
