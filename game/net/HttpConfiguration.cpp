/*
 * Matches the device's model against a remotely configured list and logs when it is selected;
 * ConfigureKivoDefaults discards the answer.
 */
#include "game/net/HttpConfiguration.h"

#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

void HttpConfiguration::ConfigureKivoDefaults() {
    DetermineUseAlternateSSL();
}

bool HttpConfiguration::DetermineUseAlternateSSL() {
    const std::string list = FirebaseRemote::String(FirebaseRemoteKeys::HttpUseNativeSSLDevicesList, "");
    if (list.empty())
        return true; // no device is known to have trouble
    const auto isSelected = [&] {
        if (Trimmed(list) == "*")
            return true;
        // Walks the comma-separated entries and looks for each as a part of the model name, with
        // case counting. For "AB1,CD" the first round takes 0 to 3; the second starts at 4, finds
        // no comma, and min ends it at the size, 6. "CD" then selects a model called "CD 7".
        for (std::size_t begin = 0; begin <= list.size();) {
            const std::size_t end = std::min(list.find(',', begin), list.size());
            if (Device::Current().model.find(list.substr(begin, end - begin)) != std::string::npos)
                return true;
            begin = end + 1;
        }
        return false;
    };
    if (!isSelected())
        return true;
    LogUtil::Log("Based on FirebaseRemoteKeys.HttpUseNativeSSLDevicesList, this device is determined to be problematic "
                 "with SSL usage.");
    return false;
}

}
