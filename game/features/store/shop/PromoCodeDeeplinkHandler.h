#pragma once
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/notifications/PushMessages.h"

namespace kivo {

// In the menu: a gift code that comes in a link or a push message opens its dialog, filled in. Link and message count
// as used only then.
class PromoCodeDeeplinkHandler : public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void ConsumeUrlsAndSubscribe();

private:
    void TryHandleLink(const DeepLinkManager::Link& link);
    void TryHandleNotification(const PushNotificationHandler::Notification& notification);
    void ProcessPromoCode(const std::string& promoCode, std::function<bool()> consume);

    Container* scene = nullptr;
    bool isSubscribed = false;
};

}
