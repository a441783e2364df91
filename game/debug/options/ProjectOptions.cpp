/*
 * Registers the project page of the debug console as named entries grouped under categories. List
 * adds most of them itself, then calls ListServers and ListNotifications for the rest. The work
 * sits in callbacks that run when a tester uses an entry, so whatever they capture must live as
 * long as the page. The bulk notification action gets its keys from NotificationPairsFinder, which
 * pairs them by name.
 */
#include "engine/core/World.h"
#include "game/debug/options/Options.h"
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/storage/LocalDataResetter.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/purchases/IAPStore.h"
#include "game/table/picking/CardHandlingOptions.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

KIVO_ENUM_TABLE(RpcDebugMode, OFF, PROCESS_EVERY_1SEC, PROCESS_EVERY_4SECS, DELAY_SENDS_BY_100MSEC, DELAY_SENDS_BY_1SEC,
                DELAY_SENDS_BY_4SECS)
KIVO_ENUM_TABLE(RpcLogMode, OFF, LOG_RPC_AND_EVENTS, LOG_RPC_CALLS_AND_SENDS_ONLY)

void DebugConsoleProjectOptions::List() {
    auto& cards = The<CardHandlingOptions>();
    auto& switches = DebugSwitches::Current();
    Category("Core Game").Switch("MoveCardsWithNoLerp", cards.MoveCardsWithNoLerp);
    Switch("DoubleTapToDiscard", cards.DoubleTapToDiscard).Switch("GrabCardsInstantly", cards.GrabCardsInstantly);
    Category("Haptic").Switch("HapticPick", cards.HapticPick).Switch("HapticRelease", cards.HapticRelease);
    Switch("HapticButton", HapticButton);
    Category("MatchMaking").Switch("IgnoreDontMatchWithUsers", switches.IgnoreDontMatchWithUsers);
    Switch("CancelMatchMakingAnytime", switches.CancelMatchMakingAnytime);
    Category("ClubClash").Switch("ForceShowMockData", switches.ForceShowMockData);

    using Overrides = FirebaseRemoteConfigOverrideStorage;
    static constexpr char watchAdOffer[] = "ShowWatchAdOfferInStore";
    Category("IAPs").Value("PurchasesCount", [this] { return std::to_string(The<IAPStore>().TotalIAPCount()); });
    Switch(
        "UseDebugIAPs", [this] { return The<DebugPrefsOptions>().UseDebugIAPs(); },
        [this](bool on) { The<DebugPrefsOptions>().SetUseDebugIAPs(on); });
    Switch("DisconnectAfterDebugIAPs", switches.DisconnectAfterDebugIAPs);
    // The switch keeps no flag of its own. It is on while an override exists, whatever its value,
    // so turning it off has to remove the override: writing "0" would still count as on.
    Switch(
        watchAdOffer, [] { return Overrides::CurrentOverrides().contains(watchAdOffer); },
        [](bool on) { on ? Overrides::SetOverride(watchAdOffer, "1") : Overrides::ClearOverride(watchAdOffer); });
    Switch("AccelerateTimedOfferSwitching", switches.AccelerateTimedOfferSwitching);

    Category("Reset").Action("ResetAllData", [this] { The<LocalDataResetter>().WARNING_ResetAndQuit(); });
    Action("ResetWatchAdEarnCoins", WatchAdEarnCoinsManager::Reset_DEBUG);

    auto& stats = The<LocalStatsService>();
    Category("Ads").Value("DaysSinceLastRewardedAd",
                          [this] { return std::to_string(The<IRewardedAdRequestFilter>().DaysSinceLastRewardedAd()); });
    Value("InterstitialAdAcc", [&stats] { return Format("{0}", +stats.Stats().ShowAdEventAcc); });
    Action("SetInterstitialAdAccTo1",
           [&stats] { stats.Modify([](LocalStats& record) { record.ShowAdEventAcc = 1; }); });
    Value("InterstitialShowAttempts", [&stats] { return std::to_string(stats.Stats().InterstitialAdsShowAttempts); });
    Value("InterstitialAdsCompleted", [&stats] { return std::to_string(stats.Stats().InterstitialAdsShowCompletes); });

    Category("Scenes");
    // Each pair is a label and the scene it loads: "DebugScene" loads "DebugMenu". The first pair
    // is spelled out because it fixes the element type for the bare braces after it.
    for (const auto& [name, scene] : {std::pair("MainMenuScene", "MainMenu"),
                                      {"FirebaseScene", "FirebaseOverride"},
                                      {"DebugScene", "DebugMenu"},
                                      {"GameLaunchScene", "GameLAUNCHER"}})
        Action(name, [this, scene = scene] {
            Hide();
            Scenes::Load(scene);
        });

    Category("AUTO TESTING").Choice("TestingSpeed", Speed).Choice("TestingKind", Kind);
    Action("MonkeyTest", [this] { Monkey::StartTester(*container, Speed, Kind); });

    Category("Dialogs").Action(
        "CleanupStartSequenceAndCloseAllOpenDialogs",
        [] {
            // SequenceRunner is looked up in the current scene, hence the check for the main menu.
            // Its tasks are removed first, so that none is still scheduled once the dialog has
            // closed.
            if (Scenes::ActiveName() == "MainMenu")
                Scenes::Current()->Get<SequenceRunner>()->WARNING_RemoveAllScheduledTasks();
            if (const Ref<IDialog> dialog = World::Current().Find<IDialog>())
                dialog->CloseDialog();
        },
        "Shift+F4");

    ListServers();
    ListNotifications();
}

void DebugConsoleProjectOptions::ListServers() {
    auto& main = The<MainServerConnection>();
    auto& games = The<GameServerConnectionManager>();
    Category("Network").Choice("GameServerDebugMode", games.DebugMode);
    Choice<RpcDebugMode>(
        "MainServerDebugMode", [&main] { return main.DebugMode(); },
        [&main](RpcDebugMode mode) { main.SetDebugMode(mode); });
    // One choice drives both connections: the inner assignment stores the mode in games.LogMode,
    // and its result goes on to main. The shown mode is read from main alone.
    Choice<RpcLogMode>(
        "RPCLogMode", [&main] { return main.LogMode(); },
        [&main, &games](RpcLogMode mode) { main.SetLogMode(games.LogMode = mode); });

    Category("Server").Value("CurrentServerKind", [] { return EnumName(MainServerConnection::TargetServerKind()); });
    // The label comes from parts of the URL, tested in order: loopback address, then "ms2.". MS1
    // is the fallback, so an empty or unfamiliar URL is shown as MS1 too.
    Value("CurrentServer", [&main] {
        const std::string& url = main.CurrentUrl();
        return url.find("127.0.0.1") != url.npos ? "LOCAL" : url.find("ms2.") != url.npos ? "MS2" : "MS1";
    });
    Action("UseProductionServer", [] { MainServerConnection::SetTargetServerKind(ServerKind::PRODUCTION); });
    Action("UseStagingServer", [] { MainServerConnection::SetTargetServerKind(ServerKind::STAGING); });
    // Drops the connection and requests no new one itself. The actions below copy this closure,
    // since the local variable is gone by the time they run.
    const auto reconnect = [this, &main] {
        Hide();
        main.Disconnect();
    };
    Action("MainServerDisconnect", reconnect, "F8");
    Action("ConnectMS1", [&main, reconnect] { main.ForceMS1(), reconnect(); });
    Action("ConnectMS2", [&main, reconnect] { main.ForceMS2(), reconnect(); });
}

void DebugConsoleProjectOptions::ListNotifications() {
    Category("Other~Main").Action("ScheduleNotificationIn10Seconds", [this] {
        The<LocalPushNotificationScheduler>().TEST_ScheduleNotification("Free coins are ready to be collected! 🎡",
                                                                        "💰 Come and collect your bonus.",
                                                                        DateTime::UtcNow().AddSeconds(10));
    });
    Category("Notifications").Action("ScheduleAllNotifications10s", [this] {
        auto& scheduler = The<LocalPushNotificationScheduler>();
        int number = 0;
        // The ++number inside the log call advances the id: the first pair uses 697, the third
        // 699. Without that line all pairs would share 696, and each pass would clear the
        // notification scheduled by the one before.
        for (const auto& [title, text] : NotificationPairsFinder::FindNotificationPairs()) {
            Log::Info(Format("{0}: {1}\n{2}", ++number, title, text));
            scheduler.ClearNotification(696 + number);
            scheduler.ScheduleNotification(696 + number, scheduler.DefaultChannelId, {title, text},
                                           DateTime::UtcNow().AddSeconds(10));
        }
    });

    // Makes the action for one banner. The closure owns a copy of the options and fills in the
    // user on each press, not when the page is listed; writing to that copy needs mutable.
    const auto banner = [this](const char* text, BannerOptions options) {
        return [this, text, options]() mutable {
            options.user = The<UserRepStorage>().UserRepData();
            Banners::DisplayNotification(text, options);
        };
    };
    Category("InGameNotifications");
    Action("SendNotificUserRepChat", banner("Test123 with user! (chat type)", {.type = InGameNotificationType::CHAT}));
    Action("SendNotificUserRepNormal", banner("Test123 with user! (normal type)", {}));
    Action("SendNotificUserRepBlack", banner("Test123 with user! (BLACK)", {.panelColor = Color(0, 0, 0, 1)}));
}

// Keeps each key that contains both "PUSHNOTIFICATION" and "TITLE" and has a partner:
// PUSHNOTIFICATION_GIFT_TITLE goes with PUSHNOTIFICATION_GIFT_BODY or PUSHNOTIFICATION_GIFT_TEXT.
// A title without a partner is left out.
std::vector<std::pair<std::string, std::string>> NotificationPairsFinder::FindNotificationPairs() {
    std::vector<std::pair<std::string, std::string>> pairs;
    const auto keys = LocKey::All();
    for (const std::string_view key : keys) {
        const std::size_t title = key.find("TITLE");
        if (title == key.npos || key.find("PUSHNOTIFICATION") == key.npos)
            continue;
        // 5 is the length of "TITLE"; only its first occurrence in the key is replaced.
        const std::array partners{std::string(key).replace(title, 5, "BODY"),
                                  std::string(key).replace(title, 5, "TEXT")};
        // The search walks keys, not partners, so if both a BODY and a TEXT key exist, the one
        // that comes first in keys wins.
        if (const auto partner = std::ranges::find_first_of(keys, partners); partner != keys.end())
            pairs.emplace_back(key, *partner);
    }
    return pairs;
}

}
