/*
 * Subscribes the followers to flag changes and shows the current state at once, as the event tells
 * only of later changes.
 */
#include "game/foundation/configuration/FeatureFlagBehaviours.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(UIFeatureFlagObjectActiveness)
KIVO_COMPONENT(UIFeatureFlagSetNonInteractive)

void FeatureFlagFollower::Awake() {
    featureFlagManager->OnFeatureFlagsUpdated.Subscribe(this, &FeatureFlagFollower::Refresh);
    Refresh();
}

void UIFeatureFlagObjectActiveness::Describe(Fields& f) {
    // The base adds featureFlag; without this call the flag's name would stay empty.
    FeatureFlagFollower::Describe(f);
    f("hiddenByFlag", hiddenByFlag);
}

void UIFeatureFlagSetNonInteractive::Show(bool isOn) {
    Owner().GetOrAddComponent<CanvasGroup>()->SetInteractable(isOn);
}

}
