#pragma once
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

// Tells when an item of a season pass can be won. A newer notice takes the place of the last.
inline void TellOfSeason(bool isCurrent, const std::string& ofEarlierSeasons) {
    constexpr char tag[] = "season";
    Banners::HideNotificationTag(tag);
    if (isCurrent)
        Banners::DisplayNotification(
            Translator::T(LocKey::COLLECTION_DIALOG_SEASONAL_ITEM_CLICKED_NOTIFICATION_CURRENT_SEASON),
            {.tag = tag, .type = InGameNotificationType::POSITIVE});
    else
        Banners::DisplayNotification(ofEarlierSeasons, {.tag = tag});
}

}
