/*
 * Puts banners, warnings and dialogs on screen and checks what a player can read, in which order
 * and where. Banners are sent in one go before any time passes, so the tests see how they queue,
 * how a tag withdraws one and how awkward texts are laid out. Warnings behave differently, as a
 * newer one replaces the older.
 */
#include "engine/draw/Screen.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/banners/InGameWarning.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

TEST(Banners, ComeOneAfterTheOtherAndOnlyOnce) {
    Venue venue;
    Player anna(venue, {.name = "Annabelle"});
    Banners::DisplayNotification("First", InGameNotificationType::POSITIVE);
    Banners::DisplayNotification("Withdrawn", {.tag = "friends"});
    for (int twice = 0; twice < 2; ++twice)
        Banners::DisplayNotification("A <b>second</b> one, which is so long that it can't stand on one line of any "
                                     "window, however wide that may be, and goes on for a while even after that",
                                     InGameNotificationType::NEGATIVE);
    const Shared<DataMainServer::UserRep> sender(anna.Account().rep);
    Banners::DisplayNotification("Third", {.type = InGameNotificationType::CHAT, .user = sender});
    // Withdrawn before the first Pass, so the tagged banner must not come up at all.
    Banners::HideNotificationTag("friends");

    std::string order;
    // Samples the screen every half second. A word is added only if it isn't the last one noted,
    // so a banner that stays for several looks counts once, while one that came back after another
    // would be added again and spoil the order.
    for (int look = 0; look < 60; ++look) {
        anna.Pass(0.5f);
        for (const std::string word : {"First", "Withdrawn", "second", "Third"})
            if (anna.Reads(word) && !order.ends_with(word)) {
                order += word;
                anna.Pass(0.5f);
                anna.Shoot("Banner_" + word);
            }
    }
    EXPECT_EQ(order, "FirstsecondThird");
    EXPECT_FALSE(anna.Sees("Banner"));

    // Texts without blanks, and those that are read from the right, fit as well; none rests further out than the last.
    std::string hebrew = "אחת";
    for (int word = 0; word < 30; ++word)
        hebrew += " שתיים";
    // Collects the rounded left edges of both banners; a single entry at the end means that they
    // rest at the same place.
    std::set<int> leftEdges;
    for (const std::string& text : {std::string(150, 'W'), ArabicSupportUtils::FixIfRtl(hebrew + " סוף")})
        Banners::DisplayNotification(text);
    // The names follow the order in which the texts were sent. Closing a banner by hand makes way
    // for the next, so the touch must stay at the end of the pass.
    for (const char* name : {"Banner_unbroken", "Banner_rightToLeft"}) {
        anna.Pass(2);
        anna.Shoot(name);
        const Rect place = sight::OnScreen(*sight::FindAll("Banner").at(0));
        EXPECT_LT(place.Max().x, Screen::Width()) << name;
        leftEdges.insert(static_cast<int>(std::lround(place.min.x)));
        anna.Touch("Banner/close");
    }
    EXPECT_EQ(leftEdges.size(), 1u);

    // Both warnings are created before any time passes, and only the later may be readable.
    for (const char* warning : {"Replaced", "Not now"})
        InGameWarning::Create(warning, Color(1, 0, 0, 1));
    anna.Pass(1);
    anna.Shoot("InGameWarning");
    EXPECT_TRUE(anna.Reads("Not now") && !anna.Reads("Replaced"));
    anna.AwaitGone("InGameWarning");
}

// The dialogs are created by their path under UI, but found and left by their bare name.
TEST(Device, ItsDialogsOpenAndClose) {
    Venue venue;
    Player anna(venue);
    for (const std::string dialog : {"NotificationsSettingsDialog", "RequestIDFADialog", "MarlowenPromoDialog"}) {
        anna.Get<DialogManager>().CreateDialog("UI/" + dialog);
        anna.Pass(2);
        anna.Leave(dialog);
        EXPECT_FALSE(anna.Sees(dialog));
    }
}

}
