#pragma once
#include "engine/draw/Particles.h"
#include "game/foundation/behaviours/SceneObjectPool.h"

namespace kivo {

// Fireworks at random places of the window, for great moments.
class FireworksSpawner : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;
    void StartSpawning();
    void StopSpawning() { spawnRoutine.Stop(); } // what is in the air plays on

private:
    Routine Spawn();
    void SpawnOne();
    Container* container = nullptr;
    TemplatePath firework;
    float intervalTime = 1; // seconds between two, a third more or less
    Ref<Camera> winCamera;
    bool autoStartSpawning = true;
    RoutineHandle spawnRoutine;
};

// A short text that pops up at a point, sinks and fades: "+1".
class BrieflyShownText : public KivoBehaviour {
public:
    void Inject(Container& c) override { container = &c; }
    void OnDestroy() override;
    void ShowWorldPos(const std::string& text, Vec2 targetWorldPos);
    void ShowScreenPos(const std::string& text, Vec2 targetScreenPos);

private:
    Ref<SceneObject> Take(const std::string& text);
    void Animate(const Ref<SceneObject>& shown);
    Container* container = nullptr;
    std::optional<SceneObjectPool> _sceneObjectPool;
};

}
