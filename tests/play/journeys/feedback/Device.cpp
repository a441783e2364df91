/*
 * Checks the traffic between the game and the phone it runs on: links coming in, addresses handed
 * to other apps, planned reminders and opened push messages. Phone::Current() serves both ways, as
 * the tests feed links and messages into it and read from it what the game has done. Settings are
 * also asked of the server, since a switch has to take effect there as well as on the phone.
 */
#include "engine/phone/Phone.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/notifications/PushMessages.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/UserService.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

TEST(Device, LinksAreResolvedHeardOnceAndLoggedWithoutCodes) {
    Venue venue;
    Player anna(venue);
    anna.Tolerate();
    std::vector<std::string> codes;
    // Declared after the list, so it is destroyed before it; the handler that hangs on this
    // listener writes to that list.
    Mortal listener;
    anna.Get<DeepLinkManager>().OnHandleLink.Subscribe(&listener, [&](const DeepLinkManager::Link& link) {
        if (const auto code = DeepLinkParsers::PromoCode.TryParseValue(*link))
            codes.push_back(*code);
    });
    // Only two of the four addresses yield a promo code: the web link resolves to SPRING, and
    // A%20B is unescaped to "A B". The third kind of code, for logging in, must neither be taken
    // for a promo code nor appear in the log.
    for (const std::string& address :
         {venue.Server().WebAddress("/s/SPRING"), std::string("no address"),
          std::string("pelrando://open?promocode=A%20B"), std::string("pelrando://open?logincode=s3cr3t")}) {
        Phone::Current().links.Activate(address);
        anna.Pass(1);
    }
    // The code was just heard from a link, so the list must stay at two entries.
    anna.Get<DeepLinkManager>().TryHandleAppsflyerLink({{"promocode", "A B"}}); // the same by another road
    anna.Pass(1);
    EXPECT_EQ(codes, (std::vector<std::string>{"SPRING", "A B"}));
    EXPECT_EQ(anna.WholeLog().find("s3cr3t"), std::string::npos);
}

TEST(Device, OpensNoFilesAndKeepsItsToolsFromPlayers) {
    Venue venue;
    Player anna(venue);
    anna.Tolerate();
    // The web address comes first on purpose: had one of the others been passed on after it,
    // lastAddress would no longer hold it.
    for (const char* address : {"https://example.org/", "file:///etc/passwd", "javascript:alert(1)", "--help"})
        KivoUrlOpener::Open(address);
    EXPECT_EQ(Phone::Current().otherApps.lastAddress, "https://example.org/");
    EXPECT_FALSE(OfficeIPChecker::IsDebug());
}

TEST(Device, RemindersFollowTheirSwitch) {
    Venue venue;
    Player anna(venue, {.level = 2});
    // Gives a count rather than a yes or no, so a reminder planned twice would show up as 2.
    const auto isPlanned = [] {
        return std::ranges::count(Phone::Current().notifications.Waiting(), PushNotificationIds::DAY_2_REMINDER,
                                  &NotificationTray::Notification::id);
    };
    EXPECT_EQ(isPlanned(), 1);
    anna.Get<DialogManager>().CreateDialog("UI/NotificationsSettingsDialog");
    anna.Touch("NotificationsSettingsDialog/comeBack/switch");
    anna.Touch("NotificationsSettingsDialog/requests/switch");
    // Starts as true, so that a missing answer fails the wait below instead of passing for a
    // switch turned off.
    bool isWanted = true; // the server knows it before the window closes, for the game may end first
    anna.Get<MainServerConnection>()
        .UserService->GetPushNotificationConfig(DataMainServer::User::GetPushNotificationConfigReq())
        .OnComplete([&](const DataMainServer::User::GetPushNotificationConfigRes& answer) {
            isWanted = answer.Config->FriendRequests;
        })
        .NotSettingTargetOnPurpose();
    EXPECT_TRUE(anna.PassUntil([&] { return !isWanted; }, 5));
    anna.Leave("NotificationsSettingsDialog");
    // Tells the scheduler by hand that the game is in front again; after that the reminder
    // switched off above must be gone from the waiting ones.
    anna.Get<LocalPushNotificationScheduler>().OnApplicationFocus(true);
    EXPECT_EQ(isPlanned(), 0);
}

TEST(Device, AnOpenedMessageServesOnce) {
    Venue venue;
    Player anna(venue, {.level = 2});
    Phone::Current().pushMessages.Deliver({{{"topic", "first"}}, true});
    anna.Pass(1);
    std::string heard;
    Mortal listener;
    // The message arrived before anyone asked for it, so the first visit is served from what was
    // kept. Values are appended, so a second serving would read "firstfirst".
    for (int visit = 0; visit < 2; ++visit)
        anna.Get<FirebasePushNotificationHelper>().HandleLastFromHistoryOrNextToCome(
            "topic", {&listener, [&](const std::string& value) { heard += value; }});
    EXPECT_EQ(heard, "first");
}

}
