/*
 * Makes scene objects findable in two ways: by a tag, for which Get searches the open scene anew
 * at each call, and by ids, under which KnownAs binds its object in the scene's container.
 */
#include "game/ui/layout/TransformProvider.h"

#include "engine/core/Container.h"
#include "engine/core/World.h"
#include "engine/ui/Button.h"

namespace kivo {

KIVO_COMPONENT(TransformTagMono)
KIVO_COMPONENT(KnownAs)

void TransformTagMono::Describe(Fields& f) {
    f("Tag", Tag);
}

Ref<Transform> TransformProvider::Get(TransformTag tag) const {
    for (const Ref<TransformTagMono>& marked : World::Current().FindAll<TransformTagMono>())
        if (marked->Tag == tag)
            return &marked->GetTransform();
    return nullptr;
}

void KnownAs::Describe(Fields& f) {
    f("ids", ids);
}

void KnownAs::InstallBindings(Container& scene) {
    for (const std::string& id : ids) {
        scene.BindInstance(&Owner(), id);
        scene.BindInstance(&GetTransform(), id);
        // RectTransform and Button are bound only where the object has them.
        if (const Ref<RectTransform> rect = GetComponent<RectTransform>())
            scene.BindInstance(rect.Get(), id);
        if (const Ref<Button> button = GetComponent<Button>())
            scene.BindInstance(button.Get(), id);
    }
}

}
