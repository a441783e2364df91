/*
 * Loads the values under trial into a map by tag and parameter name, and looks them up there.
 * Until ReloadFromResources has found something, every lookup comes back empty.
 */
#include "game/foundation/configuration/EasyTweak.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_ASSET(EasyTweakConfig)
KIVO_COMPONENT(EasyTweak)

void EasyTweakConfig::Describe(Fields& f) {
    f("ValueByParamName", ValueByParamName);
}

void EasyTweak::ReloadFromResources() {
    // Cleared first, so that entries deleted from the files don't linger. A key listed twice keeps
    // its last value.
    ConfigByConfigTag.clear();
    for (const auto& config : Asset::LoadAll<EasyTweakConfig>("EasyTweak"))
        for (const EasyTweakConfig::Item& item : config->ValueByParamName)
            ConfigByConfigTag[config->Name()][item.Key] = item.Value;
}

std::optional<std::string> EasyTweak::TryString(Text tag, Text paramName) const {
    // With nothing loaded this is no mistake, hence no warning.
    if (ConfigByConfigTag.empty())
        return std::nullopt;
    const auto config = ConfigByConfigTag.find(tag);
    if (config == ConfigByConfigTag.end()) {
        LogUtil::LogWarning("Config file not found for " + tag);
        return std::nullopt;
    }
    const auto value = config->second.find(paramName);
    if (value == config->second.end()) {
        LogUtil::LogWarning("Param name not found for " + tag + " - " + paramName);
        return std::nullopt;
    }
    return value->second;
}

}
