#pragma once
#include "engine/core/Container.h"
#include "protocol/records/PersistentNotificationsService.h"

namespace kivo {

class IAuthenticationManager;
class MainServerConnection;
using DataMainServer::PersistentNotifications::PersistentNotification;
using DataMainServer::PersistentNotifications::PersistentNotificationType;
using DataMainServer::PersistentNotifications::RemoveNotificationRes;

// What the server has left for the player: news, and rewards to claim. Those dated ahead are held back until their
// time.
class PersistentNotificationsManager : public Initializable, public Tickable, public Mortal {
public:
    using Notification = Shared<PersistentNotification>;

    void Inject(Container& c);
    void Initialize() override;
    void Tick() override;

    void AddOrUpdate(const Notification& notification);
    // All that the server holds: what isn't among them was fetched on another device.
    void AddAtLogin(const std::vector<Notification>& notifications);

    Notification Get(const std::string& id) const;
    std::vector<Notification> GetAll() const { return _notifications; } // in the order of their arrival
    std::vector<Notification> GetAll(PersistentNotificationType type) const;
    Notification FindFirst(PersistentNotificationType type) const;
    bool HasNotificationOfType(PersistentNotificationType type) const { return static_cast<bool>(FindFirst(type)); }

    // Asks the server to remove it, which also claims its reward. Give the callbacks their owner: {this, [this] { … }}.
    // The last one hears of a success that comes too late for the first.
    void RemoveNotification(const std::string& id, Callback<const RemoveNotificationRes&> onSuccess = {},
                            Callback<> onFail = {}, Callback<const RemoveNotificationRes&> onUnseen = {});
    void RemoveAll(); // here only, held ones too

    // A log-in raises Received for all that it brings, also for what was here before.
    Event<const Notification&> OnNotificationReceived, OnNotificationRemoved;

private:
    void AddNow(const Notification& notification);
    void RemoveLocally(const std::string& id);

    MainServerConnection* mainServer = nullptr;
    IAuthenticationManager* authentication = nullptr;
    std::vector<Notification> _notifications, _futureScheduledNotifications;
    std::set<std::string> onServer; // the ids that it has told of since the last log-in began
};

}
