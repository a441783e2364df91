/*
 * Turns a plain function into a SceneServices binding of the project's container, which is
 * collected and run on the new container each time a scene opens.
 */
#include "engine/core/SceneServices.h"

#include "engine/core/Scenes.h"

namespace kivo {

namespace {

struct SceneServicesOfFunction : SceneServices {
    explicit SceneServicesOfFunction(std::function<void(Container&)> install)
        : install(std::move(install)) {}
    void InstallBindings(Container& scene) override { install(scene); }
    std::function<void(Container&)> install;
};

}

void ForEveryScene(Container& project, std::function<void(Container&)> install) {
    project.Bind<SceneServicesOfFunction>().With(std::move(install)).Only<SceneServices>();
}

void ForScene(Container& project, std::string name, std::function<void(Container&)> install) {
    // The name is compared at install time; Open sets the active name before it asks the services.
    ForEveryScene(project, [name = std::move(name), install = std::move(install)](Container& scene) {
        if (Scenes::ActiveName() == name)
            install(scene);
    });
}

}
