#include "game/player/inventory/ChargesManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/journeys/clubs/ClubLife.h"

namespace kivo::play {

TEST(Clubs, AreFoundedJoinedAndLeftByForce) {
    Venue venue;
    Player anna(venue, Founder());
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    FoundByTouch(anna, "<b>Aces</b> {0}");
    ClaimWelcome(anna);
    anna.Await("clubPage");
    EXPECT_EQ(anna.TextOf("clubPage/head/clubName"), "<b>Aces</b> {0}");
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges - 100);

    OtherPlayer ben(venue, {.level = 8, .coins = 0, .name = "Ben"});
    ben.Do([](Player& me) {
        me.Touch("ClubButton");
        me.Write("searchText", "Aces");
        me.Touch("find");
        me.AwaitGone("Knock on Wood");
        me.Touch("searchPage/action");
        ClaimWelcome(me);
    });
    EXPECT_EQ(std::int64_t(ben.Account().rep.Coins), devserver::Club::firstJoinCoins);
    const auto bensRank = [&] { return ClubOf(anna.Account())->Find(ben.Account().Id())->rank; };

    anna.Touch("clubPage/Ben");
    anna.Pass(1);
    anna.Shoot("ClubDialog_options");
    anna.Tap(anna.PlaceOf("PROMOTE_TO_OFFICER"));
    EXPECT_TRUE(anna.PassUntil([&] { return bensRank() != ClubMemberRank::NormalMember; }));
    ben.Do([](Player& me) {
        me.Touch("ClubDialog/chat");
        me.Await("ClubConversationPanel");
        me.Pass(1);
        me.Shoot("ClubDialog_chat");
        me.CloseDialogs();
        me.Back();
        me.Pass(1);
        me.CloseDialogs();
        me.Touch("ClubButton");
        me.Await("clubPage/leave");
    });

    anna.Pass(1);
    anna.Touch("clubPage/Ben");
    anna.Pass(1);
    anna.Tap(anna.PlaceOf("KICK_AND_BLOCK"));
    anna.Touch("ConfirmationDialog/right");
    EXPECT_TRUE(anna.PassUntil([&] { return ClubOf(anna.Account())->HasBlocked(ben.Account().Id()); }));
    EXPECT_FALSE(ClubOf(ben.Account()));
    ben.Do([](Player& me) { me.AwaitGone("clubPage/leave"); });

    anna.Touch("clubPage/blocked");
    anna.Touch("BlacklistDialog/unblock");
    EXPECT_TRUE(anna.PassUntil([&] { return ClubOf(anna.Account())->blocked.empty(); }));
    anna.Back();
    anna.Touch("clubPage/disband");
    anna.Touch("ConfirmationDialog/right");
    EXPECT_TRUE(anna.PassUntil([&] { return !ClubOf(anna.Account()); }));
    anna.Await("searchTab");
}

TEST(Clubs, ALeaderAdmitsEditsAndClearsOut) {
    Venue venue;
    Player anna(venue, Founder());
    anna.Touch("ClubButton");
    anna.Touch("createTab");
    anna.Touch("createPage/chooseEmblem");
    anna.Touch("EmblemSelectionDialog/confirm");
    anna.Touch("createPage/country");
    anna.Pass(2);
    anna.Shoot("CountrySelectDialog_own");
    anna.Touch("CountrySelectDialog/accept");
    anna.AwaitGone("CountrySelectDialog");
    anna.Shoot("ClubDialog_create");
    anna.CloseDialogs();
    FoundByTouch(anna, "Night Owls", true);
    ClaimWelcome(anna);
    const devserver::Club& club = *ClubOf(anna.Account());

    for (int visitors = 0; visitors < 3; ++visitors)
        venue.Page("/debug/clubs/visit");
    anna.Touch("clubPage/applications");
    anna.Touch("ClubJoinRequestsDialog/refuse");
    anna.Pass(1);
    anna.Touch("ClubJoinRequestsDialog/accept");
    anna.Pass(1);
    anna.Touch("ClubJoinRequestsDialog/accept");
    anna.Await("ClubJoinRequestsDialog/empty");
    EXPECT_EQ(club.members.size(), 3u);
    anna.Back();

    anna.Touch("clubPage/edit");
    anna.Write("ClubEditDialog/description", "We play after dark.");
    anna.Touch("ClubEditDialog/save");
    anna.AwaitGone("ClubEditDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads("We play after dark."); }));
    anna.Touch("clubPage/invite");
    anna.Await("ClubFriendInviteDialog");
    anna.Pass(2);
    anna.Back();

    venue.Page("/debug/clubs/idle");
    anna.Touch("searchTab");
    anna.Touch("clubTab");
    anna.Await("kickAll");
    anna.Pass(1);
    anna.Shoot("ClubDialog_inactive");
    anna.Touch("kickAll");
    EXPECT_TRUE(anna.PassUntil([&] { return club.members.size() == 1; }));
}

TEST(Clubs, AnApplicantIsTakenInByResidents) {
    Venue venue;
    Player anna(venue, {.level = 8});
    anna.Touch("ClubButton");
    anna.Touch("filters");
    anna.Touch("ClubFiltersDialog/onRequest");
    anna.Touch("ClubFiltersDialog/confirm");
    anna.AwaitGone("Knock on Wood");
    anna.Touch("Gin Palace");
    anna.Await("clubPage/request");
    anna.Pass(1);
    anna.Shoot("ClubDialog_stranger");
    anna.Touch("clubPage/request");
    ClaimWelcome(anna);
    anna.Touch("clubPage/leave");
    anna.Touch("ConfirmationDialog/right");
    EXPECT_TRUE(anna.PassUntil([&] { return !ClubOf(anna.Account()); }));
}

TEST(Clubs, AFoundingThatFailsCostsNothing) {
    Venue venue;
    Player anna(venue, Founder());
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    anna.Tolerate();
    venue.Faults().calls["ClubService.CreateClub"] = Mishap::Error;
    FoundByTouch(anna, "Night Owls");
    anna.Await("UNKNOWN_ERROR");
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges);

    venue.Faults().calls.clear();
    anna.Touch("createPage/create");
    ClaimWelcome(anna);
}

TEST(Clubs, AreIntroducedFromLevelSix) {
    Venue venue;
    Player anna(venue, {.level = 6, .closesDialogs = false});
    while (!anna.PassUntil([&] { return anna.Sees("ClubIntroductionDialog"); }, 3) && !anna.ForemostDialog().empty())
        anna.Back();
    anna.Touch("ClubIntroductionDialog/join");
    anna.Await("searchPage");
    anna.Touch("clashTab");
    anna.Await("findClub");
    anna.Pass(1);
    anna.Shoot("ClubDialog_noClub");
    anna.Touch("ClubDialog/leaderboard");
    anna.Pass(2);
    EXPECT_NE(anna.ForemostDialog(), "ClubDialog");
    anna.CloseDialogs();

    anna.Get<DialogManager>().CreateDialog("UI/ClubClashPromoDialog");
    anna.Touch("ClubClashPromoDialog/joinNow");
    anna.Await("ClubDialog");
}

}
