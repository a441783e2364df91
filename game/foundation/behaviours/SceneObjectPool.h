#pragma once
#include "engine/core/Container.h"
#include "engine/core/Templates.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Hands out copies of a template and takes them back. Who takes one shows it, who gives it back hides it.
class SceneObjectPool {
public:
    using Strategy = std::function<Ref<SceneObject>()>; // makes a new object

    // Injected copies of a template, below a parent if one is given.
    static Strategy InstantiationFromPrefab(Ref<SceneObject> prefab, Container& instantiator, Transform* root = nullptr);
    static Strategy InstantiationFromPrefabInResources(const std::string& resPath, Container& instantiator);

    explicit SceneObjectPool(Strategy strategy)
        : instantiate(std::move(strategy)) {}

    Ref<SceneObject> Get();
    void CleanUp(const Ref<SceneObject>& object); // takes back what is in use, and nothing else
    void CleanupAll();                            // destroys all

private:
    Strategy instantiate;
    std::vector<Ref<SceneObject>> ready, used;
};

// A pool for a template named by its path.
class SceneObjectPoolComponent : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("resPath", resPath); }
    void Inject(Container& c) override { container = &c; }
    void Start() override;
    void OnDestroy() override;

    std::optional<SceneObjectPool> Pool;

private:
    std::string resPath;
    Container* container = nullptr;
};

}
