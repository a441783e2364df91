/*
 * Keeps two lists: notifications already announced, and those whose time is yet to come. News from
 * the server and the log-in list both pass through AddOrUpdate, which sorts by due time; Tick
 * later moves what has come due into the first list. Entering that list raises Received, leaving
 * it raises Removed. A set of ids records what the server has told of since the last log-in began;
 * the log-in clean-up and the recall step of a removal rely on it.
 */
#include "game/services/notifications/PersistentNotificationsManager.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/PersistentNotificationsService.h"

namespace kivo {

void PersistentNotificationsManager::Inject(Container& c) {
    c(mainServer, authentication);
}

void PersistentNotificationsManager::Initialize() {
    mainServer->PersistentNotificationsService->OnNewNotification.Subscribe(
        this, [this](const DataMainServer::PersistentNotifications::NewNotificationEvt& news) {
            AddOrUpdate(news.Notification);
        });
    authentication->OnAuthenticationStateChanged.Subscribe(
        this, [this](AuthenticationState state, AuthenticationState) {
            // Emptied at the start of a log-in, not at its end, so that ids announced while it
            // runs still count as held by the server.
            if (state == AuthenticationState::INPROGRESS_AUTHENTICATING)
                onServer.clear();
        });
}

void PersistentNotificationsManager::AddAtLogin(const std::vector<Notification>& notifications) {
    // All ids go in before anything is dropped, because isGone asks this set.
    for (const Notification& notification : notifications)
        if (notification)
            onServer.insert(notification->Id);
    const auto isGone = [this](const Notification& held) { return !onServer.contains(held->Id); };
    std::erase_if(_futureScheduledNotifications, isGone);
    // GetAll returns a copy, so RemoveLocally can erase from the real list during the loop.
    for (const Notification& held : GetAll())
        if (isGone(held))
            RemoveLocally(held->Id);
    for (const Notification& notification : notifications)
        AddOrUpdate(notification);
}

void PersistentNotificationsManager::AddOrUpdate(const Notification& notification) {
    if (!notification)
        return;
    onServer.insert(notification->Id);
    const PersistentNotificationType type = notification->Type;
    const std::int64_t due = notification->ScheduledTimestampUTC;
    // The present moment counts as due: with now at 1000 ticks, 1000 is added at once and 1001 is
    // held.
    if (due <= TimeGetter::UtcNow().Ticks()) {
        LogUtil::Log_OnlyDebugBuilds("Added persistent notification {0}.", type);
        return AddNow(notification);
    }
    LogUtil::Log_OnlyDebugBuilds("Scheduled persistent notification {0} for {1} UTC.", type,
                                 DateTime(std::min(due, DateTime::Max().Ticks())));
    std::erase_if(_futureScheduledNotifications,
                  [&](const Notification& held) { return held->Id == notification->Id; });
    _futureScheduledNotifications.push_back(notification);
}

void PersistentNotificationsManager::Tick() {
    auto& held = _futureScheduledNotifications;
    for (std::size_t i = held.size(); i-- > 0;) {
        // A listener called by AddNow may shorten the list. With three held and the last due, a
        // RemoveAll from there leaves size 0, and indexes 1 and 0 are skipped.
        if (i >= held.size() || held[i]->ScheduledTimestampUTC >= TimeGetter::UtcNow().Ticks())
            continue;
        // Copied and erased before AddNow, so that a listener that changes the list can't disturb
        // this entry.
        const Notification due = held[i];
        held.erase(held.begin() + static_cast<std::ptrdiff_t>(i));
        LogUtil::Log_OnlyDebugBuilds("Previously scheduled persistent notification {0} just came of age.",
                                     PersistentNotificationType(due->Type));
        AddNow(due);
    }
}

void PersistentNotificationsManager::AddNow(const Notification& notification) {
    // Keeps an id from being listed twice: a known one leaves first, raising Removed, then comes
    // back at the end with Received.
    RemoveLocally(notification->Id);
    _notifications.push_back(notification);
    OnNotificationReceived.RaiseGuarded("a new notification", notification);
}

void PersistentNotificationsManager::RemoveLocally(const std::string& id) {
    if (const Notification gone = Get(id)) {
        std::erase(_notifications, gone);
        OnNotificationRemoved.RaiseGuarded("a removed notification", gone);
    }
}

PersistentNotificationsManager::Notification PersistentNotificationsManager::Get(const std::string& id) const {
    const auto found = std::ranges::find_if(_notifications, [&](const Notification& n) { return n->Id == id; });
    return found == _notifications.end() ? nullptr : *found;
}

std::vector<PersistentNotificationsManager::Notification>
PersistentNotificationsManager::GetAll(PersistentNotificationType type) const {
    std::vector<Notification> all = _notifications;
    std::erase_if(all, [type](const Notification& n) { return n->Type != type; });
    return all;
}

PersistentNotificationsManager::Notification
PersistentNotificationsManager::FindFirst(PersistentNotificationType type) const {
    const auto found = std::ranges::find_if(_notifications, [type](const Notification& n) { return n->Type == type; });
    return found == _notifications.end() ? nullptr : *found;
}

void PersistentNotificationsManager::RemoveNotification(const std::string& id,
                                                        Callback<const RemoveNotificationRes&> onSuccess,
                                                        Callback<> onFail,
                                                        Callback<const RemoveNotificationRes&> onUnseen) {
    namespace records = DataMainServer::PersistentNotifications;
    // The record is fetched now, before RemoveLocally can drop it. If the server has told of the
    // id since the last log-in began, the result is null; otherwise the removal is taken as done
    // and the reward is read from this copy. Ids leave that set only when a log-in begins.
    const auto recall = [this, id, removed = Get(id)] {
        if (onServer.contains(id))
            return Shared<RemoveNotificationRes>();
        RemoveNotificationRes answer;
        if (removed)
            answer.ClaimedReward = removed->ClaimableReward;
        return Shared<RemoveNotificationRes>(answer);
    };
    const auto failed = [onFail] {
        LogUtil::LogError("Failed to remove notification.");
        onFail();
    };
    records::RemoveNotificationReq request;
    request.Id = id;
    mainServer->SendChange(
        mainServer->PersistentNotificationsService->RemoveNotification(request),
        {[this, id] { RemoveLocally(id); }, recall, std::move(onSuccess), failed, std::move(onUnseen)});
}

void PersistentNotificationsManager::RemoveAll() {
    _futureScheduledNotifications.clear();
    // Swapped out first, so listeners find the list already empty and may add to it without
    // upsetting the loop.
    for (const Notification& gone : std::exchange(_notifications, {}))
        OnNotificationRemoved.RaiseGuarded("a removed notification", gone);
}

}
