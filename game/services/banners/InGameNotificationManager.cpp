/*
 * Shows one banner at a time and queues the others. DisplayNotification creates the banner if
 * there is none and otherwise adds to the queue; the banner's OnComplete calls ShowNext, which
 * reuses it for the next text or destroys it when nothing waits. currentNotification is therefore
 * set exactly while a banner is in use. The singleton functions look up the manager of the project
 * scene and do nothing without one.
 */
#include "game/services/banners/InGameNotificationManager.h"

#include "engine/core/Scenes.h"
#include "engine/core/Utf.h"
#include "engine/core/World.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/banners/InGameNotification.h"

namespace kivo {

KIVO_COMPONENT(InGameNotificationManager)

namespace {

// A text of 25 units stays for 1.5 + 25 * 0.06 = 3 seconds, or 2.1 when hurried.
constexpr float shortestDisplay = 1.5f, secondsPerCharacter = 0.06f;
constexpr float hurriedDisplay = 0.7f; // of the time, while two or more wait

InGameNotificationManager* LiveManager() {
    auto* manager = World::Exists() ? Scenes::Project().TryGet<InGameNotificationManager>() : nullptr;
    if (!manager)
        LogUtil::LogError("Did not find notification manager.");
    return manager;
}

// The cast holds because DisplayNotification stores only an InGameNotificationBase there. The
// reference must not be empty.
InGameNotificationBase& AsBanner(const Ref<Component>& banner) {
    return static_cast<InGameNotificationBase&>(*banner);
}

}

void InGameNotificationManagerSingleton::DisplayNotification(const std::string& text, const BannerOptions& options) {
    if (auto* manager = LiveManager())
        manager->DisplayNotification(text, options);
}

void InGameNotificationManagerSingleton::HideAllNotifications() {
    if (auto* manager = LiveManager())
        manager->HideAllNotifications();
}

void InGameNotificationManagerSingleton::HideNotificationTag(const std::string& tag, bool clearAllScheduled) {
    if (auto* manager = LiveManager())
        manager->HideNotificationTag(tag, clearAllScheduled);
}

bool InGameNotificationManagerSingleton::IsTagInQueue(const std::string& tag) {
    auto* manager = LiveManager();
    return manager && manager->IsTagInQueue(tag);
}

bool InGameNotificationManager::NotificationData::SameAs(const NotificationData& other) const {
    const BannerOptions &a = options, &b = other.options;
    // Two missing click actions count as the same. The display time needs no comparison, as it
    // follows from the text.
    const bool sameClick = (!a.onClick && !b.onClick) || a.onClick.SameAs(b.onClick);
    return text == other.text && a.tag == b.tag && a.type == b.type && a.panelColor == b.panelColor && sameClick &&
        a.image == b.image && a.user == b.user && a.truncate == b.truncate;
}

void InGameNotificationManager::DisplayNotification(const std::string& text, const BannerOptions& options) {
    // Ends the present banner first; ShowNext then finds an empty queue and clears
    // currentNotification, so the new text gets a fresh banner below.
    if (options.autoHideAll)
        HideAllNotifications();
    // Counts the whole text, even if the banner will shorten it.
    NotificationData data{text, options, shortestDisplay + secondsPerCharacter * static_cast<float>(Utf16Length(text))};
    if (!currentNotification) {
        // Below this object it outlives the scene: what is said on leaving a table is still read in the menu.
        const auto banner =
            _instantiator->Instantiate<InGameNotificationBase>("Notifications/Notification", &GetTransform());
        if (!banner)
            return;
        // Stored and subscribed before Show, since a banner that fails to fill completes at once
        // and ShowNext then needs it.
        currentNotification = banner;
        banner->OnComplete.Subscribe(this, &InGameNotificationManager::ShowNext);
        return Show(std::move(data), 1);
    }
    const auto same = [&](const NotificationData& known) { return known.SameAs(data); };
    // A repeat is dropped if it equals the banner on show or one in the queue, unless duplicates
    // are allowed.
    if (options.allowDuplicates || !(same(_currentNotificationData) || std::ranges::any_of(notificationsQueue, same)))
        notificationsQueue.push_back(std::move(data));
}

void InGameNotificationManager::Show(NotificationData data, float timeFactor) {
    // The banner is given the local data and not this member, which ShowNext may overwrite if the
    // display ends inside Notify.
    _currentNotificationData = data;
    AsBanner(currentNotification).Notify(data.text, data.displayTime * timeFactor, data.options);
}

void InGameNotificationManager::ShowNext() {
    if (notificationsQueue.empty()) {
        // The member is emptied before the object goes, so the next text creates a new banner.
        std::exchange(currentNotification, nullptr)->Owner().Destroy();
        _currentNotificationData = {};
        return;
    }
    // Taken out of the queue before it is shown, because a failing display calls ShowNext again
    // from within Show, and that call must find the entry after it.
    NotificationData next = std::move(notificationsQueue.front());
    notificationsQueue.pop_front();
    // Counts what is left after the removal: with three waiting, the first one shown is already
    // hurried.
    Show(std::move(next), notificationsQueue.size() >= 2 ? hurriedDisplay : 1);
}

void InGameNotificationManager::HideAllNotifications() {
    // The queue must be emptied first, or completing the banner would bring up the next one.
    notificationsQueue.clear();
    // A copy of the reference, as ShowNext empties the member while ForceComplete is still
    // running.
    if (const Ref<Component> banner = currentNotification)
        AsBanner(banner).ForceComplete();
}

void InGameNotificationManager::HideNotificationTag(const std::string& tag, bool clearAllScheduled) {
    // Done before the banner is ended, so that none of the removed entries follows it. Without the
    // flag, queued banners with this tag remain and are shown in turn.
    if (clearAllScheduled)
        std::erase_if(notificationsQueue, [&](const NotificationData& data) { return data.options.tag == tag; });
    if (const Ref<Component> banner = currentNotification; banner && _currentNotificationData.options.tag == tag)
        AsBanner(banner).ForceComplete();
}

// The banner on show counts as well as those waiting.
bool InGameNotificationManager::IsTagInQueue(const std::string& tag) const {
    const auto tagged = [&](const NotificationData& data) { return data.options.tag == tag; };
    return (currentNotification && tagged(_currentNotificationData)) || std::ranges::any_of(notificationsQueue, tagged);
}

}
