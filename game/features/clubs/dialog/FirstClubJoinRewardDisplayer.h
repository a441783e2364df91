#pragma once
#include "game/services/notifications/PersistentNotificationsManager.h"

namespace kivo {

// The coins for joining a first club: an open club dialog presents them, else a banner tells and they are claimed.
class FirstClubJoinRewardDisplayer : public Initializable, public Mortal {
public:
    using Receiver = Callback<const Shared<PersistentNotification>&>;

    void Inject(Container& c) { c(notifications); }
    void Initialize() override;
    void Subscribe(Receiver receiver); // the newest whose owner lives is served

private:
    PersistentNotificationsManager* notifications = nullptr;
    std::vector<Receiver> receivers;
};

}
