/*
 * Compares the box of each direct child with that of clipTransform and switches a child's whole
 * branch when the answer changes. Update repeats this on even frames, and lastVisibilityState
 * remembers the last answer, so that the costly walk through a branch is left out while nothing
 * changes.
 */
#include "game/ui/earning/ClipChildrenUIElements.h"
#include "engine/core/Time.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Particles.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(ClipChildrenUIElements)

void ClipChildrenUIElements::Update() {
    if (Time::Frame() % 2 == 0)
        Clip();
}

static Bounds BoundsIn(const Mat4& space, const RectTransform& rect) {
    // Starts inside out, so that the first corner replaces both ends.
    Bounds bounds{Vec3(1e9f), Vec3(-1e9f)};
    for (const Vec3& corner : rect.WorldCorners()) {
        const Vec3 place(space * Vec4(corner, 1));
        bounds.min = glm::min(bounds.min, place);
        bounds.max = glm::max(bounds.max, place);
    }
    return bounds;
}

template <class T> static void EnableAll(const SceneObject& branch, bool enabled) {
    for (const Ref<T>& found : branch.GetComponentsInChildren<T>(true))
        found->SetEnabled(enabled);
}

static void ShowBranch(SceneObject& object, bool visible) {
    // The group covers the UI elements of the branch; meshes, sprites, trails and particles are
    // switched one by one below. Particles are paused, so they go on from where they were.
    const Ref<CanvasGroup> group = object.GetOrAddComponent<CanvasGroup>();
    group->alpha = visible ? 1 : 0;
    group->SetInteractable(visible);
    group->blocksRaycasts = visible;
    EnableAll<MeshRenderer>(object, visible);
    EnableAll<SpriteRenderer>(object, visible);
    EnableAll<TrailRenderer>(object, visible);
    for (const Ref<ParticleSystem>& system : object.GetComponentsInChildren<ParticleSystem>(true))
        visible ? system->Play() : system->Pause();
}

void ClipChildrenUIElements::Clip() {
    // Both boxes are measured in the space of the clip rectangle's parent, as their sides can only
    // be compared along the same axes.
    const Mat4 space = clipTransform->Parent() ? clipTransform->Parent()->FromWorld() : Mat4(1);
    Bounds window = BoundsIn(space, *clipTransform);
    // Half on either side: 100 adds 50 in front and 50 behind, for children that stand off the
    // plane.
    window.min.z -= boundsZExpand / 2;
    window.max.z += boundsZExpand / 2;
    for (const Ref<Transform>& child : GetTransform().Children()) {
        // Children have to be RectTransforms; the cast throws for another kind.
        const Bounds bounds = BoundsIn(space, dynamic_cast<const RectTransform&>(*child));
        // Touching counts as visible: with a window from 0 to 300 in x, a child from 300 to 400
        // shows and one from 301 does not.
        const bool visible = glm::all(glm::lessThanEqual(bounds.min, window.max)) &&
            glm::all(glm::greaterThanEqual(bounds.max, window.min));
        // A new child is taken as visible, so ShowBranch first touches it when it is found
        // outside.
        Seen& before = lastVisibilityState.try_emplace(child.Raw(), Seen{child}).first->second;
        if (std::exchange(before.visible, visible) != visible)
            ShowBranch(child->Owner(), visible);
    }
    std::erase_if(lastVisibilityState, [](const auto& entry) { return !entry.second.child; });
}

}
