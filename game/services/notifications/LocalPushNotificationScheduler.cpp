/*
 * Schedules the device notifications that call the player back: reminders on coming days, the
 * hourly bonus and unclaimed quests. Each update first cancels the notifications with its fixed
 * ids and then schedules anew, so it can be repeated without piling up duplicates. The come-back
 * reminders are rebuilt at start, on focus, after log-in and when the language changes. Their
 * planned time is kept in the preferences, so that opening the game several times a day doesn't
 * shift the hour. All of them end in one method that builds the Android notification.
 */
#include "game/services/notifications/LocalPushNotificationScheduler.h"

#include "engine/core/Random.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/system/AndroidSystem.h"
#include "game/services/notifications/AndroidNotificationsCenter.h"

namespace kivo {

KIVO_ASSET(MobileNotificationsList)
KIVO_COMPONENT(LocalPushNotificationScheduler)

namespace {

// Includes channels to which the reminders below don't post. Since Android 8 a notification whose
// channel doesn't exist isn't shown, so all are created at start.
constexpr struct {
    const char *id, *name, *description;
} reminderChannels[] = {
    {LocalPushNotificationScheduler::HourlyBonusChannelId, "Hourly Bonus", "Hourly Bonus Notifications"},
    {LocalPushNotificationScheduler::DefaultChannelId, "Reminders", "Reminder Notifications"},
    {LocalPushNotificationScheduler::WelcomeBonusChannelId, "Welcome Bonus", "Welcome Bonus"},
    {"adminMessage", "Administrator Messages", "Administrator Message Notifications"},
    {"privateMessage", "Private Messages", "Private Message Notifications"},
    {"friendRequest", "Friend Requests", "Friend Request Notifications"},
    {"facebookFriendJoined", "Facebook Friend Joined", "Facebbok Friend Joined Notifications"},
    {"friendOnline", "Friend Online", "Friend Online Notifications"},
    {LocalPushNotificationScheduler::SeasonPassChannelId, "Season Pass", "Season Pass Notifications"},
};

// Days are counted from the planned play time, not from today. If the player is here on Monday and
// the plan is Tuesday 20:00, the reminders come on Tuesday, Wednesday and Friday at 20:00.
constexpr struct {
    int id, daysLater;
} comeBackReminders[] = {{PushNotificationIds::DAY_1_REMINDER, 0},
                         {PushNotificationIds::DAY_2_REMINDER, 1},
                         {PushNotificationIds::DAY_3_REMINDER, 3}};

constexpr const char* KeyScheduledPlayTime = "scheduledPlayTime";

// The hour at which the player plays, on a coming day; none where that would be in the night.
std::optional<DateTime> NextPlayTime() {
    const DateTime now = TimeGetter::UtcNow().ToLocal();
    // Stored as UTC ticks in text form. Missing or unreadable text counts as no plan.
    const auto stored = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(KeyScheduledPlayTime));
    // A plan for a later day is kept, one for today or earlier is replaced. Opened on Monday at
    // 20:00 and again at 23:00, the plan stays Tuesday 20:00; opened on Tuesday at 09:00, it
    // becomes Wednesday 09:00. The limit of about a year throws out absurd values.
    if (stored && *stored > 0 && *stored < now.AddDays(365).Ticks())
        if (const DateTime planned = DateTime(*stored, DateKind::Utc).ToLocal(); planned.Date() > now.Date())
            return planned;
    const DateTime tomorrow = now.AddDays(1);
    // Hours 0 to 5 count as night, so 05:59 gives no time and 06:00 does. The hour is the local
    // one, which is why the time was converted first.
    return tomorrow.Hour() <= 5 ? std::nullopt : std::optional(tomorrow);
}

}

std::string MobileNotification::Title() const {
    return Translator::Plain(titleLocalizationKey);
}

std::string MobileNotification::Description() const {
    return Translator::Plain(descriptionLocalizationKey);
}

void LocalPushNotificationScheduler::Inject(Container& c) {
    c(settingsService, mainServer, comeBackWords);
}

void LocalPushNotificationScheduler::Awake() {
    AndroidNotificationsCenter::ClearNotifications();
    UpdateComeBackNotifications(); // no invitation to come back appears during play, whether or not a server answers
    for (const auto& channel : reminderChannels)
        AndroidNotificationsCenter::CreateNotificationsChannel(channel.id, channel.name, channel.description,
                                                               AndroidNotificationImportance::IMPORTANCE_LOW);
    // A scheduled notification holds finished text, so a new language reaches the waiting
    // reminders only if they are scheduled again. Log-in matters because nothing is scheduled
    // before it.
    mainServer->OnAuthenticated.Subscribe(this, &LocalPushNotificationScheduler::UpdateComeBackNotifications);
    Translator::Instance().OnLanguageChanged.Subscribe(this,
                                                       &LocalPushNotificationScheduler::UpdateComeBackNotifications);
}

void LocalPushNotificationScheduler::OnApplicationFocus(bool focused) {
    // Nothing needs doing when focus is lost: the reminders were already scheduled while the game
    // was in front.
    if (!focused)
        return;
    AndroidNotificationsCenter::ClearNotifications();
    UpdateComeBackNotifications();
}

void LocalPushNotificationScheduler::ScheduleNotification(int id, const std::string& title, const std::string& text,
                                                          const std::string& channelId, DateTime time,
                                                          std::optional<std::string> payload) {
    constexpr const char* icon = "icon_pelrando_256";
    // A tick is 100 nanoseconds, so 10,000 make a millisecond: one second after the start of 1970
    // is 10,000,000 ticks and gives 1000.
    const std::int64_t milliseconds = (time.ToUtc() - DateTime(1970, 1, 1)).Ticks() / 10'000;
    const int level = AndroidBuild::SDKInt();
    // From level 21 on, Android draws the small icon from its alpha channel alone, as a
    // silhouette, hence the separate white picture.
    const AndroidNotification notification{.channelId = channelId,
                                           .id = id,
                                           .title = title,
                                           .description = text,
                                           .payload = std::move(payload),
                                           .smallIcon = level < 21 ? icon : "icon_pelrando_white_96",
                                           .largeIcon = icon};
    // Levels from 33 on get the plain form; those below get the coloured look.
    if (level > 32)
        return AndroidNotificationsCenter::ScheduleSimpleNotification(notification, milliseconds);
    // Color takes parts from 0 to 1, so the usual 0 to 255 values are divided.
    const std::int32_t night = AndroidNotificationsCenter::ColorToInt({11 / 255.0f, 19 / 255.0f, 36 / 255.0f, 1}),
                       white = AndroidNotificationsCenter::ColorToInt(Color::White());
    AndroidNotificationsCenter::ScheduleRichNotification(
        notification, {"gradient", "right_edge_image", night, white, white}, milliseconds);
}

void LocalPushNotificationScheduler::ScheduleNotification(int id, const std::string& channelId,
                                                          const MobileNotification& words, DateTime time,
                                                          std::optional<std::string> payload) {
    // The words are translated now, in the current language, and not when the notification
    // appears.
    ScheduleNotification(id, words.Title(), words.Description(), channelId, time, std::move(payload));
}

void LocalPushNotificationScheduler::ClearNotification(int id) {
    AndroidNotificationsCenter::ClearNotification(id);
}

void LocalPushNotificationScheduler::TEST_ScheduleNotification(const std::string& title, const std::string& text,
                                                               DateTime time) {
    // Uses the same path as real reminders, but an id of its own, so a test doesn't replace one of
    // them.
    ScheduleNotification(PushNotificationIds::TEST_NOTIFICATION, title, text, HourlyBonusChannelId, time);
}

void LocalPushNotificationScheduler::UpdateComeBackNotifications() {
    // Cancelled before any condition is checked, so logging out or switching the setting off
    // leaves no old reminder waiting after the next update.
    for (const auto& reminder : comeBackReminders)
        ClearNotification(reminder.id);
    if (!mainServer->IsAuthenticated() || !settingsService->Settings().ComeBackNotificationsEnabled)
        return;
    const std::optional<DateTime> playTime = NextPlayTime();
    // For someone playing at night the old plan is dropped too, and no reminder waits until an
    // update finds an hour outside the night.
    if (!playTime)
        return KivoPlayerPrefs::DeleteKey(KeyScheduledPlayTime);
    const DateTime time = playTime->ToUtc();
    // One index for each reminder, so the loop can use i for both lists. An empty list of texts
    // throws here, after the old reminders have been cancelled.
    const std::vector<int> drawn = GenerateRandomNotificationIndexes(std::size(comeBackReminders));
    for (std::size_t i = 0; i < drawn.size(); ++i) {
        const auto [id, daysLater] = comeBackReminders[i];
        const MobileNotification& words = comeBackWords->notifications[static_cast<std::size_t>(drawn[i])];
        // The doubled braces are escapes and become single ones, so the payload is a small JSON
        // object. It tells which reminder, which text and which language were used.
        ScheduleNotification(id, words.Title() + " 🎲", "🔥 " + words.Description(), DefaultChannelId,
                             time.AddDays(daysLater),
                             Format(R"({{"id":{0},"notificationIndex":{1},"language":"{2}"}})", id, drawn[i],
                                    Translator::Instance().CurrentLanguage()));
    }
    // Written last, once all are scheduled. The next call of NextPlayTime reads it back and keeps
    // the same hour while the day is still to come.
    KivoPlayerPrefs::SetString(KeyScheduledPlayTime, std::to_string(time.Ticks()));
}

// None comes twice before all have come.
std::vector<int> LocalPushNotificationScheduler::GenerateRandomNotificationIndexes(int count) const {
    // With no texts the pool could never be filled, and the loop below would have nothing to draw
    // from.
    if (comeBackWords->notifications.empty())
        throw std::logic_error(
            "Cannot generate random notification indexes for null or empty mobile notifications list");
    std::vector<int> drawn, pool;
    while (std::ssize(drawn) < count) {
        // Refilled only when used up. With two texts and three reminders, the first two draws
        // differ and the third comes from a fresh pool, so it may repeat either.
        if (pool.empty())
            for (int index = 0; index < std::ssize(comeBackWords->notifications); ++index)
                pool.push_back(index);
        const auto picked = pool.begin() + Random::Shared().Below(static_cast<int>(pool.size()));
        drawn.push_back(*picked);
        // Taken out of the pool so that it can't be drawn again in this round.
        pool.erase(picked);
    }
    return drawn;
}

void LocalPushNotificationScheduler::UpdateHourlyBonusNotifications(
    const Shared<DataMainServer::HourlyBonus::HourlyBonusInfo>& info) {
    // Both are cancelled, since the bonus may have moved from one kind to the other since the last
    // update. Missing info therefore leaves neither waiting.
    ClearNotification(PushNotificationIds::HOURLY_BONUS_SPIN);
    ClearNotification(PushNotificationIds::HOURLY_BONUS_READY);
    if (!info || !settingsService->Settings().HourlyBonusNotificationsEnabled)
        return;
    const DateTime now = TimeGetter::UtcNow(), claim(info->ClaimTimeUTCTicks, DateKind::Utc);
    // At the final stage or beyond, the reminder is about the spin, with its own id and words.
    const bool spin = info->CurrentStage >= info->FinalStageId;
    const std::string key = spin ? "PUSHNOTIFICATION_HOURLYBONUSSPIN" : "PUSHNOTIFICATION_HOURLYBONUSREADY";
    // At 12:00, a bonus due at 13:30 is announced at 13:30. One that can be claimed already, or
    // was due at 11:50, is announced at 14:00, so the player isn't told at once of something
    // already available.
    ScheduleNotification(spin ? PushNotificationIds::HOURLY_BONUS_SPIN : PushNotificationIds::HOURLY_BONUS_READY,
                         HourlyBonusChannelId, {key + "_TITLE", key + "_BODY"},
                         info->CanClaimNow || claim <= now ? now.AddHours(2) : claim);
}

void LocalPushNotificationScheduler::UpdateQuestClaimRemainder(bool anyCompleteAndUnclaimed) {
    // Each call with true moves the reminder to two hours from now; a call with false only cancels
    // it.
    ClearNotification(PushNotificationIds::QUEST_CLAIM_REMINDER);
    if (anyCompleteAndUnclaimed)
        ScheduleNotification(PushNotificationIds::QUEST_CLAIM_REMINDER,
                             Translator::Plain("PUSHNOTIFICATION_CLAIMQUESTREMAINDER_TITLE") + " 🎲",
                             "💰 " + Translator::Plain("PUSHNOTIFICATION_CLAIMQUESTREMAINDER_BODY"), DefaultChannelId,
                             TimeGetter::UtcNow().AddHours(2));
}

}
