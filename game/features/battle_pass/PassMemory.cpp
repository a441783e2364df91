/*
 * Keeps what the device remembers of the pass: the progress last seen, the time of purchase and
 * the reminders to collect rewards. The first two are stored in the player prefs together with the
 * event's id, so that entries of an earlier season can be told from the current one. The reminders
 * are cleared and planned anew when the scheduler is initialized, and cleared again once all
 * rewards are collected.
 */
#include "game/features/battle_pass/PassMemory.h"

#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/ui/text/Countdowns.h"

#include <nlohmann/json.hpp>

namespace kivo {

static constexpr char seenProgressKey[] = "BattlePassProgressHelperPrefsPREFSKEY",
                      purchaseEventKey[] = "LAST_BATTLE_PASS_PURCHASE_EVENT_KEY",
                      purchaseTimeKey[] = "LAST_BATTLE_PASS_PURCHASE_TIME_KEY";

// Gives a default Progress if nothing is stored, if the entry belongs to another event, or if it
// can't be read. The exception covers both broken JSON and a value of the wrong type.
BattlePassProgressHelperPrefs::Progress BattlePassProgressHelperPrefs::GetLastSeenProgress() const {
    try {
        const auto seen = nlohmann::json::parse(KivoPlayerPrefs::GetString(seenProgressKey, "{}"));
        if (seen.value("EventId", "") == pass->Pass().GameEventId)
            return {seen.value("Level", 0), seen.value("PointsInLevel", 0)};
    } catch (const nlohmann::json::exception&) {
        Log::Warning("The pass's last seen progress can't be read.");
    }
    return {};
}

void BattlePassProgressHelperPrefs::MarkCurrentProgressAsSeen() {
    if (!pass->HasPass())
        return;
    const nlohmann::ordered_json seen = {{"Level", pass->GetCurrentLevel()},
                                         {"PointsInLevel", pass->GetCurrentPointsInCurrentLevel()},
                                         {"EventId", std::string(pass->Pass().GameEventId)}};
    // Invalid UTF-8 in the id is replaced, where the default handler would throw.
    KivoPlayerPrefs::SetString(seenProgressKey, seen.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

void BattlePassPurchaseTimeTracker::Initialize() {
    representation->OnChanged.Subscribe(this, [this] {
        // Stores the moment at which this device first sees the pass as bought. Later changes find
        // the event's id stored and keep that time; a new season's id differs, so its purchase
        // overwrites the old one.
        if (pass->DidBuyPass() && !PurchaseTracked())
            Store(pass->Pass().GameEventId, TimeGetter::UtcNow());
    });
}

bool BattlePassPurchaseTimeTracker::PurchaseTracked() const {
    return pass->HasPass() && KivoPlayerPrefs::GetString(purchaseEventKey) == pass->Pass().GameEventId;
}

// A missing or unreadable entry counts as 0 ticks. The event isn't checked here, so ask
// PurchaseTracked whether the time belongs to the current season.
DateTime BattlePassPurchaseTimeTracker::PurchaseTimeUtc() const {
    return UtcMoment(ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(purchaseTimeKey, "0")).value_or(0));
}

void BattlePassPurchaseTimeTracker::Store(const std::string& eventId, DateTime purchaseTimeUtc) {
    KivoPlayerPrefs::SetString(purchaseEventKey, eventId);
    KivoPlayerPrefs::SetString(purchaseTimeKey, std::to_string(purchaseTimeUtc.Ticks()));
}

void BattlePassPushNotificationScheduler::Inject(Container& c) {
    c(pass, representation, scheduler);
}

void BattlePassPushNotificationScheduler::Initialize() {
    CancelAllNotifications();
    representation->OnChanged.Subscribe(this, [this](bool onlyLocal, auto) {
        if (!onlyLocal && pass->DidCollectAllRewards())
            CancelAllNotifications();
    });
    if (pass->CanDisplayEvent())
        TryScheduleLastDayPN();
}

void BattlePassPushNotificationScheduler::CancelAllNotifications() {
    // The stored pass can change often, so the three are cleared once and then not again until
    // TryScheduleLastDayPN lowers the flag.
    if (std::exchange(_didCancelAlready, true))
        return;
    scheduler->ClearNotification(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_24h);
    scheduler->ClearNotification(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_72);
    scheduler->ClearNotification(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_24);
}

void BattlePassPushNotificationScheduler::TryScheduleLastDayPN() {
    // Lowered before anything is scheduled; otherwise a later cancel would return early and leave
    // the new reminders standing.
    _didCancelAlready = false;
    if (pass->DidCollectAllRewards())
        return;
    const DateTime now = DateTime::UtcNow(), end = pass->GetEventEndTime();
    const auto remind = [this](int id, const std::string& words, DateTime time) { // titled with the shorter, the _TEXT
        const std::string key = "PUSHNOTIFICATION_BP_UNCOLLECTED_" + words;
        scheduler->ScheduleNotification(id, Translator::Plain(key + "_TEXT"), Translator::Plain(key + "_TITLE"),
                                        LocalPushNotificationScheduler::SeasonPassChannelId, time);
    };
    if (pass->HasCollectableReward())
        remind(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_24h, "24", now.AddDays(1));
    // The checks against now keep both reminders out of the past. With 5 days left they come after
    // 2 and 4 days; with 2 days left only the last one is planned, for tomorrow. The earlier one
    // also needs a reward already collected.
    if (end > now.AddDays(3) && pass->DidCollectAnyRewards())
        remind(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_72, "LAST_72", end.AddDays(-3));
    if (end > now.AddDays(1))
        remind(PushNotificationIds::SEASON_PASS_UNCOLLECTED_REWARDS_BEFORE_LAST_24, "LAST_24", end.AddDays(-1));
}

}
