/*
 * Switches objects on or off by project, platform or children, once for each component as it
 * starts or wakes.
 */
#include "game/ui/layout/Presence.h"
#include "engine/phone/Device.h"

namespace kivo {

KIVO_COMPONENT(EnableObjectIfTagAllowed)
KIVO_COMPONENT(SetActiveForProject)
KIVO_COMPONENT(BehaviourOnPlatform)
KIVO_COMPONENT(DisableIfHasNoActiveChildren)
KIVO_COMPONENT(ActivateAfterStart)
KIVO_COMPONENT(EnableAtStart)

void EnableObjectIfTagAllowed::Describe(Fields& f) {
    f("tag", tag);
}

void SetActiveForProject::Start() {
    // Without a bound project the object keeps the state it had.
    if (!thisProject)
        return Log::Error("Project is not set! Please bind it.");
    const int wanted = static_cast<int>(*thisProject);
    // Every bit of the project must be among the enabled ones: an enabled 6 accepts 2 and 4, but
    // not 1.
    SetActive((static_cast<int>(enableForTheseProjects) & wanted) == wanted);
}

void BehaviourOnPlatform::Describe(Fields& f) {
    f("platform", platform)("behaviour", behaviour)("when", when);
}

void BehaviourOnPlatform::Awake() {
    if (when == When::OnAwake)
        Apply();
}

void BehaviourOnPlatform::Start() {
    if (when == When::OnStart)
        Apply();
}

void BehaviourOnPlatform::Apply() {
    const kivo::Platform here = Device::Current().platform;
    const bool matches = platform == Platform::All ||
        (platform == Platform::Android && here == kivo::Platform::Android) ||
        (platform == Platform::IOS && here == kivo::Platform::iOS);
    // With Disable the answer is turned round: IOS and Disable on Android don't match, so the
    // object is on.
    SetActive(matches == (behaviour == Behaviour::Enable));
}

void DisableIfHasNoActiveChildren::Start() {
    // The children are counted after the wait, by their own flags, so an inactive parent doesn't
    // distort the result. No children at all count as none active.
    RunAfterFrames(_checkAfterFrames, [this] {
        const auto& children = GetTransform().Children();
        SetActive(std::any_of(children.begin(), children.end(),
                              [](const Ref<Transform>& child) { return child->Owner().IsActiveSelf(); }));
    });
}

void ActivateAfterStart::Start() {
    for (const Ref<SceneObject>& object : objectsToWake)
        object->SetActive(true);
}

}
