/*
 * Swaps the running scene for another one between frames. Load only notes a request, and Open
 * carries out the latest: it loads the template, clears the old objects and container, gathers
 * bindings, then injects and wakes a clone. The order matters, since the container must be
 * complete before injection, and injection must be over before the first object wakes.
 */
#include "engine/core/Scenes.h"
#include "engine/core/SceneServices.h"

namespace kivo {

KIVO_COMPONENT(SceneBinding)

namespace {

struct ScenesState {
    std::unique_ptr<Container> project, scene;
    std::string active;
    bool requested = false;
    std::string wanted;
    std::function<void(Container&)> extraBindings;
} state;
Event<> changed;

void BindScene(Container& container, const SceneObject& root) {
    // Inactive objects count too. Parents are visited first, so an installer higher up binds
    // before those below it.
    root.Visit(true, [&](const SceneObject& object) {
        for (const Ref<Component>& component : object.Components()) {
            if (auto* installer = dynamic_cast<Installer*>(component.Raw()))
                Guard("installing a scene", [&] {
                    // The installer gets its own needs from the project, as the scene's container
                    // is still being filled.
                    state.project->InjectInto(*installer);
                    installer->InstallBindings(container);
                });
            if (auto* binding = dynamic_cast<SceneBinding*>(component.Raw()))
                if (auto* named = dynamic_cast<SceneObject*>(binding->target.Get()))
                    container.BindInstance(named, binding->bindingId);
        }
        return true;
    });
}

void Open() {
    // Cleared first, so that a Load made while this scene is being built shows up as a new request
    // below.
    state.requested = false;
    const std::string name = state.wanted;
    const auto extraBindings = std::exchange(state.extraBindings, nullptr);
    const Ref<SceneObject> original = Templates::Load("Scenes/" + name);
    if (!original)
        return;

    // From here on the old scene is gone; a template that failed to load has already returned and
    // left it running.
    World::Current().ClearScene();
    if (state.scene)
        state.scene->Dispose();
    state.scene = std::make_unique<Container>(&Scenes::Project(), "scene " + name);
    state.active = name;
    if (extraBindings)
        Guard("extra bindings", [&] { extraBindings(*state.scene); });

    for (SceneServices* services : Scenes::Project().GetAll<SceneServices>())
        Guard("services of every scene", [&] { services->InstallBindings(*state.scene); });

    const Ref<SceneObject> root = original->Clone();
    BindScene(*state.scene, *root);
    if (state.requested)
        return Open(); // an installer found that another scene is wanted: this one never wakes
    state.scene->Complete();
    root->InjectAll(*state.scene);
    root->Enter(nullptr);
    state.scene->RunTicks();
    changed.RaiseGuarded("scene changed");
}

}

void Scenes::Load(std::string name, std::function<void(Container&)> extraBindings) {
    if (!Content::Exists("Scenes/" + name, ".xml")) {
        std::string known;
        for (const std::string& each : Names())
            known += " " + each;
        Log::Error("there is no scene " + name + "; there are:" + known);
        return;
    }
    state.wanted = std::move(name);
    state.extraBindings = std::move(extraBindings);
    // Two requests in one frame queue one callback, which opens the second name.
    if (!std::exchange(state.requested, true))
        World::Current().AfterThisFrame(Callback<>([] {
            // False when Open has already served the request itself through its early return.
            if (state.requested)
                Open();
        }));
}

bool Scenes::IsLoading() {
    return state.requested;
}
const std::string& Scenes::ActiveName() {
    return state.active;
}

std::vector<std::string> Scenes::Names() {
    std::vector<std::string> names;
    for (const std::string& resource : Content::List("Scenes", ".xml"))
        names.push_back(resource.substr(resource.rfind('/') + 1));
    return names;
}

Container* Scenes::Current() {
    return state.scene.get();
}

Container& Scenes::Project() {
    if (!state.project)
        SetProject(std::make_unique<Container>());
    return *state.project;
}

void Scenes::SetProject(std::unique_ptr<Container> project) {
    state.project = std::move(project);
}
Event<>& Scenes::Changed() {
    return changed;
}

void Scenes::Shutdown() {
    if (World::Exists())
        World::Current().ClearScene();
    // Objects end before their container, and the scene's container before its parent, the
    // project's.
    if (state.scene)
        state.scene->Dispose();
    state.scene.reset();
    if (state.project)
        state.project->Dispose();
    state.project.reset();
    state = {};
    changed.Clear();
}

}
