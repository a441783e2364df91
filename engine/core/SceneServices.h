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

}
