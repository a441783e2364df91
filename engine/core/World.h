#pragma once
#include "engine/core/SceneObject.h"

#include <deque>

namespace kivo {

// The steps of a frame, in their order. Engine parts and containers hook into them.
enum class Phase { Input, Tick, Routines, Motion, LateTick, Layout, Draw, EndOfFrame };

// Everything that lives, and the frame that moves it. There is one at a time.
//
// A frame: input and network → Start of what is new → Update, container ticks → routines and delayed calls →
// tweens and clips → LateUpdate, late ticks → layout → drawing → end-of-frame waits → destruction, scene changes.
class World {
public:
    World();
    ~World();
    static World& Current(); // throws without one
    static bool Exists();

    void Step(float realDelta);

    // The action runs every frame in its phase while its owner lives, in the order of hooking.
    void Hook(Phase phase, Callback<> action);
    void AfterThisFrame(Callback<> action); // once, when everything else is done

    Scheduler& GetScheduler() { return scheduler; }

    // Roots of the current scene, then those that outlive scenes.
    const std::vector<Ref<SceneObject>>& Roots() const { return roots; }
    bool VisitAll(bool includeInactive, const std::function<bool(const SceneObject&)>& visitor) const;
    template <class T> Ref<T> Find(bool includeInactive = false) const {
        Ref<T> found;
        VisitAll(includeInactive, [&](const SceneObject& object) { return !(found = object.GetComponent<T>()); });
        return found;
    }
    template <class T> std::vector<Ref<T>> FindAll(bool includeInactive = false) const {
        std::vector<Ref<T>> found;
        VisitAll(includeInactive, [&](const SceneObject& object) {
            for (const Ref<Component>& component : object.Components())
                if (T* fitting = component ? dynamic_cast<T*>(component.Raw()) : nullptr)
                    found.push_back(fitting);
            return true;
        });
        return found;
    }

    // Tells components whose rectangle got another size since the last look. A frame does this before and after layout.
    void ReportRects();

    // A part of the engine that lives as long as this World; made when first asked for.
    template <class T> T& Part() {
        std::shared_ptr<void>& part = parts[typeid(T)];
        if (!part)
            part = std::make_shared<T>();
        return *static_cast<T*>(part.get());
    }

    // Destroys the scene's objects with their hooks; what was kept across scenes stays.
    void ClearScene();

    void Pause(bool paused);
    void Focus(bool focused);
    bool HasFocus() const { return focused; }
    bool IsPaused() const { return paused; }
    void Quit(); // the last hook before the program ends
    void RequestQuit() { quitting = true; }
    bool IsQuitting() const { return quitting; }

private:
    friend class SceneObject;
    friend class Component;
    friend class Transform;
    friend class RectTransform;

    void AddRoot(const Ref<SceneObject>& object);
    void RemoveRoot(const SceneObject& object);
    void Join(Component& component);  // on OnEnable
    void Leave(Component& component); // on OnDisable
    void RunStarts();
    void RunUpdates(std::vector<Component*>& list, int Component::*slot, bool Component::*wanted,
                    void (Component::*hook)(), const char* what);
    void Queue(RectTransform& rect);
    void FlushDestroyed();
    void Run(Phase phase);
    void ForEachComponent(const std::function<void(Component&)>& action);

    std::unordered_map<std::type_index, std::shared_ptr<void>> parts;
    Scheduler scheduler;
    std::vector<Ref<SceneObject>> roots, dying;
    std::vector<const SceneObject*> kept;
    std::vector<Ref<Component>> starting, dyingComponents;
    std::vector<Component*> updating, lateUpdating;
    std::vector<Ref<RectTransform>> changedRects;
    std::vector<std::deque<Callback<>>> hooks; // a hook may add hooks while it runs
    std::vector<Callback<>> onceAtEnd;
    bool quitting = false, focused = true, paused = false;
};

}
