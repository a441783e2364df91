/*
 * Plays two journeys around the link that invites a friend. The first copies it through the
 * friends panel, then asks the link object directly while the server's call fails and while the
 * account is being forgotten. The second mails it with the game set to Hebrew and checks the
 * address handed to the phone.
 */
#include "tests/play/journeys/chat/Talking.h"

#include "engine/phone/Phone.h"
#include "game/foundation/helpers/UrlEscape.h"
#include "game/localization/Translator.h"
#include "game/player/contacts/invitations/FriendInvitationLink.h"

namespace kivo::play {

TEST(InvitationLink, IsAskedForAgainAfterAFailureAndForgottenWithTheAccount) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    anna.Touch("FriendsButton");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_nobody");
    anna.Touch("FriendsPanel/invite");
    anna.Pass(2);
    anna.Touch("Copy");
    anna.Await("INVITATION_LINK_COPIED_NOTIFICATION");

    anna.Tolerate();
    auto& link = anna.Get<FriendInvitationLink>();
    // Copying has already fetched a link. Unless it is forgotten, the requests below could be
    // answered from the cache and never meet the failure.
    link.ForgetAccount();
    int links = 0, failures = 0;
    const auto ask = [&] {
        link.Get([&](const std::string& address) { links += !address.empty(); }, [&] { ++failures; });
    };

    venue.Faults().calls["FriendInvitationService.CreateFriendInvitationLink"] = devserver::Faults::Mishap::Error;
    // Both requests must report back on their own, so failures has to reach 2.
    ask(), ask();
    EXPECT_TRUE(anna.PassUntil([&] { return failures == 2; }));
    venue.Faults().calls.clear();
    ask();
    EXPECT_TRUE(anna.PassUntil([&] { return links == 1; }));

    // The account is forgotten while a request is under way; an answer arriving during the next
    // two seconds must not fill the cache again.
    link.ForgetAccount();
    ask();
    link.ForgetAccount();
    anna.Pass(2);
    EXPECT_FALSE(link.HasCachedInvitationUrl());
}

TEST(InvitationLink, LeavesAHebrewGameAsItIsWritten) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    const std::string spoken = Translator::Instance().CurrentLanguage();
    Translator::Instance().SetLanguage("iw", false);
    anna.Touch("FriendsButton");
    anna.Touch("FriendsPanel/invite");
    anna.Touch("Mail");
    const std::string& letter = Phone::Current().otherApps.lastAddress;
    EXPECT_TRUE(anna.PassUntil([&] { return letter.starts_with("mailto:"); }));
    EXPECT_THAT(letter, testing::HasSubstr("&body=" + EscapeAsUriData("בואו לשחק איתי")));
    // The translator is shared, so the former language is put back for later tests. A failed
    // EXPECT does not end the test, so this line is still reached.
    Translator::Instance().SetLanguage(spoken, false);
}

}
