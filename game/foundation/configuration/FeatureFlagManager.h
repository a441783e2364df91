#pragma once
#include "engine/core/Container.h"
#include "engine/core/Templates.h"

#include <map>

namespace kivo {

// Switches a whole feature. Its file in content/featureflags carries its name.
class FeatureFlagDefinition : public Asset {
public:
    void Describe(Fields& f) override { f("EnabledByDefault", EnabledByDefault)("Description", Description); }
    std::string FlagName() const { return Name(); }
    bool EnabledByDefault = false;
    std::string Description;
};

// Flags that code asks for by name.
struct FeatureFlags {
    static constexpr const char *Clubs = "Clubs", *JustGinEventFeature = "JustGinEventFeature";
};

// A switch for the debug console.
struct DebugSwitch {
    std::string name, category;
    int sortOrder;
    std::function<bool()> get;
    std::function<void(bool)> set; // none for one that only shows
};

// Whether a feature is on: as a tester set it, else on while the debug console runs, else as the remote value
// "FeatureFlag_<name>" says, else as its file does. A flag without a file is on.
class FeatureFlagManager {
public:
    bool IsEnabled(const std::string& flagName);
    bool IsEnabled(const std::shared_ptr<FeatureFlagDefinition>& flag);
    std::shared_ptr<FeatureFlagDefinition> TryGetFeatureFlag(const std::string& flagName);
    std::vector<std::shared_ptr<FeatureFlagDefinition>> GetAllFlags() const;
    void ForceSetFlagEnabled(const std::string& flagName, bool enabled);

    // The debug console tells that it has started, and takes a switch for each flag into its "FeatureFlags" category.
    std::vector<DebugSwitch> OnDebugConsoleStarted();

    Event<> OnFeatureFlagsUpdated; // by testers only

private:
    std::map<std::string, std::shared_ptr<FeatureFlagDefinition>> loadedFeatureFlags;
    std::map<std::string, bool> flagOverrides;
    bool debugConsoleRuns = false;
};

}
