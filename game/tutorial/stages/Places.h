#pragma once
#include "engine/ui/Canvas.h"
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

// Finds something when its step begins; what a step points at often doesn't exist before.
template <class T> using Provider = std::function<T(Container&)>;

// What the scene offers under an id: the thing itself, or a part of an object that a SceneBinding offers whole.
template <class T> Ref<T> Named(Container& scene, const std::string& id) {
    if (T* bound = scene.TryGet<T>(id))
        return bound;
    if (const SceneObject* object = scene.TryGet<SceneObject>(id)) {
        if constexpr (std::is_base_of_v<Transform, T>) {
            if (T* place = dynamic_cast<T*>(&object->GetTransform()))
                return place;
        } else if (const Ref<T> part = object->GetComponent<T>())
            return part;
    }
    return scene.Get<T>(id); // which says what is missing
}

// What a step directs the eye to: nothing in particular, a point of the screen in pixels, or the middle of an element.
class ScreenTarget {
public:
    static ScreenTarget None() { return {}; }
    static ScreenTarget At(Vec2 screenPos) {
        return Found([=](Container&) { return screenPos; });
    }
    static ScreenTarget Found(Provider<Vec2> screenPos) { return ScreenTarget(std::move(screenPos)); }
    static ScreenTarget Element(Provider<Ref<RectTransform>> element);
    static ScreenTarget Bound(std::string id); // the rectangle that the scene offers under this id

    explicit operator bool() const { return place != nullptr; }
    Vec2 Place(Container& scene) const { return place(scene); }

private:
    ScreenTarget() = default;
    explicit ScreenTarget(Provider<Vec2> place)
        : place(std::move(place)) {}
    Provider<Vec2> place;
};

}
