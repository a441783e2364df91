/*
 * Checks how a device finds its account and keeps it: first start, lost server, long absence, and
 * the moves between accounts by code, mailed link, social network and cloud. The tests compare
 * three places that have to agree: the tokens stored on the device, the client's copy of the user,
 * and the server's account with its owners. AccountElsewhere makes the account to move to,
 * AskForMail fetches a link as the player would, and AwaitMenuAs waits until the client has become
 * the expected person. A link is opened through the phone, as if it were touched in another app.
 */
#include "devserver/Client.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "engine/core/Scenes.h"
#include "engine/phone/Phone.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserDataSyncICloud.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Errands.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;

// Answers from the client's own copy, not from the server, so it tells whom the player's screen
// belongs to. The client must have its user data by then.
std::string NameOf(Player& player) {
    return player.Get<UserRepStorage>().UserRepData()->Name;
}

// The name is awaited before the scene, because the old account may still be standing in the same
// menu. The second in between lets a change of scene begin. Dialogs are closed at the end, so a
// caller who wants one of them must touch it earlier.
void AwaitMenuAs(Player& player, const std::string& name) {
    EXPECT_TRUE(player.PassUntil([&] { return NameOf(player) == name; })) << NameOf(player);
    player.Pass(1);
    player.AwaitScene("MainMenu");
    player.CloseDialogs();
}

// An account that no device in the test uses yet. The identity has its kind in front, as in
// "mail:" or "social:", and logging in with it leads here. Name, level and coins differ from the
// players', so a mix-up shows.
devserver::Player& AccountElsewhere(Venue& venue, const std::string& identity) {
    devserver::Player& account = venue.Server().NewPlayer("Robin");
    account.SetLevel(14);
    account.rep.Coins = 48'250;
    devserver::SetOwner(identity, account);
    return account;
}

// From the menu to the link in the mail. An account that is safe already has the settings' button only.
std::string AskForMail(Player& player, Venue& venue, const std::string& address) {
    // The server is asked and not the screen, because it decides which of the two ways the menu
    // offers.
    if (devserver::IdentityOf(player.Account(), "mail:").empty()) {
        player.Touch("keepAccount");
        player.Touch("SaveYourProgressDialog1/email");
    } else {
        player.Touch("SettingsButton");
        player.Touch("EmailButton");
    }
    player.Write("address", address);
    player.Touch("EmailSignInDialog/send");
    player.Await("EmailSignInDialog/done");
    const std::string mails = venue.Page("/debug/mail");
    // The last link on the page is the newest, for tests that ask more than once. It runs to the
    // end of the page without the final character: on a page of 50 characters with the link at 20,
    // the 29 characters from 20 to 48 are taken.
    const std::size_t link = mails.rfind("kivo://");
    return mails.substr(link, mails.size() - link - 1);
}

}

TEST(Login, ANewcomerConsentsAndIsTaught) {
    Venue venue;
    Player anna(venue, {.isNewcomer = true});
    anna.Await("GDPRDialog");
    // The question can't be dismissed with the back key. Eight seconds later the game is still
    // waiting for consent.
    anna.Back();
    anna.Pass(8);
    EXPECT_EQ(Scenes::ActiveName(), "Authentication");
    anna.Touch("GDPRDialog/policy");
    EXPECT_THAT(Phone::Current().otherApps.lastAddress, testing::HasSubstr("privacy"));
    anna.Touch("GDPRDialog/accept");
    anna.AwaitScene("Game");
}

// As when somebody starts the game twice, because its window doesn't come at once.
TEST(Login, TwoProgramsOnAFreshDeviceShareOneGuest) {
    Venue venue;
    const std::size_t accounts = venue.Server().Players().size();
    Player second(venue, {.isNewcomer = true});
    // Takes the place of another program that is busy making the guest. The lock is held for as
    // long as this pointer is, and the player's game has to wait meanwhile.
    std::shared_ptr<void> making = TryLock(DataFolder::Persistent());
    second.Pass(8);
    // A game that didn't wait would have made a guest of its own by now.
    EXPECT_EQ(venue.Server().Players().size(), accounts);

    // Writes the token where the game keeps its own, as the first program would.
    Preferences first(DataFolder::Persistent() / "preferences.db");
    const std::string token = devserver::AddToken(venue.Server(), AccountElsewhere(venue, "mail:robin@example.org"));
    first.SetString(AuthTokenStorage::TokensDataKey, R"({"AuthTokens":[{"at":")" + token + R"("}]})");
    first.Save();
    // Must come after the saving: once the lock is free the second game reads the file, and
    // without a token in it would make another guest.
    making.reset();
    EXPECT_TRUE(second.PassUntil([&] { return second.Get<AuthenticationManager>().AuthenticatedToken() == token; }));
}

TEST(Login, AnAbsentServerIsToldAndWaitedFor) {
    devserver::Options options = Venue::Quiet();
    // The world is kept in a file, so that Anna's account is still there when the server is
    // stopped and started again.
    options.dataFile = "world";
    Venue venue(options);
    Player anna(venue, {.level = 2, .name = "Anna"});
    anna.Tolerate();
    venue.StopServer();
    anna.Await("offlineOverlay");
    anna.Shoot("MainMenu_offline");
    anna.AwaitScene("Authentication", 60);
    anna.Await("disconnected");
    anna.Shoot("Authentication_disconnected");

    // The keys are collected before the log-in, and their contents are spoilt below. Reading them
    // must not stop the player on the way back to the menu.
    const std::string records[] = {anna.Get<TournamentDataProvider>().TournamentDataKey(),
                                   anna.Get<ArenaDataProvider>().ArenaDataKey(),
                                   "NETWORK_GAME_DATA_KEY_" + anna.Get<UserRepStorage>().UserId()};
    for (const std::string& key : records)
        KivoPlayerPrefs::SetString(key, "{unreadable");
    venue.StartServer();
    // The server is back but refuses the log-in, which is another failure than an absent server
    // and has to look the same to the player.
    venue.Faults().calls["AuthService.Authenticate"] = Mishap::Error;
    anna.Pass(6);
    // Looks once a second, so that a message that goes and comes with each attempt is noticed. One
    // look at the end could miss that.
    for (int second = 0; second < 14; ++second) {
        EXPECT_TRUE(anna.Sees("disconnected")) << second;
        anna.Pass(1);
    }
    EXPECT_EQ(Scenes::ActiveName(), "Authentication");
    venue.Faults().calls.clear();
    AwaitMenuAs(anna, "Anna");
    // What can't be read is thrown away, or it would be in the way at each later start.
    for (const std::string& key : records)
        EXPECT_FALSE(KivoPlayerPrefs::HasKey(key)) << key;
}

TEST(Login, WhoeverWasAwayForFiveMinutesLogsInAnew) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    int logins = 0;
    // The subscription has to be kept, as the counting is tied to it. It begins after the first
    // log-in, so a count of one means one new log-in.
    const Subscription count = anna.Get<MainServerConnection>().OnAuthenticated.Watch([&logins] { ++logins; });
    World::Current().Pause(true);
    // Three parts of 110 seconds make 330, which is more than the five minutes. They are split up
    // so that frames run in between, and those must not end the session by themselves.
    for (int part = 0; part < 3; ++part) { // frames go on behind a window that was put away
        venue.SkipTime(110);
        anna.Pass(1);
    }
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
    World::Current().Pause(false);
    EXPECT_TRUE(anna.PassUntil([&] { return logins == 1; }));
    AwaitMenuAs(anna, "Anna");
}

TEST(Login, NewsThatOvertakeTheAnswerAreKept) {
    Venue venue;
    Player anna(venue, {.level = 2});
    const auto isLoggedIn = [&] { return anna.Get<AuthenticationManager>().IsAuthenticated(); };
    venue.Faults().calls["AuthService.Authenticate"] = Mishap::Late;
    anna.Account().client->Drop();
    // Waits for the moment between the two: the server has a connection to Anna again, while the
    // client hasn't had the answer to its log-in.
    EXPECT_TRUE(anna.PassUntil([&] { return !isLoggedIn() && anna.Account().client; }));
    anna.Pass(1);
    devserver::Notify(anna.Account(), PersistentNotificationType::AdminMessage,
                      DataMainServer::PersistentNotifications::NotificationAdminMessage(), {});
    EXPECT_TRUE(anna.PassUntil(isLoggedIn, 30));
    // The answer to the log-in brings its own state and must not wipe out the message that came
    // before it.
    EXPECT_TRUE(
        anna.Get<PersistentNotificationsManager>().HasNotificationOfType(PersistentNotificationType::AdminMessage));
}

TEST(Login, ACodeBringsTheAccountToAnotherDeviceAndTheFirstTakesItBack) {
    Venue venue;
    Player anna(venue, {.level = 8, .name = "Anna"});
    DataMainServer::PersistentNotifications::PersistentNotificationReward prize;
    prize.Coins = 500;
    devserver::Notify(anna.Account(), PersistentNotificationType::FriendInvitationBonus,
                      DataMainServer::PersistentNotifications::NotificationFriendInvitationJoined(), prize);
    anna.Tolerate("Failed to remove notification");
    // The removal fails, so the prize stays on the server unclaimed and can go along to the other
    // device.
    venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = Mishap::Error;
    anna.Leave("ClaimRewardsDialog");
    OtherPlayer tablet(venue, {.level = 2, .name = "Tablet"});
    // Assigning the whole map also ends the fault set above, so from here on prizes can be removed
    // again.
    venue.Faults().calls = {{"AuthGeneratedTicketService.GenerateTicket", Mishap::Error},
                            {"AuthGeneratedTicketService.FindTicket", Mishap::Error}};
    anna.Touch("SettingsButton");
    anna.Touch("GenerateTicketButton");
    anna.AwaitGone("TicketAuthGeneratorDialog");
    EXPECT_FALSE(anna.Sees("UNKNOWN_ERROR"));
    tablet.Do([](Player& me) {
        me.Touch("SettingsButton");
        me.Touch("UseTicketButton");
        me.Write("TicketAuthInputDialog/code", "11-11");
        me.Touch("find");
        me.Pass(1);
        EXPECT_FALSE(me.Sees("UNKNOWN_ERROR"));
    });
    venue.Faults().calls.clear();
    // Touched again without opening the settings, since the failed attempt closed just its own
    // dialog.
    anna.Touch("GenerateTicketButton");
    const std::string code = anna.TextOf("TicketAuthGeneratorDialog/code");
    anna.Pass(1);

    // The steps for the other player capture nothing, so the code is handed over as an argument.
    tablet.Do(
        [](Player& me, const std::string& shown) {
            // A code that nobody has is answered with its own message, unlike the failing server
            // before, and the field can be used again.
            me.Write("TicketAuthInputDialog/code", "11-11");
            me.Touch("find");
            me.Await("USER_NOT_FOUND_INFO");
            me.Write("TicketAuthInputDialog/code", shown);
            me.Touch("find");
            me.Await("switch");
            me.Back();
            me.Touch("UseTicketButton"); // the code is good for a second look
            me.Write("TicketAuthInputDialog/code", shown);
            me.Touch("find");
            me.Await("switch");
            me.Shoot("TicketAuthInputDialog_found");
            me.Touch("switch");
            // Comes before the wait for the menu, because that closes dialogs and would take the
            // prize's along.
            me.Touch("ClaimRewardsDialog/Claim");
            AwaitMenuAs(me, "Anna");
        },
        code);

    anna.Await("takeControl");
    anna.Shoot("Authentication_takeControl");
    // Has to be watching before control is taken back, since a dialog that appears for a moment
    // would be gone by the time of the check.
    const Lookout claimed(venue, "ClaimRewardsDialog");
    anna.Touch("takeControl");
    AwaitMenuAs(anna, "Anna");
    // The prize was claimed on the tablet. The first device had it waiting too and must have
    // dropped it.
    EXPECT_FALSE(claimed.HasSeen());
    // The account is in use on one device at a time, so now the tablet is the one that has to ask.
    tablet.Do([](Player& me) { me.Await("takeControl"); });
}

TEST(Login, AFailedSwitchIsToldAndKeepsTheOwnAccount) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    anna.Tolerate();
    const std::size_t accounts = venue.Server().Players().size();
    // The server doesn't know this token, so the switch fails.
    anna.Get<AuthenticationManager>().AuthenticateUserAndAddAsPrimaryTokenUponSuccess("unknown");
    anna.Await("AUTHENTICATION_FAIL_DIALOG_TEXT");
    AwaitMenuAs(anna, "Anna");
    EXPECT_TRUE(anna.Get<AuthenticationManager>().IsAuthenticated());
    // A failed switch must neither make a new guest on the server nor leave the useless token on
    // the device, where the next log-in would try it.
    EXPECT_EQ(venue.Server().Players().size(), accounts);
    EXPECT_EQ(anna.Get<AuthTokenStorage>().GetTokensForAuthentication().size(), 1u);
}

TEST(Login, AMailedLinkKeepsTheAccountSafe) {
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 100});
    anna.Touch("keepAccount");
    anna.Touch("SaveYourProgressDialog1/email");
    anna.Write("address", "anna");
    EXPECT_TRUE(anna.Sees("INVALID_EMAIL_ADDRESS"));
    // The space in front and the capitals are no fault of the address. What holds it up is the
    // domain, which the dialog asks about before it sends anything.
    anna.Write("address", " Anna@Gmeil.com");
    anna.Touch("EmailSignInDialog/send");
    anna.Pass(2);
    anna.Touch("ConfirmationEmailDialog/left");
    anna.Leave("EmailSignInDialog");
    anna.Leave("SaveYourProgressDialog1");
    // Answering with the left button sends nothing, so the mailbox is still empty.
    EXPECT_EQ(venue.Page("/debug/mail"), "");

    const std::string link = AskForMail(anna, venue, "anna@example.org");
    anna.Pass(0.5f);
    anna.Shoot("EmailSignInDialog_sent");
    Phone::Current().links.Activate(link);
    anna.Touch("EmailLoginWarningDialog/right");
    anna.Touch("AccountIsLinkedWithEmailDialog/left");
    anna.AwaitGone("keepAccount");
    // The 100 coins at the start and 500 for making the account safe.
    EXPECT_EQ(anna.Account().rep.Coins, 600);
    // The part after the equals sign is as good as a key to the account, so it must not be written
    // to the log.
    EXPECT_THAT(anna.WholeLog(), testing::Not(testing::HasSubstr(link.substr(link.find('=') + 1))));

    const std::string other = AskForMail(anna, venue, "robin@example.org");
    // Opened twice before an answer is given. The second opening must not use the code up and turn
    // the question into a message about an expired link.
    for (int opening = 0; opening < 2; ++opening) {
        Phone::Current().links.Activate(other);
        anna.Pass(1);
    }
    EXPECT_TRUE(anna.Reads("anna@example.org")) << "which it would replace";
    anna.Shoot("EmailLoginWarningDialog_replaces");
    anna.Touch("EmailLoginWarningDialog/left");
    anna.Pass(2);
    EXPECT_FALSE(anna.Sees("EMAIL_LOGIN_TEXT_EXPIRED"));
    EXPECT_EQ(devserver::IdentityOf(anna.Account(), "mail:"), "anna@example.org");
    // After the refusal the same link is spent, and opening it again says so.
    Phone::Current().links.Activate(other);
    anna.Await("EMAIL_LOGIN_TEXT_EXPIRED");
}

TEST(Login, TwoWhoShareADeviceChangeAccountsByMail) {
    Venue venue;
    AccountElsewhere(venue, "mail:robin@example.org");
    // Anna's account has an address from the start, so both of them are safe and AskForMail goes
    // through the settings each time.
    Player anna(venue, {.level = 2, .name = "Anna", .prepare = [](devserver::Player& account) {
                            devserver::SetOwner("mail:anna@example.org", account);
                        }});
    // First to Robin and then back to Anna, on one device. The second round starts from the
    // account that the first one led to.
    for (const auto& [address, name] : {std::pair("robin@example.org", "Robin"), {"anna@example.org", "Anna"}}) {
        const std::string link = AskForMail(anna, venue, address);
        anna.Shoot("EmailSignInDialog_safeAlready");
        Phone::Current().links.Activate(link);
        anna.Await("EmailLoginSwitchConfirmDialog");
        EXPECT_FALSE(anna.Sees("TICKET_AUTH_WARNING")) << "nothing is lost";
        anna.Touch("EmailLoginSwitchConfirmDialog/right");
        AwaitMenuAs(anna, name);
    }
}

TEST(Login, AMailedLinkLeadsOutOfTheLessonToAnAccountThatOneHas) {
    Venue venue;
    Player anna(venue);
    AccountElsewhere(venue, "mail:robin@example.org");
    // The mail is asked for before the lesson is started again, because that way leads through the
    // menu's buttons.
    const std::string link = AskForMail(anna, venue, "robin@example.org");
    // With this mark gone, the menu begins its lesson when it is loaded, and the link arrives in
    // the middle of it.
    anna.Get<LocalStatsService>().Modify([](LocalStats& stats) { stats.MenuTutorialFinished = 0; });
    Scenes::Load("MainMenu");
    anna.Await("HostessUI");
    Phone::Current().links.Activate(link);
    AwaitMenuAs(anna, "Robin");
}

TEST(Login, AMailedLinkOutlastsAFailureAndLeadsToItsAccount) {
    Venue venue;
    Player anna(venue, {.level = 4, .name = "Anna"});
    anna.Tolerate();
    AccountElsewhere(venue, "mail:robin@example.org");
    const std::string link = AskForMail(anna, venue, "robin@example.org");
    // The address has an account already, so the dialog speaks of getting that one back.
    EXPECT_TRUE(anna.Sees("CHECK_EMAIL_ACCOUNT_RECOVERY_PROMPT"));

    venue.Faults().calls["AuthEmailService.ProcessLoginLinkCode"] = Mishap::Error;
    Phone::Current().links.Activate(link);
    anna.Await("UNKNOWN_ERROR");
    venue.Faults().calls.clear();
    // The server's failure didn't use the code up, so the very same link works at the second try.
    Phone::Current().links.Activate(link); // once more
    anna.Await("EmailLoginSwitchConfirmDialog");
    // Anna's account has no address, so switching would lose it and the warning is due. Between
    // two safe accounts it isn't shown.
    EXPECT_TRUE(anna.Sees("TICKET_AUTH_WARNING"));
    anna.Pass(1);
    anna.Shoot("EmailLoginSwitchConfirmDialog_unsaved");
    // The back key must leave the question open, as it is answered right after this.
    anna.Back();
    anna.Touch("EmailLoginSwitchConfirmDialog/right");
    AwaitMenuAs(anna, "Robin");
}

TEST(Login, TheSocialNetworkNamesAGuest) {
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 0});
    anna.Touch("FriendsButton");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_guest");
    anna.Touch("socialLogin");
    anna.Pass(2);
    anna.Touch("FacebookLoginDialog/facebook");
    anna.AwaitGone("FacebookLoginDialog");
    // Name and picture come from the network after the log-in, and the picture may be later than
    // the name, so both are awaited together.
    EXPECT_TRUE(anna.PassUntil([&] { return NameOf(anna) == "Robin" && !anna.Account().rep.PictureURL.empty(); }));
    // The player began with no coins, so the thousand is what the log-in brought.
    EXPECT_EQ(anna.Account().rep.Coins, 1000);
    EXPECT_TRUE(anna.Get<AuthTokenStorage>().HasFacebookToken());
    EXPECT_FALSE(anna.Sees("socialLogin"));
}

TEST(Login, TheSocialNetworkLeavesTheNameAndThePhotoThatWerePaidFor) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    anna.Touch("ProfileButton");
    anna.Touch("editName");
    anna.Write("newName", "Annie");
    anna.Touch("NameChangeDialog/accept");
    anna.Touch("editAvatar");
    anna.Touch("AvatarDialog/usePhoto");
    anna.Touch("camera");
    anna.Touch("crop");
    anna.Touch("UploadPhotoAvatarDialog/done");
    // Read from the server after the upload is done, so there is something definite to compare
    // with once the network has had its turn.
    const std::string photo = anna.Account().rep.PictureURL;
    Phone::Current().socialNetwork.LogIn({});
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<AuthTokenStorage>().HasFacebookToken(); }));
    // The token is stored before the network's profile has had its effect, so three more seconds
    // give a wrong name or picture the time to arrive.
    anna.Pass(3);
    EXPECT_EQ(anna.Account().rep.Name, "Annie");
    EXPECT_EQ(anna.Account().rep.PictureURL, photo);
}

TEST(Login, TheSocialNetworkLeadsToItsAccountAndBackToTheGuest) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    AccountElsewhere(venue, "social:1000001");
    // Must be set before the menu is loaded, since the menu then chooses which of the two buttons
    // it shows.
    FirebaseRemoteConfigOverrideStorage::SetOverride("UseEmailInsteadOfFacebook", "false");
    Scenes::Load("MainMenu");
    anna.Await("keepAccountSocially");
    anna.CloseDialogs();
    EXPECT_FALSE(anna.Sees("keepAccount"));

    auto& notifications = anna.Get<PersistentNotificationsManager>();
    // One message is due at once and one in 20 seconds. The second would turn up in Robin's menu
    // if what is still scheduled outlived the change of accounts.
    for (const int seconds : {0, 20}) { // what waits for Anna is not Robin's
        PersistentNotification news;
        news.Id = "for Anna in " + std::to_string(seconds);
        news.Type = PersistentNotificationType::FriendAccepted;
        news.ScheduledTimestampUTC = DateTime::UtcNow().AddSeconds(seconds).Ticks();
        notifications.AddOrUpdate(Shared<PersistentNotification>(news));
    }
    anna.Touch("keepAccountSocially");
    anna.Touch("SaveYourProgressDialog1/facebook");
    AwaitMenuAs(anna, "Robin");
    EXPECT_FALSE(anna.Sees("keepAccountSocially"));
    // Brings the time to where the later message would have been due. Without it the check would
    // hold whether or not that one was dropped.
    venue.SkipTime(20);
    anna.Pass(1);
    EXPECT_FALSE(notifications.HasNotificationOfType(PersistentNotificationType::FriendAccepted));
    anna.Touch("SettingsButton");
    anna.Touch("FacebookLogout");
    anna.Touch("FacebookLogOutWarningDialog/right");
    // Logging out of the network leads back to the guest that was there before, so the guest's
    // token must have been kept.
    AwaitMenuAs(anna, "Anna");
}

TEST(Login, OnlyAnAccountThatTheServerDeletedIsWipedFromTheDevice) {
    Venue venue;
    Player anna(venue, {.level = 2});
    anna.Tolerate();
    FirebaseRemoteConfigOverrideStorage::SetOverride("GDPRDeleteEnabledOnAndroid", "true");
    anna.Touch("SettingsButton");
    anna.Touch("DeleteAccountButton");
    // The override was needed for the button alone. The dialog is open by now and does without it.
    FirebaseRemoteConfigOverrideStorage::ClearAllOverrides();
    // The number has to be copied exactly before the button can be touched.
    anna.Write("copy", "00000000");
    EXPECT_FALSE(anna.CanTouch("DeleteAccountDialog/delete"));
    anna.Write("copy", anna.TextOf("DeleteAccountDialog/number"));
    const auto confirm = [&] {
        anna.Touch("DeleteAccountDialog/delete");
        anna.Touch("ConfirmationDialog/left");
        anna.Pass(2);
    };

    venue.Faults().calls["UserService.GDPRDeleteAccount"] = Mishap::Error;
    confirm();
    EXPECT_TRUE(anna.Sees("UNKNOWN_ERROR"));
    // As long as the server hasn't deleted the account, its token is the way back to it and must
    // stay on the device.
    EXPECT_TRUE(KivoPlayerPrefs::HasKey(AuthTokenStorage::TokensDataKey));
    venue.Faults().calls.clear();
    confirm();
    EXPECT_TRUE(devserver::IsDeleted(anna.Account()));
    // The order of things shows in the two attempts: the device is wiped after the server has
    // agreed, and then the game quits.
    EXPECT_FALSE(KivoPlayerPrefs::HasKey(AuthTokenStorage::TokensDataKey));
    EXPECT_TRUE(World::Current().IsQuitting());
}

// Starts a newcomer on the given platform with a server that demands a newer version. The start of
// the store's address is compared, not the whole of it. The game stays in its scene after the
// touch, so coming back from the store doesn't let the player in.
static void ExpectOnlyTheStore(const char* platform, const char* store) {
    devserver::Options options = Venue::Quiet();
    options.minimumVersion = "1.10";
    Venue venue(options);
    Player anna(venue, {.level = 2, .isNewcomer = true, .arguments = {"--platform", platform}});
    anna.AwaitScene("UpdateApp");
    anna.Touch("update");
    anna.Pass(5);
    EXPECT_EQ(Scenes::ActiveName(), "UpdateApp");
    EXPECT_THAT(Phone::Current().otherApps.lastAddress, testing::StartsWith(store));
}

TEST(Login, AnOutdatedVersionOnlyLeadsToTheStore) {
    ExpectOnlyTheStore("android", "market://");
}
TEST(Login, AnOutdatedVersionLeadsAnIPhoneToItsOwnStore) {
    ExpectOnlyTheStore("ios", "https://apps.");
}

TEST(Login, ANewerVersionAndASafeAccountAreOnlyOffered) {
    Venue venue;
    Player anna(venue, {.level = 2});
    for (const char* offer : {"UpdateOfferDialog", "SaveYourProgressDialog2"}) {
        anna.Get<DialogManager>().CreateDialog(std::string("UI/") + offer);
        anna.Pass(1.5f);
        // The back key is enough to turn either offer down, so neither can hold the player up.
        anna.Back();
        anna.AwaitGone(offer);
    }
}

TEST(Login, AnIPhoneFindsTheAccountInItsCloud) {
    Venue venue;
    Player anna(venue, {.level = 2, .arguments = {"--platform", "ios"}});
    const std::string token = anna.Get<AuthenticationManager>().AuthenticatedToken();
    CloudStore& cloud = Phone::Current().cloudStore;
    const std::string key = UserDataSyncICloud::CloudKey();
    // The cloud has a plain list of tokens, while the device's own record wraps each in an object
    // with an "at" field.
    EXPECT_EQ(cloud.Get(key), R"({"AuthTokens":[")" + token + R"("]})");

    const std::string other = devserver::AddToken(venue.Server(), AccountElsewhere(venue, "mail:robin@example.org"));
    const std::string copy = R"({"AuthTokens":[")" + other + R"("]})";
    cloud.ChangeFromOutside(key, copy);
    anna.Pass(1);
    // A token that appears in the cloud while somebody is logged in must not replace the one in
    // use.
    EXPECT_THAT(anna.Get<AuthTokenStorage>().GetTokensForAuthentication(), testing::ElementsAre(token));
    anna.Get<AuthTokenStorage>().RestoreTokensFromBackup({});
    // The very same change as before. Ignored then, it is taken up after the call above and leads
    // to Robin's account.
    cloud.ChangeFromOutside(key, copy);
    AwaitMenuAs(anna, "Robin");
}

}
