/*
 * Listens to the server, the social log-in and the application, and turns what they report into
 * analytics events. Injected makes the subscriptions, so Inject must have filled the pointers
 * before. Level-ups also go to the social network and the attribution service. Event, the
 * IAnalytics side, forwards the events of others to Analytics.
 */
#include "game/services/analytics/ProjectAnalytics.h"

#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/time/KivoApplication.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/device/social/FacebookManager.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/PersistentNotificationsService.h"
#include "protocol/clients/UserService.h"

namespace kivo {

namespace {

// Each change is counted twice: a difference of 50 sends CoinsChanged with 50 and CoinsEarned with
// 50, one of -30 sends CoinsChanged with -30 and CoinsSpent with 30. A difference of 0 takes the
// second way.
void CountCoins(const DataMainServer::User::CoinsChangedEvt& change) {
    const auto send = [&](const char* event, const char* key, std::int64_t amount) {
        Analytics::Event(event, {{key, amount}, {"CoinsAfter", change.CoinsAfter}, {"Reason", change.Reason}});
    };
    send(AnalyticsEvents::CoinsChanged, "CoinsDiff", change.CoinsDiff);
    if (change.CoinsDiff > 0)
        send(AnalyticsEvents::CoinsEarned, "CoinsEarned", change.CoinsDiff);
    else
        send(AnalyticsEvents::CoinsSpent, "CoinsSpent", -change.CoinsDiff);
}

}

void ProjectAnalytics::Inject(Container& c) {
    c(mainServer, facebookManager, application, attribution);
}

void ProjectAnalytics::Injected() {
    namespace Notes = DataMainServer::PersistentNotifications;
    mainServer->UserService->OnCoinsChanged.Subscribe(this, CountCoins);
    mainServer->UserService->OnEarnedXP.Subscribe(this, [](const DataMainServer::User::EarnedXPEvt& earned) {
        Analytics::Event(AnalyticsEvents::AddXP, {{"XP", earned.EarnedXP}});
    });
    mainServer->PersistentNotificationsService->OnNewNotification.Subscribe(
        this, [this](const Notes::NewNotificationEvt& news) {
            // The notification may be absent, and of those that come only level-ups matter here.
            if (!news.Notification || news.Notification->Type != Notes::PersistentNotificationType::LeveledUp)
                return;
            // Data that cannot be read as a level-up is passed over without an event.
            if (const auto up =
                    NetworkUtil::TryDeserializeThrift<Notes::NotificationLeveledUp>(news.Notification->Data))
                ReachedLevel(up->LevelAfter);
        });
    mainServer->OnUnexpectedDisconnection.Subscribe(this, [this] {
        // A lost connection counts only if the application answers yes here.
        if (application->WentBackFromBackground())
            Analytics::Event(AnalyticsEvents::MainServer_UnexpectedDisconnection);
    });
    // One signal serves both directions, so the handler asks for the present state to choose the
    // event.
    facebookManager->OnLoginStateChanged.Subscribe(this, [this] {
        Analytics::Event(facebookManager->IsLoggedIn() ? AnalyticsEvents::FacebookLogin
                                                       : AnalyticsEvents::FacebookLogout);
    });
}

// Level 7 sends the three general reports. Level 10 adds the event ReachedLevel10, as a milestone.
// Level 5 adds ReachedLevel5 and sends that name to the attribution service too.
void ProjectAnalytics::ReachedLevel(int level) {
    constexpr int milestones[] = {2, 3, 5, 10, 15, 20};
    const std::string reached = "ReachedLevel" + std::to_string(level);
    Analytics::FBEvent("fb_mobile_level_achieved", {{"fb_level", level}});
    Analytics::Event(AnalyticsEvents::LeveledUp, {{"Level", level}});
    if (std::ranges::count(milestones, level))
        Analytics::Event(reached);
    attribution->SendLevelAchievedEvent(level);
    if (level == 5 || level == 20)
        attribution->SendEvent(reached);
}

void ProjectAnalytics::Event(const std::string& name, const EventParameters& parameters) {
    AnalyticsParameters named;
    for (const auto& [key, value] : parameters)
        named.emplace_back(key, value);
    // The values are already of type EventValue, which AnalyticsParameter takes over unchanged.
    Analytics::Event(name, named);
}

}
