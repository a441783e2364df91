#include "game/services/notifications/AndroidNotificationsCenter.h"

#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"

namespace kivo {

namespace {

template <class Call> void WithTray(Call call) {
    if (!Device::Current().isEditor)
        Guard("the device's notifications", [&] { call(Phone::Current().notifications); });
}

NotificationTray::Notification ForTray(const AndroidNotification& n,
                                       const AndroidRichNotificationExtras* extra = nullptr) {
    NotificationTray::Notification made{n.ChannelId, n.NotificationId, n.Title,         n.Description,
                                        n.Payload,   n.SmallIconPath,  n.LargeIconPath, std::nullopt};
    constexpr auto packed = AndroidNotificationsCenter::ColorToInt;
    if (extra)
        made.look = {extra->BackgroundFillImagePath, extra->BackgroundRightImagePath, packed(extra->BackgroundColor),
                     packed(extra->PrimaryTextColor), packed(extra->SecondaryTextColor)};
    return made;
}

}

void AndroidNotificationsCenter::CreateNotificationsChannel(const std::string& channelId, const std::string& name,
                                                            const std::string& description,
                                                            AndroidNotificationImportance importance) {
    WithTray([&](auto& tray) { tray.CreateChannel({channelId, name, description, static_cast<int>(importance)}); });
}

void AndroidNotificationsCenter::ShowSimpleNotification(const AndroidNotification& shared) {
    WithTray([&](auto& tray) { tray.Show(ForTray(shared)); });
}

void AndroidNotificationsCenter::ScheduleSimpleNotification(const AndroidNotification& shared,
                                                            std::int64_t timestampMillis) {
    WithTray([&](auto& tray) { tray.Schedule(ForTray(shared), timestampMillis); });
}

void AndroidNotificationsCenter::ShowRichNotification(const AndroidNotification& shared,
                                                      const AndroidRichNotificationExtras& extra) {
    WithTray([&](auto& tray) { tray.Show(ForTray(shared, &extra)); });
}

void AndroidNotificationsCenter::ScheduleRichNotification(const AndroidNotification& shared,
                                                          const AndroidRichNotificationExtras& extra,
                                                          std::int64_t timestampMillis) {
    WithTray([&](auto& tray) { tray.Schedule(ForTray(shared, &extra), timestampMillis); });
}

void AndroidNotificationsCenter::ClearNotifications() {
    WithTray([](auto& tray) { tray.ClearShown(); });
}

void AndroidNotificationsCenter::ClearNotification(int id) {
    WithTray([id](auto& tray) { tray.Clear(id); });
}

std::optional<std::string> AndroidNotificationsCenter::StartupNotificationPayload() {
    return Phone::Current().notifications.StartupPayload;
}

int AndroidNotificationsCenter::StartupNotificationId() {
    return Phone::Current().notifications.StartupId;
}

std::int32_t AndroidNotificationsCenter::ColorToInt(const Color& color) {
    std::uint32_t packed = 0;
    for (const float part : {color.a, color.r, color.g, color.b})
        packed = packed << 8 | static_cast<std::uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
    return static_cast<std::int32_t>(packed);
}

}
