/*
 * Sends the localized text for a failed or a pending purchase to the in-game banners; neither
 * method keeps any state.
 */
#include "game/services/purchases/PurchaseBanners.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

void PurchaseBanners::Failed() {
    Banners::DisplayNotification(LocText::NOTIFICATION_IAP_FAILED(), {.autoHideAll = true});
}

void PurchaseBanners::Pending() {
    Banners::DisplayNotification(LocText::NOTIFICATION_IAP_PENDING(), {.autoHideAll = true});
}

}
