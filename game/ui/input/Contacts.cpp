/*
 * Compares boxes once per frame and reports which objects have begun or ceased to overlap.
 * BoxCollider2D lists its enabled instances; EnterTrigger2D tests its own box against them in
 * LateUpdate and compares the result with the set kept from the last comparison. It needs a
 * BoxCollider2D on the same object.
 */
#include "game/ui/input/Contacts.h"

namespace kivo {

KIVO_COMPONENT(BoxCollider2D)
KIVO_COMPONENT(EnterTrigger2D)

Rect BoxCollider2D::WorldBounds() const {
    // Starts inside out, so the first corner sets both limits. A turned box gets its upright
    // surround: a 1 by 1 box at 45 degrees measures about 1.41 each way.
    Vec2 low(1e30f), high(-1e30f);
    for (const Vec2 corner : {Vec2(-0.5f), Vec2(-0.5f, 0.5f), Vec2(0.5f), Vec2(0.5f, -0.5f)}) {
        const Vec2 point(GetTransform().TransformPoint(Vec3(offset + corner * size, 0)));
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low, high - low};
}

void EnterTrigger2D::LateUpdate() {
    if (OnEnterTrigger2D.IsEmpty() && OnExitTrigger2D.IsEmpty())
        return;
    const Rect own = GetComponent<BoxCollider2D>()->WorldBounds();
    std::vector<Ref<SceneObject>> now;
    for (const BoxCollider2D* other : BoxCollider2D::All()) {
        // Boxes that merely touch at an edge do not count, as the comparisons are strict.
        const Rect box = other->WorldBounds();
        if (&other->Owner() != &Owner() && glm::all(glm::lessThan(box.min, own.Max())) &&
            glm::all(glm::lessThan(own.min, box.Max())))
            now.emplace_back(&other->Owner());
    }
    const std::vector<Ref<SceneObject>> before = std::exchange(inside, now);
    const auto tell = [&](const auto& event, const auto& those, const auto& without) {
        // What is in one list but not in the other has changed. Empty references are passed over,
        // without an event.
        for (const Ref<SceneObject>& object : those)
            if (object && std::find(without.begin(), without.end(), object) == without.end())
                event.RaiseGuarded("contact", &Owner(), object);
    };
    tell(OnEnterTrigger2D, now, before);
    tell(OnExitTrigger2D, before, now);
}

}
