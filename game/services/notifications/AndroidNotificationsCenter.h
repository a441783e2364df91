#pragma once
#include "engine/core/Math.h"
#include "engine/phone/NotificationTray.h"

namespace kivo {

using AndroidNotification = NotificationTray::Notification;
using AndroidRichNotificationExtras = NotificationTray::RichLook;

enum class AndroidNotificationImportance {
    IMPORTANCE_NONE,
    IMPORTANCE_MIN,
    IMPORTANCE_LOW,
    IMPORTANCE_DEFAULT,
    IMPORTANCE_HIGH,
    IMPORTANCE_MAX,
    IMPORTANCE_UNSPECIFIED = -1000
};

// The way to the device's notifications. A failing device costs a line in the log; the editor shows nothing. Times are
// milliseconds since 1970 in UTC.
class AndroidNotificationsCenter {
public:
    static void CreateNotificationsChannel(const std::string& channelId, const std::string& name,
                                           const std::string& description, AndroidNotificationImportance importance);
    static void ShowSimpleNotification(const AndroidNotification& shared);
    static void ScheduleSimpleNotification(const AndroidNotification& shared, std::int64_t timestampMillis);
    static void ShowRichNotification(const AndroidNotification& shared, const AndroidRichNotificationExtras& extra);
    static void ScheduleRichNotification(const AndroidNotification& shared, const AndroidRichNotificationExtras& extra,
                                         std::int64_t timestampMillis);
    static void ClearNotifications();      // those that are shown
    static void ClearNotification(int id); // waiting or shown
    static std::optional<std::string> StartupNotificationPayload();
    static int StartupNotificationId();
    static std::int32_t ColorToInt(const Color& color); // alpha, red, green, blue
};

}
