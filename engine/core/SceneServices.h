#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Binds something to the container of every scene, before the scene's own installers. A feature that has such services
// offers one of these to the program's container:  project.Bind<FriendsInstaller>().As<SceneServices>();
class SceneServices {
public:
    virtual ~SceneServices() = default;
    virtual void InstallBindings(Container& scene) = 0;
};

// The same in a line, for every scene or for the one of that name.
void ForEveryScene(Container& project, std::function<void(Container& scene)> install);
void ForScene(Container& project, std::string name, std::function<void(Container& scene)> install);

}
