#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Binds what a scene offers to its container; stands in the scene's file. Runs before anything of the scene is
// injected.
class Installer : public Component {
public:
    virtual void InstallBindings(Container& scene) = 0;
};

// Offers an object or component of the scene under an id: <SceneBinding id="MenuEmailSignInBtn" target="#signIn"/>
class SceneBinding : public Component {
public:
    void Describe(Fields& f) override { f("bindingId", bindingId)("target", target); }
    std::string bindingId;
    Ref<Object> target;
};

// One scene at a time, each with a container of its own below the program's.
class Scenes {
public:
    // Replaces the current scene when this frame is over; the last request of a frame wins. The extra bindings go to
    // the new scene's container. A wrong name is logged and changes nothing.
    static void Load(std::string name, std::function<void(Container&)> extraBindings = {});
    static bool IsLoading();
    static const std::string& ActiveName();
    static std::vector<std::string> Names();

    static Container* Current(); // the scene's container; nothing between two scenes
    static Container& Project(); // lives as long as the World
    static void SetProject(std::unique_ptr<Container> project);
    static Event<>& Changed(); // another scene is active: its objects are awake

    static void Shutdown(); // ends the scene, then the project
};

}
