#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Flies copies of an icon from one point of the window to another, above everything else.
class IconSpawner : public KivoBehaviour {
public:
    void Inject(Container& c) override { container = &c; }
    void OnDestroy() override;

    void SpawnIcon(const Ref<SceneObject>& icon, Vec3 fromScreenSpace, Vec3 toScreenSpace, float duration, int count,
                   Callback<Ref<SceneObject>> OnDestroyIcon = {}, Callback<> OnDestroyLastIcon = {});

    float SpawnTime = 0.5f; // over which the icons of one call start
    float DestroyAfter = 1;
    float MaxRotation = 15; // degrees

private:
    Canvas& SpawnerCanvas();
    class Container* container = nullptr;
    Ref<SceneObject> canvasObject;
    Ref<Canvas> spawnerCanvas;
    int activeIconCount = 0;
};

}
