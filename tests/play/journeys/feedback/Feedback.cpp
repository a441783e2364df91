/*
 * Follows the rating dialog down its two roads, to the store for full marks and to a letter for
 * few, and checks the rule for when it shows again. The stored local stats tie these together: win
 * counts bring the dialog up, and its outcome sets the countdown until the next time.
 */
#include "engine/phone/Phone.h"
#include "game/foundation/helpers/UrlEscape.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/Translator.h"
#include "game/menu/feedback/RateUsDialog.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

// The wins must be stored before the main menu loads, because the dialog is awaited right after
// that.
static void ComeBackWinning(Player& anna) {
    anna.Get<LocalStatsService>().Modify([](LocalStats& stats) {
        stats.TotalWinCount = 10;
        stats.ConsecutiveWinCount = 2;
    });
    Scenes::Load("MainMenu");
    anna.Await("RateUsDialog");
}

static int CountdownOf(Player& anna) {
    return anna.Get<LocalStatsService>().Stats().RateUsShowAppStartCountdown;
}

TEST(Rating, AllStarsLeadToTheStore) {
    Venue venue;
    Player anna(venue, {.level = 2});
    ComeBackWinning(anna);
    anna.Touch("RateUsDialog/happy");
    anna.Pass(1.5f);
    anna.Shoot("RateUsDialog_happy");
    anna.Touch("RateUsDialog/submit");
    anna.Pass(1);
    anna.Shoot("RateUsDialog_store");
    anna.Touch("RateUsDialog/rate");
    anna.AwaitGone("RateUsDialog");
    EXPECT_TRUE(Phone::Current().otherApps.lastAddress.starts_with("market://details?id="));
    EXPECT_EQ(CountdownOf(anna), 250);
}

TEST(Rating, FewStarsLeadToALetter) {
    Venue venue;
    Player anna(venue, {.level = 2});
    ComeBackWinning(anna);
    anna.Touch("RateUsDialog/star4");
    // The second touch replaces the first choice, so the rating sent is two stars.
    anna.Touch("RateUsDialog/star2");
    anna.Pass(1.5f);
    anna.Shoot("RateUsDialog_two");
    anna.Touch("RateUsDialog/submit");
    anna.AwaitGone("RateUsDialog");
    // Checked before the letter is written, as submitting the stars already sets the countdown:
    // 100 here, against 250 after the visit to the store.
    EXPECT_EQ(CountdownOf(anna), 100);

    anna.Touch("WriteUsDialog/send");
    anna.Await("NOTIFICATION_WRITEUS_NOSUBJECT");
    anna.Touch("WriteUsDialog/topic");
    anna.Pass(1);
    anna.Shoot("WriteUsDialog_topics");
    anna.Touch("WRITEUS_MESSAGE_SUBJECT_SUGGESTION");
    // This text has 19 characters and is refused as too short; the exclamation mark added below
    // makes it 20, which is enough.
    anna.Write("WriteUsDialog/message", "Ä+b &cc=x@y.example");
    anna.Touch("WriteUsDialog/send");
    anna.Await("NOTIFICATION_WRITEUS_LIMIT");
    anna.Write("WriteUsDialog/message", "Ä+b &cc=x@y.example!");
    anna.Touch("WriteUsDialog/send");
    anna.AwaitGone("WriteUsDialog");
    const std::string topic = EscapeAsUriData(Translator::Plain("WRITEUS_MESSAGE_SUBJECT_SUGGESTION"));
    const std::string& link = Phone::Current().otherApps.lastAddress;
    EXPECT_NE(link.find("?subject=Pelrando%20-%20" + topic + "%20-%20"), link.npos) << link;
    // The message must arrive escaped, with & as %26 and = as %3D, or its "&cc=" would become a
    // field of the mail link. Two line breaks and the user id follow the player's own words.
    EXPECT_NE(link.find("&body=%C3%84%2Bb%20%26cc%3Dx%40y.example%21%0A%0AuserId%3A%20"), link.npos) << link;
}

TEST(Rating, WaitsLongerAfterEveryShow) {
    Venue venue;
    Player anna(venue);
    EXPECT_EQ(RateUsDialog::NextCountdown(false, 4, 0), 5);
    EXPECT_EQ(RateUsDialog::NextCountdown(false, 0, 2), 35);
    EXPECT_EQ(RateUsDialog::NextCountdown(false, 3, 20), 300);

    LocalStatsService& stats = anna.Get<LocalStatsService>();
    stats.Modify([](LocalStats& changed) {
        // Both win counts are set high, so that the countdown alone decides below.
        changed.TotalWinCount = changed.ConsecutiveWinCount = 10;
        changed.RateUsShowAppStartCountdown = 2;
    });
    // The order of these calls matters, for ShouldShow is no mere query: with the same arguments
    // the first call says no and the third says yes, once the countdown of 2 has run down.
    EXPECT_FALSE(RateUsDialog::ShouldShow(stats, true));
    EXPECT_FALSE(RateUsDialog::ShouldShow(stats, false));
    EXPECT_TRUE(RateUsDialog::ShouldShow(stats, true));
}

}
