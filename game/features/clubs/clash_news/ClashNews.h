#pragma once
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "protocol/records/shared/Reward.h"

namespace kivo {

class ClubClashMediumInfoRepStorage;
class DialogManager;
class IDialog;

// What the server tells of the clash: a rival was found, a battle or a season has ended. Each is a reason to ask for
// the club's state again, and has a dialog.
class ClashNews : public Initializable, public Mortal {
public:
    using Notification = Shared<PersistentNotification>;

    static bool Concerns(const Notification& notification);

    void Inject(Container& c);
    void Initialize() override;

    // None for news that is gone, or that has nothing to claim and was read or is overtaken: a rival whose battle is
    // over, a battle before the last.
    Ref<IDialog> Open(DialogManager& dialogs, const Notification& notification);

private:
    PersistentNotificationsManager* notifications = nullptr;
    ClubClashMediumInfoRepStorage* clash = nullptr;
    std::set<std::string> told; // news without a claim: a log-in may bring it again before it is removed
};

struct ClaimableRewardHelper {
    // One reward for each kind that the clash pays.
    static std::vector<Shared<DataMainServer::ClaimableReward::Reward>>
    ToMultipleRewards(const Shared<DataMainServer::PersistentNotifications::PersistentNotificationReward>& all);
};

struct ClubClashPromoDialog {
    static bool ShouldShow(Container& container);
};

}
