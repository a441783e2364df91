#include "game/features/lobby/RoomPanel.h"
#include "game/foundation/storage/SettingsService.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

TEST(Menu, EveryRoomHasItsPage) {
    Venue venue;
    Player anna(venue, {.level = 11, .coins = 3'000});
    EXPECT_TRUE(anna.Reads("Harbour Room")); // the highest stake that leaves coins to spare
    anna.Touch("PreviousRoom");
    anna.Touch("PreviousRoom");
    for (const char* room :
         {"More ways to play", "Garden Room", "Harbour Room", "Library", "Grand Salon", "Royal Room"}) {
        anna.Pass(1);
        EXPECT_TRUE(anna.Reads(room));
        anna.Shoot("MainMenu_" + std::to_string(anna.Get<RoomPanel>().CurrentPage()));
        if (anna.CanTouch("NextRoom"))
            anna.Touch("NextRoom");
    }
}

TEST(Menu, SettingsAreKeptAndTheBackKeyAsksOnce) {
    Venue venue;
    Player anna(venue);
    anna.Touch("SettingsButton");
    anna.Touch("DoubleTapToUseCard");
    EXPECT_FALSE(anna.Get<SettingsService>().DoubleTapToUseCard());
    anna.Touch("CreditsButton");
    anna.Touch("FirstQuestion");
    anna.Pass(1.2f);
    anna.Shoot("CreditsDialog_answer");
    anna.CloseDialogs();

    anna.Back();
    anna.Await("ConfirmationDialog");
    anna.Pass(0.5f);
    anna.Back();
    anna.AwaitGone("ConfirmationDialog");
}

}
