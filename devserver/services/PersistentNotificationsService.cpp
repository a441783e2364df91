#include "devserver/services/PersistentNotificationsService.h"

#include "devserver/Client.h"
#include "devserver/services/UserService.h"
#include "protocol/NetworkUtil.h"
#include "protocol/server/PersistentNotificationsService.h"

namespace kivo::devserver {

using namespace DataMainServer::PersistentNotifications;

namespace {

struct Notifications {
    std::vector<Shared<PersistentNotification>> waiting;
    KIVO_KEPT(Notifications, waiting)
};

class PersistentNotifications : public Service<DevServer::MainServer::PersistentNotificationsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.PersistentNotifications.Edit().Notifications = GetPlayer().Get<Notifications>().waiting;
    }
    GetNotificationsRes GetNotifications(const GetNotificationsReq&) override {
        GetNotificationsRes answer;
        answer.Notifications = GetPlayer().Get<Notifications>().waiting;
        return answer;
    }
    RemoveNotificationRes RemoveNotification(const RemoveNotificationReq& request) override {
        auto& waiting = GetPlayer().Get<Notifications>().waiting;
        const auto found = std::find_if(waiting.begin(), waiting.end(),
                                        [&](const auto& notification) { return notification->Id == request.Id; });
        if (found == waiting.end())
            throw std::runtime_error("there is no such notification");
        RemoveNotificationRes answer;
        answer.ClaimedReward = (*found)->ClaimableReward;
        waiting.erase(found);
        if (answer.ClaimedReward && answer.ClaimedReward->Coins > 0)
            ChangeCoins(GetPlayer(), answer.ClaimedReward->Coins,
                        DataMainServer::CoinChangeReason::GAMEEVENT_BONUS_REWARD);
        return answer;
    }
};

const MainService<PersistentNotifications> persistentNotifications;

}

void Notify(Player& player, PersistentNotificationType type, const wire::Record& data,
            const PersistentNotificationReward& reward) {
    PersistentNotification notification;
    notification.Type = type;
    notification.Id = World::NewId();
    notification.Data = NetworkUtil::SerializeThrift(data);
    notification.TimestampUTC = World::UtcTicks();
    notification.ClaimableReward = reward;
    player.Get<Notifications>().waiting.push_back(notification);
    NewNotificationEvt event;
    event.Notification = notification;
    if (auto* service = Online<PersistentNotifications>(&player))
        service->PushNewNotification(event);
}

}
