/*
 * Keeps messages for each player and pays their rewards when the game removes them. Notify stores
 * a message and pushes it to a player who is online; the log-in and GetNotifications hand out the
 * same list. A reward stays inside its message until RemoveNotification takes that out and passes
 * it to PayPrize, so removing and claiming are one step.
 */
#include "devserver/services/PersistentNotificationsService.h"

#include "devserver/Client.h"
#include "devserver/Rewards.h"
#include "devserver/collections/Items.h"
#include "protocol/NetworkUtil.h"
#include "protocol/server/PersistentNotificationsService.h"

namespace kivo::devserver {

using namespace DataMainServer::PersistentNotifications;

namespace {

struct Notifications {
    std::vector<Shared<PersistentNotification>> waiting;
    KIVO_KEPT(Notifications, waiting)
};

DataMainServer::CoinChangeReason CoinReasonOf(PersistentNotificationType type) {
    using Reason = DataMainServer::CoinChangeReason;
    switch (type) {
    case PersistentNotificationType::LeveledUp:
        return Reason::LEVELUP_BONUS;
    case PersistentNotificationType::DailyLeaderboardsYesterdaysRank:
        return Reason::LEADERBOARD_BONUS;
    case PersistentNotificationType::TournamentRankedUp:
        return Reason::TOURNAMENT_RANK_COMPLETE_REWARD;
    case PersistentNotificationType::ArenaCompleted:
        return Reason::ARENA_COMPLETE_REWARD;
    case PersistentNotificationType::FriendInvitationBonus:
        return Reason::INVITED_FRIEND_JOINED_BONUS;
    // Every other type is booked as an event bonus, so a new type that needs its own reason must
    // get a case here.
    default:
        return Reason::GAMEEVENT_BONUS_REWARD;
    }
}

// Most of the prize is copied into a Reward for Pay. Dice and collection pieces have no place in
// it here and are given directly.
ClaimRewardRes PayPrize(Player& player, const PersistentNotificationReward& prize, PersistentNotificationType type) {
    Reward reward;
    reward.CoinReward.Edit().CoinAmount = prize.Coins;
    reward.CoinReward->CoinChangeReason = CoinReasonOf(type);
    reward.Charges = prize.Charges;
    reward.Trophy = prize.Trophy;
    reward.GiftboxTier1TicketsReward = prize.GiftboxTier1Tickets;
    reward.GiftboxTier2TicketsReward = prize.GiftboxTier2Tickets;
    reward.GiftboxTier3TicketsReward = prize.GiftboxTier3Tickets;
    reward.BaseSpinTheWheelSpinTickets = prize.BaseSpinTheWheelTickets;
    reward.HasWildCard = prize.HasWildCard;
    // The count decides: with 0 the id beside it is ignored.
    if (prize.DiceIdCardCount > 0)
        GivePieces(player, "Dice", prize.DiceIdToGive, prize.DiceIdCardCount);
    if (prize.CollectableItemIdCardCount > 0)
        GivePieces(player, prize.CollectableCollectionId, prize.CollectableItemId, prize.CollectableItemIdCardCount);
    return Pay(player, reward);
}

// The person sits inside the serialized data, so the card is unpacked, changed and packed again.
// Card is its type and the member pointer says which field holds the person.
template <class Card, class Member> void ShowAsNow(World& world, PersistentNotification& news, Member Card::*person) {
    const auto card = NetworkUtil::TryDeserializeThrift<Card>(news.Data);
    // The message stays as it was if its data can't be read, if it names nobody, or if the world
    // doesn't know the user.
    const Player* known = card && (*card).*person ? world.FindPlayer(((*card).*person)->UserId) : nullptr;
    if (!known)
        return;
    (*card).*person = known->rep;
    news.Data = NetworkUtil::SerializeThrift(*card);
}

// Whom they tell of may have another photograph by now, or it another address.
const std::vector<Shared<PersistentNotification>>& WaitingFor(Player& player) {
    // The list is const but the messages behind it are not: they are refreshed in place, so the
    // stored ones change too.
    const auto& waiting = player.Get<Notifications>().waiting;
    for (const Shared<PersistentNotification>& news : waiting) {
        using enum PersistentNotificationType;
        const PersistentNotificationType type = news->Type;
        // The gift card holds its sender; the three invitation types are read through one card
        // type with the friend in it. Other messages are left alone.
        if (type == GiftReceived)
            ShowAsNow(player.world, *news, &NotificationGiftReceived::SenderUserRep);
        else if (type == FriendInvitationJoined || type == FriendInvitationProcessed || type == FriendInvitationBonus)
            ShowAsNow(player.world, *news, &NotificationFriendInvitationJoined::FriendUserRep);
    }
    return waiting;
}

class PersistentNotifications : public Service<DevServer::MainServer::PersistentNotificationsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.PersistentNotifications.Edit().Notifications = WaitingFor(GetPlayer());
    }
    GetNotificationsRes GetNotifications(const GetNotificationsReq&) override {
        GetNotificationsRes answer;
        answer.Notifications = WaitingFor(GetPlayer());
        return answer;
    }
    RemoveNotificationRes RemoveNotification(const RemoveNotificationReq& request) override {
        auto& waiting = GetPlayer().Get<Notifications>().waiting;
        const auto found = std::find_if(waiting.begin(), waiting.end(),
                                        [&](const auto& notification) { return notification->Id == request.Id; });
        RemoveNotificationRes answer;
        if (found == waiting.end())
            return answer; // fetched on another device: gone is gone
        // Reward and type have to be read before the erase, after which the iterator is invalid.
        answer.ClaimedReward = (*found)->ClaimableReward;
        const PersistentNotificationType type = (*found)->Type;
        // Gone before it is paid, so a second request with the same id finds nothing and can't be
        // paid again.
        waiting.erase(found);
        if (answer.ClaimedReward)
            answer.RewardClaimingRes = PayPrize(GetPlayer(), *answer.ClaimedReward, type);
        return answer;
    }
};

const MainService<PersistentNotifications> persistentNotifications;

}

void Notify(Player& player, PersistentNotificationType type, const wire::Record& data,
            const PersistentNotificationReward& reward) {
    PersistentNotification notification;
    notification.Type = type;
    // RemoveNotification finds the message by this id.
    notification.Id = World::NewId();
    notification.Data = NetworkUtil::SerializeThrift(data);
    notification.TimestampUTC = World::UtcTicks();
    notification.ClaimableReward = reward;
    // Stored whether or not the player is online. The push below is only an early copy, and the
    // message still waits to be removed.
    player.Get<Notifications>().waiting.push_back(notification);
    NewNotificationEvt event;
    event.Notification = notification;
    if (auto* service = Online<PersistentNotifications>(&player))
        service->PushNewNotification(event);
}

}
