/*
 * Three bases that let code reach behaviours by type, with their records held as parts of the
 * current world and not in static variables. The first finds or creates its instance on request,
 * the second enters itself in Awake, and the third follows enabling and disabling. T must be the
 * class that derives from the base, as the casts rely on it. A derived class that overrides one of
 * the hooks used here has to call the base's version, or the record goes wrong.
 */
#pragma once
#include "engine/core/World.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// One for the whole program: found in the scene or made when first asked for, and kept across scenes. Once it is
// destroyed, or the program quits, no other is made.
template <class T> class KivoBehaviourSingleton : public KivoBehaviour {
public:
    static Ref<T> Instance() {
        if (!World::Exists())
            return {};
        // The flag only stops a new one from being made: after a quit notice, an instance that
        // still lives is returned as before.
        if (!Current().destroyed)
            InitializeInstance();
        return Current().instance ? Current().instance : Ref<T>();
    }
    static bool HasInstance() { return World::Exists() && Current().instance; }
    static void InitializeInstance() {
        if (Current().instance)
            return;
        // One that a scene already holds is preferred, with the settings it has there.
        Ref<T> found = World::Current().Find<T>();
        if (!found)
            found = SceneObject::Create(ComponentType::Of<T>().name)->template AddComponent<T>();
        found->Owner().KeepAcrossScenes();
        Current().instance = found;
    }

    void OnDestroy() override {
        // Goes on if this is the recorded instance or no living one is recorded. So destroying one
        // that was never asked for also bars a later one.
        if (Current().instance.Raw() != this && Current().instance) // a second one that a scene brought along
            return;
        Current().destroyed = true;
        Current().instance = nullptr;
    }
    void OnApplicationQuit() override { Current().destroyed = true; }

private:
    struct State {
        Ref<T> instance;
        bool destroyed = false;
    };
    static State& Current() { return World::Current().Part<State>(); }
};

// One in each scene; with several, the newest.
template <class T> class KivoBehaviourSceneSingleton : public KivoBehaviour {
public:
    static Ref<T> Instance() { return World::Exists() ? Current().instance : Ref<T>(); }

    void Awake() override {
        Ref<T>& instance = Current().instance;
        // Logged but not refused: the newer one takes the place.
        if (instance)
            Log::Error("Scene contains more than one object with " + ComponentType::Of<T>().name + " - " +
                       instance->Name() + " " + Name());
        instance = static_cast<T*>(this);
    }
    void OnDestroy() override {
        // An older one that was replaced leaves the newer one's entry alone.
        if (Current().instance.Raw() == this)
            Current().instance = nullptr;
    }

private:
    struct State {
        Ref<T> instance;
    };
    static State& Current() { return World::Current().Part<State>(); }
};

// Knows all its enabled instances, in no particular order.
template <class T> class KivoBehaviourList : public KivoBehaviour {
public:
    static const std::vector<T*>& All() { return World::Current().Part<std::vector<T*>>(); }
    static std::vector<T*> GetNearby(const Vec3& pos, float distance) { return GetNearbySq(pos, distance * distance); }
    static std::vector<T*> GetNearbySq(const Vec3& pos, float distanceSq) {
        std::vector<T*> near;
        for (T* one : All()) {
            const Vec3 way = one->GetTransform().Position() - pos;
            // Compares squares, which saves the root, and includes the edge: for a distance of 5,
            // an offset of (3, 4, 0) gives 25 and counts.
            if (glm::dot(way, way) <= distanceSq)
                near.push_back(one);
        }
        return near;
    }

    // This changes the vector that All refers to, so a loop over All mustn't enable or disable
    // instances; GetNearby returns a copy that can be walked meanwhile.
    void OnEnable() override { World::Current().Part<std::vector<T*>>().push_back(static_cast<T*>(this)); }
    void OnDisable() override {
        auto& all = World::Current().Part<std::vector<T*>>();
        // The last entry fills the gap, so nothing else moves: A, B, C without A becomes C, B.
        const auto place = std::find(all.begin(), all.end(), static_cast<T*>(this));
        if (place == all.end())
            return;
        *place = all.back();
        all.pop_back();
    }
};

}
