/*
 * Passes the notice of a first club's reward to the newest living receiver, or removes it and
 * shows a banner if there is none.
 */
#include "game/features/clubs/dialog/FirstClubJoinRewardDisplayer.h"

#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

void FirstClubJoinRewardDisplayer::Subscribe(Receiver receiver) {
    // Dead receivers are dropped on each new subscription, which keeps the list from growing with
    // every dialog opened.
    std::erase_if(receivers, [](const Receiver& known) { return !known.IsAlive(); });
    receivers.push_back(std::move(receiver));
}

void FirstClubJoinRewardDisplayer::Initialize() {
    notifications->OnNotificationReceived.Subscribe(this, [this](const Shared<PersistentNotification>& notification) {
        if (notification->Type != PersistentNotificationType::FirstClubJoin)
            return;
        // Searched from the back, newest first. The receiver is copied before the call, as it
        // might subscribe another and move the vector's elements.
        if (const auto receiver = std::find_if(receivers.rbegin(), receivers.rend(), std::mem_fn(&Receiver::IsAlive));
            receiver != receivers.rend())
            return Receiver(*receiver)(notification);
        const std::int64_t coins = notification->ClaimableReward ? +notification->ClaimableReward->Coins : 0;
        notifications->RemoveNotification(notification->Id, [coins] {
            Banners::DisplayNotification(
                Translator::T(LocKey::YOU_RECEIVED_X_COINS_FOR_JOINING_CLUB, GameUtil::FormatChips(coins)));
        });
    });
}

}
