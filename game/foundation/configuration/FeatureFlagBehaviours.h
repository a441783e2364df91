#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/configuration/FeatureFlagManager.h"

namespace kivo {

// Follows a feature flag from its birth on, also while it is hidden.
class FeatureFlagFollower : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("featureFlag", featureFlag); }
    void Inject(Container& c) override { c(featureFlagManager); }
    void Awake() override;

protected:
    virtual void Show(bool isOn) = 0;

private:
    void Refresh() { Show(featureFlagManager->IsEnabled(featureFlag)); }
    std::string featureFlag;
    FeatureFlagManager* featureFlagManager = nullptr;
};

// Shows or hides its object.
class UIFeatureFlagObjectActiveness : public FeatureFlagFollower {
public:
    void Describe(Fields& f) override;

protected:
    void Show(bool isOn) override { SetActive(isOn != hiddenByFlag); }

private:
    bool hiddenByFlag = false; // there only while the flag is off
};

// Makes its object deaf while the flag is off.
class UIFeatureFlagSetNonInteractive : public FeatureFlagFollower {
protected:
    void Show(bool isOn) override;
};

}
