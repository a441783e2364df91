/*
 * Reads the build's description from a JSON content file into a plain struct, and falls back to
 * the defaults in the editor or after any standard exception.
 */
#include "game/services/device/version/KivoBuildInfoJSON.h"
#include "engine/core/Templates.h"
#include "engine/phone/Device.h"
#include "game/foundation/logging/LogUtil.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

KivoBuildInfoJSON::Platform ReadBuildPlatform(const nlohmann::json& value) {
    // The index is cast to the enum, so the names must keep its order. The number 2 and
    // "ANDROID_GOOGLEPLAY" give the same platform; null matches nothing and ends as UNKNOWN.
    constexpr const char* names[] = {"UNKNOWN",         "IOS",           "ANDROID_GOOGLEPLAY",
                                     "ANDROID_GENERIC", "WEBGL_WEBSITE", "WEBGL_FACEBOOKCANVAS",
                                     "ANDROID_HUAWEI"};
    for (int number = 0; number < std::ssize(names); ++number)
        if (value == number || value == names[number])
            return static_cast<KivoBuildInfoJSON::Platform>(number);
    return KivoBuildInfoJSON::Platform::UNKNOWN;
}

}

KivoBuildInfoJSON KivoBuildInfoJSON::Get() try {
    if (Device::Current().isEditor)
        return {};
    const auto info = nlohmann::json::parse(Content::ReadText(Content::FileOf("build_info", ".json")));
    // A missing key gives only its own default, but a value of the wrong type throws and turns the
    // whole result into defaults.
    return {info.value("buildno", "?"),
            info.value("builddate", "?"),
            ReadBuildPlatform(info.value("targetplatform", nlohmann::json())),
            info.value("svnrevisionno", "?"),
            info.value("lastcommitauthor", "?"),
            info.value("svnbranchpath", "?")};
} catch (const std::exception& problem) {
    LogUtil::LogException(problem);
    return {};
}

}
