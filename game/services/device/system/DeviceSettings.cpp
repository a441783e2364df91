/*
 * Loads the makers' addresses from the asset Settings/Makers and ties each field to its name
 * there.
 */
#include "game/services/device/system/DeviceSettings.h"

namespace kivo {

KIVO_ASSET(DeviceSettings)

const DeviceSettings& DeviceSettings::Current() {
    // Loaded at the first call and held for the rest of the run, so the returned reference stays
    // valid.
    static const AssetRef<DeviceSettings> settings = Asset::Load<DeviceSettings>("Settings/Makers");
    return *settings;
}

void DeviceSettings::Describe(Fields& f) {
    f("IP_CHECK_URL", IP_CHECK_URL);
    f("OFFICE_IP_ADDRESS", OFFICE_IP_ADDRESS)("URL_CROSS_PROMOTION", URL_CROSS_PROMOTION)("SUPPORT_EMAIL",
                                                                                          SUPPORT_EMAIL);
}

}
