/*
 * Shows a banner when a persistent notification says that a gift has come. Each received
 * notification passes through Show, which picks out gifts by type, reads the sender from the data
 * and hands a translated text to the banners.
 */
#include "game/player/inventory/giftboxes/GiftReceived.h"

#include "game/localization/Translator.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

void GiftReceivedNotificationShower::Inject(Container& c) {
    c(notifications);
}

void GiftReceivedNotificationShower::Initialize() {
    notifications->OnNotificationReceived.Subscribe(this, &GiftReceivedNotificationShower::Show);
}

void GiftReceivedNotificationShower::Show(const Shared<PersistentNotification>& notification) {
    using DataMainServer::PersistentNotifications::NotificationGiftReceived;
    // The type is checked first, since only a gift's data is to be read as
    // NotificationGiftReceived.
    if (notification->Type != PersistentNotificationType::GiftReceived)
        return;
    const auto gift = NetworkUtil::TryDeserializeThrift<NotificationGiftReceived>(notification->Data);
    // Without readable data or a sender there is nobody to name, so no banner is shown.
    if (!gift || !gift->SenderUserRep)
        return;
    const std::string sender = UserRepExtensions::GetLocalizationFixedName(gift->SenderUserRep);
    Banners::DisplayNotification(Translator::T("GIFT_RECEIVED_NOTIFICATION", sender),
                                 {.type = InGameNotificationType::POSITIVE, .user = gift->SenderUserRep});
}

}
