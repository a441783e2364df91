/*
 * Decides whether a feature is on and offers the flags to the debug console. A question by name
 * first finds the definition, loaded once and then kept, and then goes through the overrides, the
 * console state and the remote value in that order. Forcing a flag stores an override and raises
 * the event that followers refresh on.
 */
#include "game/foundation/configuration/FeatureFlagManager.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_ASSET(FeatureFlagDefinition)

static constexpr const char* folder = "FeatureFlags";

bool FeatureFlagManager::IsEnabled(const std::string& flagName) {
    return IsEnabled(TryGetFeatureFlag(flagName));
}

bool FeatureFlagManager::IsEnabled(const std::shared_ptr<FeatureFlagDefinition>& flag) {
    if (!flag) {
        Log::Error("Feature flag definition is null. Probably FeatureFlagDefinition was deleted from "
                   "Resources/FeatureFlags folder.");
        return true;
    }
    const std::string name = flag->FlagName();
    // Only a complaint, and only under the debug check; the name is used as it stands.
    if (name.find_first_of(" \r\n\t") != std::string::npos && KivoDebugCheck::IsDebugWeakCheck())
        LogUtil::LogError("Flag " + name +
                          " contains illegal chars in its name. This might cause firebase key to malfunction.");
    if (const auto forced = flagOverrides.find(name); forced != flagOverrides.end())
        return forced->second;
    // While the console runs, the remote value isn't even asked for.
    return debugConsoleRuns || FirebaseRemote::Bool("FeatureFlag_" + name, flag->EnabledByDefault);
}

std::shared_ptr<FeatureFlagDefinition> FeatureFlagManager::TryGetFeatureFlag(const std::string& flagName) {
    // A missing file is remembered too, as a null entry, so the content is searched once per name.
    const auto [entry, isNew] = loadedFeatureFlags.try_emplace(flagName);
    const std::string resource = std::string(folder) + "/" + flagName;
    if (isNew && Content::Exists(resource, ".xml"))
        entry->second = Asset::Load<FeatureFlagDefinition>(resource);
    return entry->second;
}

std::vector<std::shared_ptr<FeatureFlagDefinition>> FeatureFlagManager::GetAllFlags() const {
    return Asset::LoadAll<FeatureFlagDefinition>(folder);
}

void FeatureFlagManager::ForceSetFlagEnabled(const std::string& flagName, bool enabled) {
    flagOverrides[flagName] = enabled;
    OnFeatureFlagsUpdated.RaiseGuarded("changed feature flags");
}

std::vector<DebugSwitch> FeatureFlagManager::OnDebugConsoleStarted() {
    debugConsoleRuns = true;
    std::vector<DebugSwitch> switches;
    int order = 0;
    for (const auto& flag : GetAllFlags()) {
        const std::string name = flag->FlagName();
        // The name is captured by value because the loop's copy ends with each round; the manager
        // itself is captured by pointer and must outlive the switches.
        switches.push_back({name, folder, order, [this, name] { return IsEnabled(name); },
                            [this, name](bool on) { ForceSetFlagEnabled(name, on); }});
        // Shows the file's own default and has no setter. Orders run 0, 1, 10, 11, 20, 21, which
        // keeps it right below its flag.
        switches.push_back({"DEFAULT " + name, folder, order + 1, [flag] { return flag->EnabledByDefault; }, {}});
        order += 10;
    }
    return switches;
}

}
