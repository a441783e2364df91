#pragma once
#include "game/features/battle_pass/BattlePassHelper.h"

// What the device remembers of the pass, and what it reminds the player of.

namespace kivo {

class LocalPushNotificationScheduler;

// How far the player had come when the pass was last looked at.
class BattlePassProgressHelperPrefs {
public:
    struct Progress {
        int Level = 0, PointsInLevel = 0;
    };
    void Inject(Container& c) { c(pass); }
    Progress GetLastSeenProgress() const; // nothing for another season's
    void MarkCurrentProgressAsSeen();

private:
    BattlePassHelper* pass = nullptr;
};

// When this device first saw the season's ticket as bought.
class BattlePassPurchaseTimeTracker : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(pass, representation); }
    void Initialize() override;
    bool PurchaseTracked() const;
    DateTime PurchaseTimeUtc() const;
    static void Store(const std::string& eventId, DateTime purchaseTimeUtc);

private:
    BattlePassHelper* pass = nullptr;
    BattlePassRepresentation* representation = nullptr;
};

// Plans the reminders of uncollected rewards anew at each visit of the menu.
class BattlePassPushNotificationScheduler : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void CancelAllNotifications();
    void TryScheduleLastDayPN();

private:
    BattlePassHelper* pass = nullptr;
    BattlePassRepresentation* representation = nullptr;
    LocalPushNotificationScheduler* scheduler = nullptr;
    bool _didCancelAlready = false;
};

}
