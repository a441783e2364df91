/*
 * Plays the friends features end to end: a simulated player touches named elements on the screen
 * while a development server in the same test holds the accounts. Each test makes its Venue first
 * and its Player on it, prepares other accounts through devserver calls, and then checks what the
 * screen shows as well as what the server keeps. The venue's faults are shared by the whole test:
 * a call named in them goes wrong until the map is cleared, so they are set right before the touch
 * they are meant for.
 */
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "engine/core/Scenes.h"
#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"
#include "game/features/friends/PlayerList.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;

// Makes another account in the world, with a level drawn between 2 and 40, and hands out a
// reference to the one the server holds, not a copy.
devserver::Player& Somebody(devserver::World& world, const std::string& name) {
    devserver::Player& player = world.NewPlayer(name);
    player.SetLevel(world.Number(2, 40));
    return player;
}

// Names are padded to three digits, so that none is the beginning of another: a search for "Friend
// 001" can't meet "Friend 0010". A count of 195 gives "Friend 000" to "Friend 194".
void BefriendMany(devserver::Player& account, int count) {
    for (int i = 0; i < count; ++i)
        devserver::MakeFriends(account, Somebody(account.world, Format("Friend {0:000}", i)));
}

}

TEST(Friends, RequestsAreAnsweredAtTheStartAndInTheirList) {
    Venue venue;
    // The requests are laid down while the account is prepared, and the player is told not to
    // close dialogs, so the questions asked at the start are still there to be answered.
    const auto beAsked = [](devserver::Player& account) {
        for (const char* name : {"Ben", "Cleo", "Dan", "Eve", "<size=200>Finn", "Gus"})
            devserver::AskToBeFriends(Somebody(account.world, name), account);
    };
    Player anna(venue, {.level = 2, .prepare = beAsked, .closesDialogs = false});
    // One request is accepted, one rejected and one merely closed. Closing is no answer, so of the
    // six requests four are left for the list.
    for (const char* answer : {"accept", "reject", "frameClose"}) {
        anna.Touch(std::string("FriendRequestAcceptDialog/") + answer);
        anna.AwaitGone("FriendRequestAcceptDialog");
    }
    anna.CloseDialogs();
    EXPECT_EQ(devserver::FriendsOf(anna.Account()).size(), 1u);

    anna.Get<DialogManager>().CreateDialog("UI/FriendsDialog");
    anna.Touch("FriendsDialog/requests");
    anna.Tolerate();
    // An answer that the server refuses has to put the row back, or the request would be lost to
    // the player.
    venue.Faults().calls["FriendsService.AcceptFriendRequest"] = Mishap::Error;
    anna.TouchBeside("Dan", "accept");
    anna.Await("Dan"); // is back
    venue.Faults().calls.clear();
    anna.Pass(0.5f);
    anna.TouchBeside("Dan", "accept");
    anna.Pass(0.5f);
    anna.TouchBeside("Eve", "block");
    anna.Pass(0.2f);
    anna.Tap(Input::PointerPosition()); // the second half of a double click isn't meant for who comes up
    anna.Pass(1);
    // Four requests were open. Dan's was accepted at the second try and Eve was blocked, which
    // leaves Finn and Gus, as the tap after the block hit nobody.
    EXPECT_EQ(anna.Find<PlayerList>()->Count(), 2);

    // Gus withdraws his request, or has an answer elsewhere, while an answer to it fails.
    venue.Faults().calls["FriendsService.AcceptFriendRequest"] = Mishap::Error;
    // The delay is in force while the acceptance goes out and is taken back 0.3 seconds later, so
    // the friendship below is made while that answer is still under way. The four seconds after it
    // outlast the delay of three.
    venue.Faults().answerDelay = 3;
    anna.TouchBeside("Gus", "accept");
    anna.Pass(0.3f);
    venue.Faults().answerDelay = 0;
    const auto isGus = [](const auto& one) { return one->rep.Name == "Gus"; };
    // The first star follows the iterator and the second the pointer in the server's list. The
    // result isn't compared with the end, because Gus was made while the account was prepared.
    devserver::MakeFriends(**std::ranges::find_if(venue.Server().Players(), isGus), anna.Account());
    anna.Pass(4);
    venue.Faults().calls.clear();
    // The failed answer must not bring Gus back, since he is a friend by now. Finn alone remains,
    // and the three friends are the one accepted at the start, Dan and Gus.
    EXPECT_EQ(anna.Find<PlayerList>()->Count(), 1);
    EXPECT_EQ(devserver::FriendsOf(anna.Account()).size(), 3u);
    anna.Back();

    anna.Touch("FriendsDialog/blocked");
    anna.Pass(0.5f);
    anna.TouchBeside("Eve", "unblock");
    // With the one blocked person released, the list has to say that it is empty. The second that
    // passes afterwards would reveal a row that returns.
    anna.Await("BlockedUsersListDialog/empty");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("Eve"));
}

TEST(Friends, TheListLeadsToAGameAConversationAndNewFriends) {
    Venue venue;
    Player anna(venue, {.level = 2, .prepare = [](devserver::Player& account) { BefriendMany(account, 3); }});
    Device::Current().isDebugBuild = true;
    Input::PressKey(Key::LeftControl);
    anna.Touch("FriendsButton");
    // The key is held for this one touch and let go at once, so that the touches after it are
    // plain ones.
    Input::ReleaseKey(Key::LeftControl);
    anna.Touch("friendList");
    for (const auto& [button, dialog] : {std::pair("play", "PlayWithFriendsDialog"), {"write", "ChatDialog"}}) {
        anna.TouchBeside("Friend 001", button);
        anna.Await(dialog);
        anna.Pass(0.5f);
        anna.Back();
        // The dialog must be gone before the next round looks for a button in the same row of the
        // list beneath it.
        anna.AwaitGone(dialog);
    }
    anna.TouchBeside("Friend 001", "remove");
    anna.AwaitGone("Friend 001");

    devserver::Player& ben = Somebody(venue.Server(), "Ben");
    anna.Write("otherId", ben.Id());
    anna.Touch("FriendListDialog/send");
    // The request travels to the server, so the test lets time pass until the server knows of it
    // instead of looking at once.
    EXPECT_TRUE(anna.PassUntil([&] { return devserver::HasAsked(anna.Account(), ben.Id()); }));
    anna.Back();

    devserver::Player& cleo = Somebody(venue.Server(), "Cleo");
    // Sent through the manager and not by a dialog, because this part is about taking a request
    // back.
    anna.Get<FriendSentRequestsManager>().SendFriendRequest(cleo.rep);
    anna.Pass(0.5f);
    anna.Touch("sentRequests");
    anna.Pass(1);
    anna.TouchBeside("Cleo", "cancel");
    anna.Pass(1);
    EXPECT_FALSE(devserver::HasAsked(anna.Account(), cleo.Id()));
    // Three friends less the one removed make two. Ben was merely asked and Cleo's request was
    // cancelled, so neither counts.
    EXPECT_EQ(devserver::FriendsOf(anna.Account()).size(), 2u);
}

TEST(Friends, ANearlyFullListIsTidiedUp) {
    Venue venue;
    // The list is filled before the start, so that the suggestion to tidy up comes with the menu.
    // It has to stay open, since the test goes on from it.
    Player anna(venue,
                {.level = 2,
                 .prepare = [](devserver::Player& account) { BefriendMany(account, 195); },
                 .closesDialogs = false});
    anna.Touch("CleanFriendListSuggestionDialog/tidy");
    anna.TouchBeside("Friend 001", "lastMessage"); // stays
    anna.Pass(0.5f);
    anna.Shoot("CleanFriendListDialog_chosen");
    // The dialog offers nearly two hundred friends, but a pooled list keeps rows just for the part
    // in sight. Thirty or more would mean that rows are made for people scrolled out of view.
    EXPECT_LT(anna.Find<PooledList>()->Rows().size(), 30u);
    anna.Touch("CleanFriendListDialog/tidy");
    // Of the 195 friends one was taken out of the choice above, so 194 are to go.
    EXPECT_THAT(anna.TextOf("ConfirmationDialog/content"), testing::HasSubstr("194"));
    anna.Pass(1);
    anna.Shoot("ConfirmationDialog_tidy");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("CleanFriendListSuggestionDialog");
    const auto left = devserver::FriendsOf(anna.Account());
    // The assertion ends the test here when the number is wrong, because the next line reads the
    // first element.
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0]->rep.Name, "Friend 001");
}

TEST(Friends, ThoseWhoJoinedAreAnnouncedOnce) {
    namespace news = DataMainServer::PersistentNotifications;
    Venue venue;
    Player anna(venue, {.level = 2});
    devserver::Player& ben = Somebody(venue.Server(), "Ben");
    // Ben is a friend before the news about him arrives and Cleo is a stranger, so the two reports
    // of somebody who joined differ in that.
    devserver::MakeFriends(anna.Account(), ben);
    news::NotificationFriendInvitationJoined joined;
    joined.FriendUserRep = ben.rep;
    venue.Page("/debug/social/friend-joined");
    news::NotificationFriendInvitationJoined blocked;
    blocked.FriendUserRep = Somebody(venue.Server(), "Cleo").rep;
    devserver::Notify(anna.Account(), news::PersistentNotificationType::FriendInvitationJoined, blocked, {});
    devserver::Notify(anna.Account(), news::PersistentNotificationType::FriendInvitationJoined, joined, {});
    devserver::Notify(anna.Account(), news::PersistentNotificationType::FriendInvitationProcessed, joined, {});
    anna.Pass(8); // until the banner has gone
    // The dialogs are looked for after the menu is loaded anew. They are answered in the order in
    // which they come, each in a different way.
    Scenes::Load("MainMenu");

    anna.Touch("FacebookFriendJoinedDialog/add");
    anna.Touch("InvitationFriendJoinedDialog/frameClose");
    anna.Touch("InvitationFriendAddedDialog/write");
    anna.Await("ConversationPanel");
    Scenes::Load("MainMenu");
    anna.Pass(5);
    // A second visit to the menu must not repeat what was answered. The five seconds give a late
    // dialog time to appear.
    EXPECT_THAT(anna.ForemostDialog(), testing::Not(testing::HasSubstr("Friend")));
}

TEST(Friends, WhoBringsOneIsThankedInTheMenuOnce) {
    namespace news = DataMainServer::PersistentNotifications;
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 0});
    // Each call leaves another bonus of 2,000 coins on the server and waits until the game has
    // heard of it.
    const auto thank = [&] {
        news::PersistentNotificationReward coins;
        coins.Coins = 2'000;
        devserver::Notify(anna.Account(), news::PersistentNotificationType::FriendInvitationBonus,
                          news::NotificationFriendInvitationJoined(), coins);
        anna.Pass(2);
    };
    anna.Touch("buyCoins");
    anna.Await("CoinStoreDialog");
    thank();
    // A bonus that arrives while the store is open must not cover it. It waits until the player is
    // back in the menu.
    EXPECT_EQ(anna.ForemostDialog(), "CoinStoreDialog");
    anna.Leave("CoinStoreDialog");
    anna.Touch("ClaimRewardsDialog/Claim");
    anna.AwaitGone("ClaimRewardsDialog");
    EXPECT_EQ(anna.Account().rep.Coins, 2'000);

    thank();
    anna.Tolerate("Failed to remove notification");
    // Leaving the dialog is what asks the server to remove the notification, so the fault must be
    // in place before that and is lifted right after it.
    venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = devserver::Faults::Mishap::Error;
    anna.Leave("ClaimRewardsDialog");
    venue.Faults().calls.clear();
    anna.Get<MainServerConnection>().Disconnect();
    anna.Pass(8);
    // A new log-in brings the bonus that couldn't be removed once more, but the same visit to the
    // menu must not show it a second time. The next load of the menu does.
    EXPECT_EQ(anna.ForemostDialog(), "");
    Scenes::Load("MainMenu");
    anna.Await("ClaimRewardsDialog");
}

TEST(Friends, FromTheSocialNetworkAreAsked) {
    Venue venue;
    Player anna(venue, {.level = 2});
    // The log-in comes before the dialog is made and gets two seconds, so that the dialog finds
    // the friends of the network when it opens.
    Phone::Current().socialNetwork.LogIn({});
    anna.Pass(2);
    anna.Get<DialogManager>().CreateDialog("UI/FacebookFriendsDialog");
    anna.Touch("FacebookFriendsDialog/add", 1);
    anna.Await("FACEBOOK_FRIEND_PENDING");
    anna.Pass(1);
    anna.Shoot("FacebookFriendsDialog_asked");
    anna.Touch("showProfile");
    anna.Await("UserProfileDialog");
}

}
