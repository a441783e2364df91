/*
 * Keeps notifications in two lists, waiting and shown, and writes both to the "notifications"
 * records after a change. Schedule puts one into waiting, and Update moves it to shown once its
 * time has come; Show is a Schedule for this moment followed by an Update. The constructor reads
 * the records back and catches up on what fell due meanwhile. Open leaves a mark in the records
 * that the next start turns into StartupPayload and StartupId.
 */
#include "engine/phone/NotificationTray.h"
#include "engine/core/Time.h"
#include "engine/phone/Permissions.h"
#include "engine/phone/Records.h"

#include <cstdlib>
#include <limits>

namespace kivo {

using Notification = NotificationTray::Notification;

static std::int64_t Now() {
    return (Time::UtcTicks() - Time::unixEpoch) / (Time::ticksPerSecond / 1000);
}

static void Remove(std::vector<Notification>& from, int id) {
    std::erase_if(from, [id](const Notification& notification) { return notification.id == id; });
}

// How a notification looks doesn't outlive the program; nothing draws it here.
NotificationTray::NotificationTray(const Permissions& permissions)
    : permissions(permissions) {
    for (Record& record : LoadRecords("notifications")) {
        // Fields that are missing read as empty texts, so a record written by Open, which has no
        // title or time, loads as well.
        Notification stored{.channelId = record["channel"],
                            .id = std::atoi(record["id"].c_str()),
                            .title = record["title"],
                            .description = record["description"],
                            .dueMilliseconds = std::strtoll(record["due"].c_str(), nullptr, 10)};
        // Asked with contains, because an empty payload and none are different things and the
        // brackets would create one.
        if (record.contains("payload"))
            stored.payload = record["payload"];
        if (record["opened"] == "1") {
            StartupPayload = stored.payload;
            StartupId = stored.id;
        } else
            (record["shown"] == "1" ? shown : waiting).push_back(std::move(stored));
    }
    // Save writes only the two lists, so the opened record vanishes from disk and the following
    // start doesn't report it again.
    if (StartupId >= 0)
        Save(); // told once
    Update();
}

void NotificationTray::Save() {
    std::vector<Record> records;
    for (const auto* list : {&waiting, &shown})
        for (const Notification& one : *list) {
            records.push_back({{"channel", one.channelId},
                               {"id", std::to_string(one.id)},
                               {"title", one.title},
                               {"description", one.description},
                               {"due", std::to_string(one.dueMilliseconds)},
                               {"shown", list == &shown ? "1" : "0"}});
            if (one.payload)
                records.back()["payload"] = *one.payload;
        }
    SaveRecords("notifications", records);
    // Nothing waiting leaves the largest number. Every change to waiting must pass through here,
    // or Update would go by an old time.
    nextDue = std::numeric_limits<std::int64_t>::max();
    for (const Notification& one : waiting)
        nextDue = std::min(nextDue, one.dueMilliseconds);
}

void NotificationTray::CreateChannel(Channel channel) {
    std::erase_if(channels, [&](const Channel& known) { return known.id == channel.id; });
    channels.push_back(std::move(channel));
}

void NotificationTray::Show(Notification notification) {
    Schedule(std::move(notification), Now());
    Update();
}

void NotificationTray::Schedule(Notification notification, std::int64_t dueMilliseconds) {
    // The id is taken out of both lists, so it stands in one place only and a shown notification
    // can be scheduled anew.
    Remove(waiting, notification.id);
    Remove(shown, notification.id);
    notification.dueMilliseconds = dueMilliseconds;
    waiting.push_back(std::move(notification));
    Save();
}

void NotificationTray::Clear(int id) {
    const std::size_t before = waiting.size() + shown.size();
    Remove(waiting, id);
    Remove(shown, id);
    // An id that is in neither list costs no writing.
    if (waiting.size() + shown.size() != before)
        Save();
}

void NotificationTray::ClearShown() {
    if (shown.empty())
        return;
    shown.clear();
    Save();
}

void NotificationTray::Open(int id) {
    const auto found = std::find_if(shown.begin(), shown.end(), [id](const auto& one) { return one.id == id; });
    if (found == shown.end())
        return;
    // Copied before the erase, which ends the life of the found element; the payload is still
    // needed below.
    const Notification opened = *found;
    shown.erase(found);
    Save();
    // The mark is added to the file after Save, since Save itself knows no opened notifications
    // and would write the file without it.
    std::vector<Record> records = LoadRecords("notifications");
    records.push_back({{"id", std::to_string(id)}, {"opened", "1"}});
    if (opened.payload)
        records.back()["payload"] = *opened.payload;
    SaveRecords("notifications", records);
}

void NotificationTray::Update() {
    const std::int64_t now = waiting.empty() ? 0 : Now();
    // This spares the work in most frames. nextDue begins at 0, so the first call after loading
    // goes through the list even if nothing was saved yet.
    if (waiting.empty() || now < nextDue)
        return;
    // Those that are due go to the back, and both groups keep their order: at time 500, due times
    // 300, 900, 400 become 900, 300, 400, with the due part starting at 300.
    const auto due = std::stable_partition(waiting.begin(), waiting.end(),
                                           [now](const Notification& one) { return one.dueMilliseconds > now; });
    // A player who hasn't been asked yet counts as willing.
    const bool isRefused =
        permissions.WasAsked(Permissions::notifications) && !permissions.IsGranted(Permissions::notifications);
    // After a refusal the loop moves nothing, but the erase below still drops the due ones, so
    // they don't turn up later.
    for (auto one = due; one != waiting.end() && !isRefused; ++one) {
        PhonePanel::Show(one->title, one->description);
        shown.push_back(std::move(*one));
    }
    waiting.erase(due, waiting.end());
    Save();
}

}
