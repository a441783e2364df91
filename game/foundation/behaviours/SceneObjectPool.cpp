/*
 * Hands out returned objects first and asks the strategy for a new one when none is left. Get puts
 * an object into the used list and CleanUp moves it back to the ready one, so it stands in one
 * list at a time. The component builds its pool in Start, with the container it was injected with,
 * and destroys the pool's objects when it is destroyed itself.
 */
#include "game/foundation/behaviours/SceneObjectPool.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(SceneObjectPoolComponent)

SceneObjectPool::Strategy SceneObjectPool::InstantiationFromPrefab(Ref<SceneObject> prefab, Container& instantiator,
                                                                   Transform* root) {
    // wantsParent tells a parent that has since gone from one that was never given: the first
    // yields no object, the second a copy without a parent. The container is held by reference and
    // must outlive the strategy.
    return [prefab = std::move(prefab), &instantiator, parent = Ref<Transform>(root), wantsParent = root != nullptr] {
        if (!prefab || (wantsParent && !parent))
            return Ref<SceneObject>();
        return instantiator.Instantiate(prefab, parent.Get());
    };
}

SceneObjectPool::Strategy SceneObjectPool::InstantiationFromPrefabInResources(const std::string& resPath,
                                                                              Container& instantiator) {
    const Ref<SceneObject> prefab = Templates::Load(resPath);
    if (!prefab)
        LogUtil::LogError("Prefab was null for res path: " + resPath +
                          ", add it to resources folder - inside externals if possible.");
    return InstantiationFromPrefab(prefab, instantiator);
}

Ref<SceneObject> SceneObjectPool::Get() {
    // Objects may have been destroyed elsewhere while they waited here; dropping them first means
    // the front is a living one.
    std::erase_if(ready, [](const Ref<SceneObject>& object) { return !object; });
    Ref<SceneObject> object;
    if (ready.empty())
        object = instantiate();
    else {
        // The one returned longest ago goes out first: after A and then B come back, A is next.
        object = ready.front();
        ready.erase(ready.begin());
    }
    if (object)
        used.push_back(object);
    return object;
}

void SceneObjectPool::CleanUp(const Ref<SceneObject>& object) {
    // An object returned twice is no longer in use the second time, so it can't enter the ready
    // list twice.
    const auto place = object ? std::find(used.begin(), used.end(), object) : used.end();
    if (place == used.end())
        return;
    used.erase(place);
    ready.push_back(object);
}

void SceneObjectPool::CleanupAll() {
    // The exchange empties each list before its objects are destroyed, so a call back into the
    // pool can't change the vector being walked.
    for (auto* list : {&ready, &used})
        for (const Ref<SceneObject>& object : std::exchange(*list, {}))
            if (object)
                object->Destroy();
}

void SceneObjectPoolComponent::Start() {
    Pool.emplace(SceneObjectPool::InstantiationFromPrefabInResources(resPath, *container));
}
void SceneObjectPoolComponent::OnDestroy() {
    if (Pool)
        Pool->CleanupAll();
}

}
