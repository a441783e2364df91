/*
 * Passes notification requests on to the phone's notification tray. Calls that change the tray go
 * through one helper, which skips them in the editor and runs them under a guard. Rich
 * notifications are ordinary ones with a look added to a copy, and the details of the notification
 * that started the program are read directly from the tray.
 */
#include "game/services/notifications/AndroidNotificationsCenter.h"

#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"

namespace kivo {

namespace {

template <class Call> void WithTray(Call call) {
    // The calls passed in capture their arguments by reference, so they must be finished before
    // this returns.
    if (!Device::Current().isEditor)
        Guard("the device's notifications", [&] { call(Phone::Current().notifications); });
}

AndroidNotification WithLook(AndroidNotification notification, const AndroidRichNotificationExtras& extra) {
    // The notification came by value, so the caller's own keeps its old look.
    notification.look = extra;
    return notification;
}

}

void AndroidNotificationsCenter::CreateNotificationsChannel(const std::string& channelId, const std::string& name,
                                                            const std::string& description,
                                                            AndroidNotificationImportance importance) {
    WithTray([&](auto& tray) { tray.CreateChannel({channelId, name, description, static_cast<int>(importance)}); });
}

void AndroidNotificationsCenter::ShowSimpleNotification(const AndroidNotification& shared) {
    WithTray([&](auto& tray) { tray.Show(shared); });
}

void AndroidNotificationsCenter::ScheduleSimpleNotification(const AndroidNotification& shared,
                                                            std::int64_t timestampMillis) {
    WithTray([&](auto& tray) { tray.Schedule(shared, timestampMillis); });
}

void AndroidNotificationsCenter::ShowRichNotification(const AndroidNotification& shared,
                                                      const AndroidRichNotificationExtras& extra) {
    WithTray([&](auto& tray) { tray.Show(WithLook(shared, extra)); });
}

void AndroidNotificationsCenter::ScheduleRichNotification(const AndroidNotification& shared,
                                                          const AndroidRichNotificationExtras& extra,
                                                          std::int64_t timestampMillis) {
    WithTray([&](auto& tray) { tray.Schedule(WithLook(shared, extra), timestampMillis); });
}

void AndroidNotificationsCenter::ClearNotifications() {
    WithTray([](auto& tray) { tray.ClearShown(); });
}

void AndroidNotificationsCenter::ClearNotification(int id) {
    WithTray([id](auto& tray) { tray.Clear(id); });
}

std::optional<std::string> AndroidNotificationsCenter::StartupNotificationPayload() {
    // Read without the helper, so the editor gets an answer too.
    return Phone::Current().notifications.StartupPayload;
}

int AndroidNotificationsCenter::StartupNotificationId() {
    return Phone::Current().notifications.StartupId;
}

// Packs the four parts into one number, eight bits each, with alpha on top. Red 11, green 19 and
// blue 36 at full alpha give 0xFF0B1324.
std::int32_t AndroidNotificationsCenter::ColorToInt(const Color& color) {
    std::uint32_t packed = 0;
    // Parts outside 0 to 1 are clamped first, so none can spill into its neighbour's bits.
    for (const float part : {color.a, color.r, color.g, color.b})
        packed = packed << 8 | static_cast<std::uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
    // Same bits, now signed: a colour with alpha of 128 or more comes out negative.
    return static_cast<std::int32_t>(packed);
}

}
