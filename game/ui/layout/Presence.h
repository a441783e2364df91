/*
 * Declares small components that templates configure through described fields and that act once,
 * in Start, in Awake or some frames after the start. Most switch their own object by a condition;
 * the last two switch on others that they name. Where a condition needs a service, Inject fetches
 * it from the container first, and Start relies on it.
 */
#pragma once
#include "game/ui/layout/TagAllower.h"

namespace kivo {

// Things that decide as they start whether an object is there.

// By its tag.
class EnableObjectIfTagAllowed : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(tagAllower); }
    void Start() override { SetActive(tagAllower->IsAllowed(tag)); }

private:
    // Must be injected before Start, which dereferences it.
    TagAllower* tagAllower = nullptr;
    TagAllower::Tag tag = TagAllower::Tag::DiceCollectionElement;
};

// By the game that shows the screen.
class SetActiveForProject : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("enableForTheseProjects", enableForTheseProjects); }
    void Inject(Container& c) override { c.Optional(thisProject); }
    void Start() override;

private:
    // Read as a set of bits, so it can name several projects at once.
    KivoProjectName enableForTheseProjects{};
    // Optional, so it may stay null; Start checks for that.
    KivoProjectName* thisProject = nullptr;
};

// By the device.
class BehaviourOnPlatform : public KivoBehaviour {
public:
    // Hides kivo::Platform inside this class, so the device's platform needs its full name. None
    // matches no device and All matches each one.
    enum class Platform { Android, IOS, None, All };
    enum class Behaviour { Enable, Disable };
    enum class When { OnStart, OnAwake };
    void Describe(Fields& f) override;
    void Awake() override;
    void Start() override;

private:
    void Apply();
    Platform platform = Platform::Android;
    Behaviour behaviour = Behaviour::Enable;
    When when = When::OnStart;
};
KIVO_ENUM_TABLE(BehaviourOnPlatform::Platform, Android, IOS, None, All)
KIVO_ENUM_TABLE(BehaviourOnPlatform::Behaviour, Enable, Disable)
KIVO_ENUM_TABLE(BehaviourOnPlatform::When, OnStart, OnAwake)

// A group goes that turned out to be empty.
class DisableIfHasNoActiveChildren : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_checkAfterFrames", _checkAfterFrames); }
    void Start() override;

private:
    int _checkAfterFrames = 1;
};

// Others come.
class ActivateAfterStart : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("objectsToWake", objectsToWake); }
    void Start() override;

private:
    std::vector<Ref<SceneObject>> objectsToWake;
};

// The counterpart of ActivateAfterStart for one object, which is a required field.
class EnableAtStart : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_objectToEnable", _objectToEnable).Required(); }
    void Start() override { _objectToEnable->SetActive(true); }

private:
    Ref<SceneObject> _objectToEnable;
};

}
