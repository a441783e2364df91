#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/PersistentNotifications.h"

namespace kivo {

class PersistentNotificationsManager;

// A friend's gift was claimed.
class GiftReceivedObserver {
public:
    using Sender = const Shared<DataMainServer::UserRep>&;
    using Gift = const Shared<DataMainServer::PersistentNotifications::PersistentNotificationReward>&;
    void NotifyGiftReceived(Sender sender, Gift gift) { OnGiftRecieved.RaiseGuarded("a claimed gift", sender, gift); }

    Event<Sender, Gift> OnGiftRecieved;
};

// A banner tells who has sent a gift; in the menu and at the table.
class GiftReceivedNotificationShower : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void Show(const Shared<DataMainServer::PersistentNotifications::PersistentNotification>& notification);

    PersistentNotificationsManager* notifications = nullptr;
};

}
