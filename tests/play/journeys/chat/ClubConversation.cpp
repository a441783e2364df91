/*
 * Plays through club chat between a leader, members and a hostile member: admission, sending,
 * announcing, deleting, paging and being expelled. Some tests drive a second player beside the
 * first, others act for him directly on the server, and the first player's screen must follow
 * without being reopened. Late or failing answers are set on the venue to hold the chat between
 * request and reply, and are reset before the steps that need a normal server.
 */
#include "tests/play/journeys/chat/Talking.h"

#include "devserver/clubs/ClubChat.h"
#include "devserver/clubs/Clubs.h"
#include "engine/phone/Phone.h"
#include "game/player/contacts/club/LastReadClubMessage.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo::play {

// Dialogs left over from the arrival would cover the friends button, so they are closed first. The
// player must already belong to a club, or there is no row to touch.
static void OpenClubConversation(Player& player) {
    player.CloseDialogs();
    player.Touch("FriendsButton");
    player.Touch("clubRow");
    player.Await("ClubConversationPanel");
    player.Pass(0.6f);
}

TEST(ClubConversation, MembersTalkAndTheLeaderAdmits) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    OtherPlayer ben(venue, Talker("Ben"));
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Knockers";
    devserver::Club& club =
        devserver::FoundClub(anna.Account(), info, devserver::ClubMemberRank::Officer_InvitesExpels);
    anna.Pass(1);
    OpenClubConversation(anna);

    devserver::ApplyTo(club, ben.Account());
    anna.Await("acceptMember");
    anna.Pass(1);
    anna.Shoot("ClubConversation_request");
    anna.Touch("acceptMember");
    // Asks the server, since the vanished button alone wouldn't prove that Ben was admitted.
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::ClubOf(ben.Account()); }));
    anna.AwaitGone("acceptMember");

    Say(anna, "Welcome, Ben");
    const int said = MessageCount();
    anna.Write("message", "Glad to have you");
    // The clicks and keys go in as raw input with no time passing between them, unlike Touch and
    // Say. The first click sends and empties the field, the second must not send again, and the
    // letters typed straight after must survive: one message more, and "bye" in the field.
    Input::MovePointer(anna.PlaceOf("send"));
    for (int click = 0; click < 2; ++click) {
        Input::PressButton();
        Input::ReleaseButton();
    }
    for (const char* letter : {"b", "y", "e"}) {
        Input::PressKey(static_cast<Key>(*letter));
        Input::Type(letter);
        Input::ReleaseKey(static_cast<Key>(*letter));
    }
    anna.Pass(1);
    EXPECT_EQ(MessageField()->GetText(), "bye") << "written right after a double click";
    EXPECT_EQ(MessageCount(), said + 1);
    anna.Touch("send");
    anna.Pass(1);
    // The field was emptied by sending "bye", and closing the panel by the back key must not bring
    // that text back.
    anna.Back();
    anna.Pass(1);
    anna.Touch("FriendsButton");
    anna.Await("ClubConversationPanel");
    EXPECT_EQ(MessageField()->GetText(), "") << "the back key takes no message back";
    anna.Touch("announce");
    Say(anna, "The clash begins at eight");
    ben.Do([](Player& me) {
        OpenClubConversation(me);
        me.Await("MessageList/The clash begins at eight");
        // An ordinary member isn't offered announcements; the leader used the same button above.
        EXPECT_FALSE(me.Sees("announce"));
        Say(me, "I will be there");
        me.Shoot("ClubConversation_member");
    });
    anna.Await("MessageList/I will be there");
    anna.Pass(1);
    anna.Shoot("ClubConversation_leader");

    anna.TouchBeside("MessageList/I will be there", "Profile");
    anna.Await("UserProfileDialog/block");
    anna.Await("UserProfileDialog/addFriend");
    anna.Back();
    anna.AwaitGone("UserProfileDialog");
    anna.Touch("MessageList/I will be there");
    anna.Pass(0.5f);
    anna.Shoot("ClubConversation_options");
    // The answers come a second late, which keeps the deleted message in view for the check 1.5
    // seconds later. It has to stay until its replacement can be drawn, so the list doesn't go
    // blank in between.
    venue.Faults().answerDelay = 1;
    anna.Touch("option/red", 0);
    anna.Pass(1.5f);
    EXPECT_TRUE(anna.Sees("MessageList/I will be there")); // until the new page is there
    venue.Faults().answerDelay = 0;
    anna.Await("MessageList/MESSAGE_DELETED_BY_ADMIN_TEXT");
    EXPECT_FALSE(anna.Reads("I will be there"));

    anna.Tolerate("SendClubChatMessage");
    venue.Faults().calls["ClubService.SendClubChatMessage"] = devserver::Faults::Mishap::Error;
    // Counted before the attempt: a refused message must not appear in the list, and its text must
    // stay in the field to be sent again.
    const int messages = MessageCount();
    Say(anna, "Anybody there?");
    EXPECT_EQ(MessageCount(), messages);
    EXPECT_EQ(MessageField()->GetText(), "Anybody there?");
    venue.Faults().calls.clear();

    venue.Page("/debug/clash/start");
    anna.Pass(2);
    anna.CloseDialogs();
    anna.Await("ClubConversationPanel/clash", 40);
    anna.Pass(1);
    anna.Shoot("ClubConversation_clash");

    devserver::Dismiss(club, ben.Account(), devserver::ClubWire::MessageType::USER_KICKED);
    ben.Do([](Player& me) { me.AwaitGone("ClubConversationPanel"); });
}

TEST(ClubConversation, OlderPagesComeAndHostileMembersBreakNothing) {
    using Type = devserver::ClubWire::MessageType;
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& mallory = venue.Server().NewPlayer(hostileName);
    mallory.SetLevel(10);
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = hostileName;
    devserver::Club& club = devserver::FoundClub(mallory, info, devserver::ClubMemberRank::Officer);
    for (int i = 0; i < 50; ++i)
        devserver::PostToClub(club.Id(), mallory, Type::NORMAL, "Line " + std::to_string(i));
    devserver::Admit(club, anna.Account());
    anna.Pass(1);
    OpenClubConversation(anna);

    const int onePage = MessageCount();
    anna.Tolerate("Emote not found");
    anna.Tolerate("could not be parsed correctly");
    const std::vector<std::string> messages = HostileMessages();
    const Type types[] = {Type::NORMAL, Type::ANNOUCEMENT, Type::USER_PROMOTED};
    for (std::size_t i = 0; i < messages.size(); ++i) {
        // The kinds take turns, beginning with the last: message 0 is a USER_PROMOTED, 1 a NORMAL
        // and 2 an ANNOUCEMENT. Hostile text thus also reaches the lines that the chat words
        // itself.
        devserver::PostToClub(club.Id(), mallory, types[(i + 2) % 3], messages[i]);
        anna.Pass(0.5f);
        ExpectNoMarkupObeyed();
        if (i == 4)
            anna.Shoot("ClubConversation_hostile");
    }
    // Equal counts show that no hostile message was dropped or split, whatever its kind.
    EXPECT_EQ(MessageCount(), onePage + std::ssize(messages));
    EXPECT_EQ(anna.ForemostDialog(), "");
    EXPECT_TRUE(SwipeUpTo(anna, "Line 0"));
}

TEST(ClubConversation, OpensOverOtherDialogsAndIsReadWhenSeen) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = venue.Server().NewPlayer("Ben");
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Knockers";
    devserver::Club& club =
        devserver::FoundClub(anna.Account(), info, devserver::ClubMemberRank::Officer_InvitesExpels);
    devserver::Admit(club, ben);
    anna.Pass(1);
    OpenClubConversation(anna);
    anna.Get<Entrances>().ClubLeaderboards({});
    anna.Await("LeaderboardsDialog");
    anna.Pass(1);
    anna.Get<Entrances>().Club(club.Id());
    anna.Touch("ClubDialog/chat");
    anna.Touch("ConversationsDialog/viewClub");
    anna.Touch("ClubDialog/chat");
    anna.Pass(1);
    // The two are the leaderboards and the conversation, which are left in turn at the end. Going
    // from chat to club and back to chat must reuse the open conversation.
    EXPECT_EQ(anna.Get<DialogManager>().CreatedDialogCount(), 2) << "it opened once more above itself";

    anna.Get<DialogManager>().CreateDialog("UI/HowToPlayDialog");
    anna.Pass(1);
    // The message arrives while another dialog covers the conversation, so it must count as unread
    // although it is in the list. Uncovering the conversation is enough to mark it read.
    devserver::PostToClub(club.Id(), ben, devserver::ClubWire::MessageType::NORMAL, "Anybody there?");
    anna.Pass(1);
    EXPECT_FALSE(anna.Get<LastReadClubMessage>().DidReadLast());
    anna.Leave("HowToPlayDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<LastReadClubMessage>().DidReadLast(); }));

    anna.Touch("ConversationsDialog/MessageList/Anybody there?");
    anna.Touch("option/red", 0);
    anna.Await("ConversationsDialog/MessageList/MESSAGE_DELETED_BY_ADMIN_TEXT");
    EXPECT_FALSE(anna.Reads("Anybody there?")) << "here, or in the friends panel below";
    anna.Leave("ConversationsDialog");
    anna.Leave("LeaderboardsDialog");
}

TEST(ClubConversation, APictureForAClubThatWasLeftCostsNothing) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Knockers";
    devserver::Club& club =
        devserver::FoundClub(venue.Server().NewPlayer("Ben"), info, devserver::ClubMemberRank::Officer);
    devserver::Admit(club, anna.Account());
    anna.Pass(1);
    OpenClubConversation(anna);
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    Phone::Current().pictures.Script({"Take the picture"});
    // The delay keeps the picture's sending under way while Anna is dismissed, so the refusal
    // comes after the picture was taken. The charges must then equal the count from before.
    venue.Faults().answerDelay = 1;
    anna.Touch("camera");
    devserver::Dismiss(club, anna.Account(), devserver::ClubWire::MessageType::USER_KICKED);
    anna.Await("YOU_NO_LONGER_BELONG_TO_THE_CLUB");
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges);
}

TEST(ClubInvitation, LeadsFromAConversationToTheClub) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Knockers";
    ClubJoinSuggestionData suggestion;
    // The club needs to exist on the server, because the invitation carries just its id and the
    // bubble has to show its name.
    suggestion.ClubId = devserver::FoundClub(ben, info, devserver::ClubMemberRank::Officer_InvitesExpels).Id();
    const ChatMessageJsonWithData body(CustomJsonType::CLUB_JOIN_SUGGESTION, suggestion);
    devserver::WriteTo(anna.Account(), ben, body.ToMessage());
    OpenFirstConversation(anna);
    anna.Await("MessageList/Knockers");
    anna.Pass(8);
    anna.Shoot("FriendsPanel_clubInvitation");
    anna.Touch("seeClub");
    EXPECT_TRUE(anna.PassUntil([&] { return !anna.ForemostDialog().empty(); }));
}

TEST(ClubInvitation, OnesOwnStandsBesideTheFriendAsSent) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = venue.Server().NewPlayer("Ben");
    ben.SetLevel(10);
    devserver::MakeFriends(ben, anna.Account());
    // Gives the conversation a last line from Ben, which the list shows first. Anna's invitation
    // must then replace it there, worded from the sender's side.
    devserver::WriteTo(anna.Account(), ben, "Hello");
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = "Knockers";
    devserver::FoundClub(anna.Account(), info, devserver::ClubMemberRank::Officer_InvitesExpels);
    anna.CloseDialogs();
    anna.Touch("FriendsButton");
    anna.Await("ConversationListItem/Hello");
    anna.Get<Entrances>().Club({});
    anna.Touch("clubPage/invite");
    anna.Touch("ClubFriendInviteDialog/inviteFriend");
    anna.Await("INVITATION_SENT");
    anna.Leave("ClubFriendInviteDialog");
    anna.Leave("ClubDialog");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_invitedToClub");
    EXPECT_TRUE(anna.Sees("ConversationListItem/YOU_SENT_CLUB_INVITATION"));
}

}
