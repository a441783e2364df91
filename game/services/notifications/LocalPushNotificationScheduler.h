#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Templates.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/HourlyBonus.h"

namespace kivo {

class MainServerConnection;
class SettingsService;

// A reminder keeps its id for life: scheduling it again replaces it.
struct PushNotificationIds {
    static constexpr int TEST_NOTIFICATION = 1, DAY_1_REMINDER = 2, DAY_2_REMINDER = 3, DAY_3_REMINDER = 4,
                         HOURLY_BONUS_SPIN = 5, HOURLY_BONUS_READY = 6, QUEST_CLAIM_REMINDER = 7,
                         UNCOMPLETE_TOURNAMENT_RANK = 8, SEASON_PASS_UNCOLLECTED_REWARDS_24h = 9,
                         SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_72 = 10,
                         SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_24 = 11, WELCOME_BONUS_REMINDER = 12;
};

struct MobileNotification {
    std::string titleLocalizationKey, descriptionLocalizationKey;
    void Describe(Fields& f) { f("title", titleLocalizationKey)("description", descriptionLocalizationKey); }
    std::string Title() const;
    std::string Description() const;
};

// The words with which the game asks a player to come back.
class MobileNotificationsList : public Asset {
public:
    void Describe(Fields& f) override { f("notifications", notifications); }
    std::vector<MobileNotification> notifications;
};

// What the device shows while the game is closed. It plans the invitations to come back by itself; features tell it of
// their own reminders whenever their state changes.
class LocalPushNotificationScheduler : public KivoBehaviour {
public:
    static constexpr const char *HourlyBonusChannelId = "hourlybonus", *DefaultChannelId = "default",
                                *WelcomeBonusChannelId = "welcomebonus", *SeasonPassChannelId = "seasonpass";

    void Inject(Container& c) override;
    void Awake() override;
    void OnApplicationFocus(bool focused) override;

    // A time that is not marked as UTC is local.
    void ScheduleNotification(int id, const std::string& title, const std::string& text, const std::string& channelId,
                              DateTime time, std::optional<std::string> payload = {});
    void ScheduleNotification(int id, const std::string& channelId, const MobileNotification& words, DateTime time,
                              std::optional<std::string> payload = {});
    void ClearNotification(int id);
    void TEST_ScheduleNotification(const std::string& title, const std::string& text, DateTime time);

    void UpdateComeBackNotifications();
    void UpdateHourlyBonusNotifications(const Shared<DataMainServer::HourlyBonus::HourlyBonusInfo>& info);
    void UpdateQuestClaimRemainder(bool anyCompleteAndUnclaimed);

    static DateTime NextDayStart(DateTime time) { return time.Date().AddDays(1); }

private:
    std::vector<int> GenerateRandomNotificationIndexes(int count) const;

    SettingsService* settingsService = nullptr;
    MainServerConnection* mainServer = nullptr;
    MobileNotificationsList* comeBackWords = nullptr;
};

}
