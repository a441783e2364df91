/*
 * Plays the life of clubs through their dialog: founding, searching, applying, joining, editing,
 * inviting, expelling, handing over the lead and disbanding. The tests touch the interface as a
 * player would and compare the outcome with the server's club objects, which some of them also
 * change directly to stage a situation. Faults set on the venue make chosen calls fail or delay
 * the answers, and they stay in force until a test clears them. Changes need time to travel
 * between server and client, so most outcomes are awaited and not checked at once.
 */
#include "devserver/friends/FriendsService.h"
#include "game/localization/Translator.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/journeys/clubs/ClubLife.h"

namespace kivo::play {

TEST(Clubs, AreFoundedJoinedAndLeftByForce) {
    Venue venue;
    Player anna(venue, Founder());
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    // The tags and the placeholder must come out unchanged in the page's heading, neither obeyed
    // nor filled in.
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
        // The list shows clubs before anything is searched for. Waiting until one that does not
        // match has vanished ensures that the action touched next belongs to a search result.
        me.AwaitGone("Knock on Wood");
        me.Touch("searchPage/action");
        ClaimWelcome(me);
    });
    // Ben came with 0 coins, so his balance is the first club's bonus and nothing else.
    EXPECT_EQ(std::int64_t(ben.Account().rep.Coins), devserver::Club::firstJoinCoins);
    // Looks Ben up anew at each call, so PassUntil sees the current rank. It may be called only
    // while Ben is a member, because the result of Find is dereferenced at once.
    const auto bensRank = [&] { return ClubOf(anna.Account())->Find(ben.Account().Id())->rank; };

    anna.Touch("clubPage/Ben");
    anna.Pass(1);
    anna.Shoot("ClubDialog_options");
    anna.Tap(anna.PlaceOf("PROMOTE_TO_OFFICER"));
    EXPECT_TRUE(anna.PassUntil([&] { return bensRank() != ClubMemberRank::NormalMember; }));
    ben.Do([](Player& me) {
        me.Touch("ClubDialog/chat");
        me.Await("ClubConversationPanel");
        me.Write("message", "Glad to be here");
        me.Press(Key::Return);
        me.Pass(1);
        me.Shoot("ClubDialog_chat");
        me.CloseDialogs();
        me.Back();
        me.Pass(1);
        me.CloseDialogs();
        me.Touch("ClubButton");
        me.Await("clubPage/leave");
    });

    // Ben wrote while Anna was not looking at the chat, so his message has to show as a badge
    // there.
    anna.Await("ClubDialog/chat/badge");
    anna.Leave("ClubDialog");
    anna.Touch("ProfileButton"); // leads to the new club, also after the profile was changed
    anna.Touch("editName");
    anna.Write("newName", "Annie");
    anna.Touch("NameChangeDialog/accept");
    anna.AwaitGone("NameChangeDialog");
    anna.Touch("openClub");
    anna.Await("clubPage");
    anna.Pass(1);
    anna.Touch("clubPage/Ben");
    anna.Pass(1);
    anna.Tap(anna.PlaceOf("KICK_AND_BLOCK"));
    EXPECT_THAT(anna.TextOf("ConfirmationDialog/content"), testing::StartsWith("Ben\n"));
    anna.Touch("ConfirmationDialog/right");
    // The removal has to show in three places: on the club's list of blocked players, in Ben's
    // membership at the server, and on the page still open at Ben's side, where the leave button
    // disappears.
    EXPECT_TRUE(anna.PassUntil([&] { return ClubOf(anna.Account())->HasBlocked(ben.Account().Id()); }));
    EXPECT_FALSE(ClubOf(ben.Account()));
    ben.Do([](Player& me) { me.AwaitGone("clubPage/leave"); });

    anna.Touch("clubPage/blocked");
    anna.Pass(2);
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
    anna.Pass(2);
    anna.Touch("EmblemSelectionDialog/confirm");
    anna.Touch("createPage/country");
    anna.Pass(2);
    anna.Shoot("CountrySelectDialog_own");
    anna.Touch("CountrySelectDialog/accept");
    anna.AwaitGone("CountrySelectDialog");
    anna.Shoot("ClubDialog_create");
    anna.Leave("ClubDialog");
    FoundByTouch(anna, "Night Owls", true);
    ClaimWelcome(anna);
    // Refers to the server's own club, so the member counts below are always the present ones.
    const devserver::Club& club = *ClubOf(anna.Account());

    // Three visitors apply, one is refused and two are accepted. Together with the leader that
    // makes the 3 members expected below.
    for (int visitors = 0; visitors < 3; ++visitors)
        venue.Page("/debug/clubs/visit");
    anna.Touch("clubPage/applications");
    anna.Pass(2);
    anna.Touch("ClubJoinRequestsDialog/refuse");
    anna.Pass(1);
    anna.Touch("ClubJoinRequestsDialog/accept");
    anna.Pass(1);
    anna.Touch("ClubJoinRequestsDialog/accept");
    anna.Await("ClubJoinRequestsDialog/empty");
    EXPECT_EQ(club.members.size(), 3u);
    anna.Back();

    anna.Touch("clubPage/edit");
    anna.Touch("ClubEditDialog/chooseEmblem");
    anna.Touch("EmblemSelectionDialog/choice", 7);
    // The place is kept because the first tap may already close the emblem dialog. The second tap,
    // 0.35 seconds later, then lands on whatever lies beneath and must not save or close the edit
    // dialog.
    const Vec2 place = anna.PlaceOf("EmblemSelectionDialog/confirm");
    for (int half = 0; half < 2; ++half, anna.Pass(0.35f)) // a slow double click doesn't pay for it yet
        anna.Tap(place);
    anna.Pass(1);
    EXPECT_EQ(anna.ForemostDialog(), "ClubEditDialog");
    // A description of 161 letters is refused and the dialog stays open, so the shorter text can
    // be entered and saved in the same one.
    anna.Write("ClubEditDialog/description", std::string(161, 'z'));
    anna.Touch("ClubEditDialog/save");
    anna.Await("INVALID_CLUB_DESCRIPTION");
    anna.Write("ClubEditDialog/description", "We play after dark.");
    anna.Touch("ClubEditDialog/save");
    anna.AwaitGone("ClubEditDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads("We play after dark."); }));

    venue.Page("/debug/clubs/idle");
    anna.Touch("searchTab");
    anna.Touch("clubTab");
    anna.Await("kickAll");
    anna.Pass(1);
    anna.Shoot("ClubDialog_inactive");
    // The last member comes back online after the page has already listed the inactive ones.
    // kickAll must spare this one, so of 3 members the leader and the returned one remain. The id
    // is copied because the member list changes below.
    const std::string returned = club.members.back().userId;
    TellOfPresence(*venue.Server().FindPlayer(returned), true);
    anna.Pass(0.5f);
    anna.Touch("kickAll");
    anna.Pass(2);
    // Ends the test on a wrong count, since the steps that follow need the returned member to be
    // there to receive the lead.
    ASSERT_EQ(club.members.size(), 2u);
    EXPECT_EQ(club.members.back().userId, returned);

    anna.Touch("clubPage/" + std::string(venue.Server().FindPlayer(returned)->rep.Name));
    anna.Pass(1);
    anna.Shoot("ClubDialog_memberOptions");
    anna.Tap(anna.PlaceOf("TRANSFER_LEADERSHIP"));
    anna.Touch("ConfirmationDialog/right");
    // Having handed over the lead, Anna sees the page of an ordinary member: she can leave the
    // club but no longer edit it.
    anna.Await("clubPage/leave");
    EXPECT_FALSE(anna.Sees("clubPage/edit"));
}

TEST(Clubs, AnApplicantIsTakenInByResidents) {
    Venue venue;
    Player anna(venue, {.level = 8});
    anna.Touch("ClubButton");
    anna.Write("searchText", "Nobody's club");
    anna.Touch("find");
    anna.Await("searchPage/empty");
    anna.Pass(0.5f);
    anna.Shoot("ClubDialog_nothingFound");
    // The search text is removed before the filter is tried, so that the filter alone decides what
    // the list shows.
    anna.Touch("searchPage/clear");
    anna.Touch("filters");
    anna.Touch("ClubFiltersDialog/onRequest");
    anna.Pass(1.5f);
    anna.Touch("ClubFiltersDialog/confirm");
    // This club's disappearance shows that the filter has taken effect; only then is one of the
    // remaining clubs opened.
    anna.AwaitGone("Knock on Wood");
    anna.Touch("Gin Palace");
    anna.Await("clubPage/request");
    anna.Pass(1);
    anna.Shoot("ClubDialog_stranger");
    // No step of the test accepts the request. The welcome bonus that follows shows that the club
    // has taken the applicant in.
    anna.Touch("clubPage/request");
    ClaimWelcome(anna);
    anna.Touch("clubPage/leave");
    anna.Pass(1);
    anna.Shoot("ConfirmationDialog_leaveClub");
    anna.Touch("ConfirmationDialog/right");
    EXPECT_TRUE(anna.PassUntil([&] { return !ClubOf(anna.Account()); }));
}

TEST(Clubs, AreChangedOnlyAfterAQuestion) {
    Venue venue;
    // Founds a club that admits on request, with a new host for each call. The emblem is the
    // length of the name, so "Night Owls" gets 10 and "Early Birds" 11.
    const auto found = [&](const std::string& name) -> devserver::Club& {
        devserver::ClubWire::BasicClubInfo info;
        info.ClubName = name;
        info.EmblemData = name.size();
        info.MemberAquireMethod = devserver::ClubWire::MemberAquireMethod::RequestInvitation;
        return FoundClub(venue.Server().NewPlayer("Host"), info, ClubMemberRank::Officer);
    };
    // Fills the list so that there is something to scroll through when the test later checks that
    // the club already asked stays in sight.
    for (int number = 0; number < 8; ++number)
        found("Table " + std::to_string(number));
    devserver::Club &asked = found("Night Owls"), &inviting = found("Early Birds");
    Player anna(venue, {.level = 12});
    // An invitation is staged in two steps: the entry under the player's id, naming the member who
    // invites, and then the news of it to the client.
    inviting.invited[anna.Account().Id()] = inviting.members[0].userId;
    TellOfInvitations(anna.Account());

    anna.Touch("ClubButton");
    anna.TouchBeside("Night Owls", "action");
    anna.Await("searchPage/REQUEST_SENT");
    anna.Await("searchPage/REQUEST");
    anna.Pass(1);
    anna.Shoot("ClubDialog_askedAndInvited");
    anna.Touch("searchPage/refuse");
    EXPECT_TRUE(anna.PassUntil([&] { return inviting.invited.empty(); }));
    anna.Pass(1);
    anna.ScrollTo("searchPage/The Undercut");
    anna.Await("searchPage/top/Night Owls");
    anna.Shoot("ClubDialog_askedInSight");

    anna.TouchBeside("Knock on Wood", "action");
    // An open request is given up for another club only after a question that names the first one.
    // Agreeing must also remove the player from that club's applicants.
    anna.Await(Translator::T("CANCEL_PREVIOUS_REQUEST_QUESTION_X", "Night Owls"));
    anna.Touch("ConfirmationDialog/right");
    ClaimWelcome(anna);
    EXPECT_TRUE(asked.applicants.empty());

    anna.Touch("searchTab");
    anna.Touch("Kartenhaus");
    anna.Touch("clubPage/join");
    anna.Pass(1);
    anna.Shoot("ConfirmationDialog_otherClub");
    anna.Touch("ConfirmationDialog/right");
    anna.Await("clubPage/leave");
    EXPECT_EQ(anna.TextOf("clubPage/head/clubName"), "Kartenhaus");
    // The page of the new club has to replace the old one; a second panel would mean that both are
    // still there.
    EXPECT_EQ(sight::FindAll("ClubPanel").size(), 1u);

    // Too soon after the last change to ask about the clash: the question waits its turn.
    const auto& clash = anna.Get<ClubClashMediumInfoRepStorage>().ClubClashStateOfClub_MediumInfo();
    // LowInfo can still be unset while the question waits, so it is tested before its rank is
    // compared with the server's.
    EXPECT_TRUE(anna.PassUntil(
        [&] { return clash->LowInfo && clash->LowInfo->CurrentRank == ClubOf(anna.Account())->info.ClubClashRank; }));
}

TEST(Clubs, AreChangedThoughTheAnswersAreLost) {
    Venue venue;
    Player anna(venue, {.level = 12});
    anna.Tolerate();
    JoinByTouch(anna, "Knock on Wood");
    ClaimWelcome(anna);
    anna.Touch("searchTab");
    anna.Touch("Kartenhaus");
    anna.Touch("clubPage/join");
    // The faults cover both halves of the change, leaving the old club and joining the new one.
    // They are set just before the confirmation, so the first joining above is not affected.
    venue.Faults().calls = {{"ClubService.LeaveClub", Mishap::DropAfter}, {"ClubService.JoinClub", Mishap::DropAfter}};
    anna.Touch("ConfirmationDialog/right");
    // Between leaving and joining the player belongs to no club, so ClubOf is tested before its
    // name is read.
    const auto isMember = [&] {
        return ClubOf(anna.Account()) && ClubOf(anna.Account())->info.ClubName == "Kartenhaus";
    };
    EXPECT_TRUE(anna.PassUntil(isMember));
    // The player must also be told of the new club, not just be entered at the server.
    anna.Await("JOINED_CLUB");
}

TEST(Clubs, TakeInAtOnceWhomTheyHaveInvited) {
    Venue venue;
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Early Birds";
    info.MemberAquireMethod = devserver::ClubWire::MemberAquireMethod::RequestInvitation;
    devserver::Player& host = venue.Server().NewPlayer("Host");
    devserver::Club& club = FoundClub(host, info, ClubMemberRank::Officer);
    Player anna(venue, {.level = 12});
    // The club normally admits on request. With this entry in place, touching the action must make
    // the player a member without anyone accepting.
    club.invited[anna.Account().Id()] = host.Id();
    TellOfInvitations(anna.Account());
    JoinByTouch(anna, "Early Birds");
    ClaimWelcome(anna);
    // Compares addresses, so it must be this very club and not just one of the same name.
    EXPECT_EQ(ClubOf(anna.Account()), &club);
}

TEST(Clubs, TellAnApplicantWhomTheyHaveBlocked) {
    Venue venue;
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Early Birds";
    info.MemberAquireMethod = devserver::ClubWire::MemberAquireMethod::RequestInvitation;
    devserver::Club& club = FoundClub(venue.Server().NewPlayer("Host"), info, ClubMemberRank::Officer);
    Player anna(venue, {.level = 12});
    anna.Tolerate("Request club invitation");
    anna.Touch("ClubButton");
    anna.Await("Early Birds");
    // The block comes after the list has shown the club, so the client still offers the request
    // and learns of the block only by asking. Afterwards the offer has to disappear.
    club.blocked.push_back(anna.Account().Id());
    anna.TouchBeside("Early Birds", "action");
    anna.Await("Notification/YOU_VE_BEEN_BLACKLISTED");
    anna.AwaitGone("searchPage/REQUEST");
}

TEST(Clubs, CostChargesExactlyWhenTheServerAgrees) {
    Venue venue;
    Player anna(venue, Founder());
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    anna.Tolerate();
    // Founding and the clash page's data both fail. With answers two seconds late, the clash
    // failure arrives when the player has already moved on to the page for founding.
    venue.Faults().calls = {{"ClubService.CreateClub", Mishap::Error},
                            {"ClubClashService.GetFullClashInfo", Mishap::Error}};
    venue.Faults().answerDelay = 2;
    anna.Touch("ClubButton");
    anna.Touch("clashTab");
    anna.Touch("createTab");
    anna.Write("createPage/clubName", "Night Owls");
    anna.Pass(2); // the other page's failure closes nothing
    venue.Faults().answerDelay = 0;
    anna.Touch("createPage/create");
    anna.Await("UNKNOWN_ERROR");
    // A founding that the server refused must cost nothing.
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges);

    venue.Faults().calls.clear();
    // The dialog is closed before the late answer arrives. Until then no charges may be missing,
    // and once it comes the 100 must be taken although the dialog is gone.
    venue.Faults().answerDelay = 2;
    anna.Touch("createPage/create");
    anna.Back();
    anna.AwaitGone("ClubDialog");
    const auto spent = [&] { return charges - anna.Get<ChargesManager>().TotalCharges(); };
    EXPECT_EQ(spent(), 0);
    EXPECT_TRUE(anna.PassUntil([&] { return spent() == 100; }));
    venue.Faults().answerDelay = 0;
    anna.Pass(3);
    anna.PassUntil([&] { return !anna.Sees("Notification/Banner"); });

    devserver::Club& club = *ClubOf(anna.Account());
    const std::int64_t emblem = club.info.EmblemData;
    anna.Touch("ClubButton");
    anna.Touch("clubPage/edit");
    anna.Touch("ClubEditDialog/chooseEmblem");
    // Picks a choice other than the emblem in use, so that saving really changes something: choice
    // 1 if the emblem is 1, otherwise choice 0.
    anna.Touch("EmblemSelectionDialog/choice", emblem == 1 ? 1 : 0);
    anna.Touch("EmblemSelectionDialog/confirm");
    anna.AwaitGone("EmblemSelectionDialog");
    anna.Shoot("ClubEditDialog_newEmblem");
    anna.Pass(0.5f);
    // The rank is lowered at the server while the edit dialog is already open, so the refusal has
    // to come from there. With the rank restored, the same dialog saves.
    club.members[0].rank = ClubMemberRank::Officer;
    anna.Touch("ClubEditDialog/save");
    anna.Await("NO_PERMISSIONS");
    EXPECT_EQ(spent(), 100);
    club.members[0].rank = ClubMemberRank::Leader;
    anna.Touch("ClubEditDialog/save");
    anna.AwaitGone("ClubEditDialog");
    EXPECT_NE(club.info.EmblemData, emblem);
    // The total is 100 for founding and 5 for the new emblem; the refused attempt in between adds
    // nothing.
    EXPECT_EQ(spent(), 105);
}

TEST(Clubs, InviteFriendsAndBearHostileNames) {
    Venue venue;
    Player anna(venue, Founder());
    anna.Tolerate("SendInvitationToUser");
    devserver::Club& club = FoundAtTheServer(anna, "Night Owls");
    const auto newcomer = [&](const std::string& name, const char* picture = "") -> devserver::Player& {
        devserver::Player& other = venue.Server().NewPlayer(name);
        other.rep.Level = 10;
        other.rep.PictureURL = picture;
        return other;
    };
    // The names bring markup, 300 wide letters and mixed writing directions, while the pictures
    // point to a local file or to paths that climb out of their folder. All three appear in the
    // member list.
    Admit(club, newcomer("<size=300>M</size><color=red>{0}", "file:///etc/passwd"));
    Admit(club, newcomer(std::string(300, 'W'), "res://../../../etc/passwd"));
    Admit(club, newcomer("مرحبا \u202Eabc שלום", "assetbundle://../../run"));
    // This club is founded at the server, so it gets round the edit dialog's limit on
    // descriptions. It carries line breaks and 2,000 letters, a country code with a path in it and
    // a negative emblem.
    devserver::ClubWire::BasicClubInfo hostile;
    hostile.ClubName = "<size=300>" + std::string(200, 'W');
    hostile.Description = std::string(80, '\n') + std::string(2'000, 'W');
    hostile.CountryCode = "../de";
    hostile.EmblemData = -1;
    devserver::Player &ben = newcomer("Ben"), &mallory = newcomer("Mallory");
    FoundClub(mallory, hostile, ClubMemberRank::Officer);
    MakeFriends(ben, anna.Account());
    MakeFriends(mallory, anna.Account());
    anna.Pass(1);
    anna.PassUntil([&] { return !anna.Sees("Notification/Banner"); });
    anna.CloseDialogs();

    anna.Touch("ClubButton");
    anna.Await("clubPage/<size=300>M</size><color=red>{0}");
    anna.Pass(1);
    anna.Shoot("ClubDialog_hostileMembers");
    anna.Touch("clubPage/invite");
    anna.Pass(2);
    venue.Faults().calls["ClubService.SendInvitationToUser"] = Mishap::Error;
    anna.TouchBeside("ClubFriendInviteDialog/Ben", "inviteFriend");
    anna.Await("UNKNOWN_ERROR");
    // Meant to wait the full five seconds, because a failed invitation must not be followed by the
    // notice of success.
    EXPECT_FALSE(anna.PassUntil([&] { return anna.Sees("INVITATION_SENT"); }, 5));
    venue.Faults().calls.clear();
    anna.TouchBeside("ClubFriendInviteDialog/Ben", "inviteFriend");
    anna.Await("INVITATION_SENT");
    anna.Await("ClubFriendInviteDialog/INVITED");
    EXPECT_TRUE(club.invited.contains(ben.Id()));
    // Ben joins while the invite dialog is open. His row must then show neither the mark of the
    // invitation nor the offer to invite him again.
    Admit(club, ben);
    anna.AwaitGone("ClubFriendInviteDialog/INVITED");
    EXPECT_FALSE(anna.Sees("ClubFriendInviteDialog/INVITE"));
    anna.Back();

    anna.Touch("searchTab");
    // Three letters are enough to find the club whose name holds 200 of them.
    anna.Write("searchText", "WWW");
    anna.Touch("find");
    anna.AwaitGone("Knock on Wood");
    anna.Pass(1);
    anna.Shoot("ClubDialog_hostileClub");
    anna.Touch("searchPage/emblem");
    anna.Await("clubPage/Mallory");
    anna.Pass(1);
    anna.Shoot("ClubDialog_hostilePage");
}

TEST(Clubs, AreIntroducedFromLevelSix) {
    Venue venue;
    // The arrival must leave dialogs open, or the introduction could be closed before the test
    // gets to see it.
    Player anna(venue, {.level = 6, .closesDialogs = false});
    anna.CloseDialogsUntil([&] { return anna.Sees("ClubIntroductionDialog"); });
    anna.Pass(2);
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

    // Created directly, without waiting for an occasion in the game. Its button has to lead to the
    // club dialog as well.
    anna.Get<DialogManager>().CreateDialog("UI/ClubClashPromoDialog");
    anna.Pass(2);
    anna.Touch("ClubClashPromoDialog/joinNow");
    anna.Await("ClubDialog");
}

}
