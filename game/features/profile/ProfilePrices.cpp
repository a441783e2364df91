/*
 * Works out what a name or photo change costs in charges, checks that the player can afford it,
 * and books it. The expected order is CanPay, then Sent with the request, then Pay after the
 * server's consent.
 */
#include "game/features/profile/ProfilePrices.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/ServerChange.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

static int PriceTimes(const char* remoteKey, std::int64_t factor) {
    // The product is formed in 64 bits and then clamped, so a large remote value can't overflow
    // int or turn negative. With the fallback of 5 and factor 10 the price is 50.
    return static_cast<int>(std::clamp<std::int64_t>(FirebaseRemote::Int(remoteKey, 5) * factor, 0, INT32_MAX));
}

int ProfilePrices::OfName() {
    const int changes = KivoPlayerPrefs::GetInt(UserRepStorage::NameChangesKey);
    return PriceTimes("NameChangeChargesCost", changes == 0 ? 1 : changes == 1 ? 10 : 20);
}

int ProfilePrices::OfPhoto() {
    // With a base price of 5, successive uploads cost 0, 0, 5, 10, 20 and then 25, as the factor
    // from the sixth on is the upload count itself.
    constexpr int first[] = {0, 0, 1, 2, 4};
    const int uploads = std::max(0, KivoPlayerPrefs::GetInt(UploadsKey));
    return PriceTimes("AvatarChangeChargesCost", uploads < std::ssize(first) ? first[uploads] : uploads);
}

// Held weakly, so a change that has been dropped elsewhere doesn't block the next one.
static std::weak_ptr<OpenChange> lastChange; // until it is answered

void ProfilePrices::Sent(const std::shared_ptr<OpenChange>& change) {
    lastChange = change;
}

bool ProfilePrices::CanPay(Container& scene, int price) {
    if (const auto change = lastChange.lock(); change && change->IsOpen()) {
        Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
        return false;
    }
    if (scene.Get<ChargesManager>()->TotalCharges() >= price)
        return true;
    Banners::DisplayNotification(LocText::DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT(), InGameNotificationType::NEGATIVE);
    scene.Get<DialogManager>()->CreateDialog("UI/ChargesStoreDialog");
    return false;
}

void ProfilePrices::Pay(Container& project, int price, const char* countKey) {
    if (price > 0)
        project.Get<ChargesManager>()->ConsumeCharges(price);
    // Free changes count too, otherwise the price would never leave zero.
    KivoPlayerPrefs::SetInt(countKey, KivoPlayerPrefs::GetInt(countKey) + 1);
    KivoPlayerPrefs::Save();
}

}
