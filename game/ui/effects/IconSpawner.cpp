/*
 * Sends copies of an icon across a canvas of its own, which is made at the first call, survives
 * scene changes and is destroyed with this component. Each call builds one sequence holding the
 * tweens of all its copies. Overlapping calls share activeIconCount, so the canvas goes dark only
 * when the last copy of any of them has arrived.
 */
#include "game/ui/effects/IconSpawner.h"
#include "engine/core/Container.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(IconSpawner)

Canvas& IconSpawner::SpawnerCanvas() {
    if (!canvasObject) {
        canvasObject = container->Instantiate("IconSpawnerCanvas");
        canvasObject->KeepAcrossScenes();
        spawnerCanvas = canvasObject->GetComponentInChildren<Canvas>(true);
    }
    return *spawnerCanvas;
}

void IconSpawner::OnDestroy() {
    if (canvasObject)
        canvasObject->Destroy();
}

void IconSpawner::SpawnIcon(const Ref<SceneObject>& icon, Vec3 fromScreenSpace, Vec3 toScreenSpace, float duration,
                            int count, Callback<Ref<SceneObject>> OnDestroyIcon, Callback<> OnDestroyLastIcon) {
    SpawnerCanvas().SetEnabled(true);
    const TweenSequence flight = Tween::Sequence().LinkTo(*this);
    for (int i = 0; i < count; ++i) {
        // Divided by count, so the last copy starts before SpawnTime is over: 5 icons in 0.5 start
        // at 0, 0.1, 0.2, 0.3 and 0.4.
        const float start = SpawnTime * static_cast<float>(i) / static_cast<float>(count);
        const Ref<SceneObject> copy = container->Instantiate(icon, &canvasObject->GetTransform());
        Transform& place = copy->GetTransform();
        copy->SetLayer(canvasObject->Layer(), true);
        place.SetPosition(fromScreenSpace); // an overlay's world is the window
        place.SetLocalEuler({0, 0, Random::Shared().Range(-MaxRotation, MaxRotation)});
        place.SetLocalScale(Vec3(0));
        ++activeIconCount;

        const float quarter = duration * 0.25f;
        flight.Insert(0, Tween::Scale(place, 1, std::max(start - 0.01f, 0.0f)).Ease(Ease::InOutCubic));
        flight.Insert(start, Tween::Move(place, toScreenSpace, duration).Ease(Ease::InOutCubic));
        flight.Insert(start, Tween::Scale(place, 1.8f, std::max(quarter - 0.01f, 0.0f)).Ease(Ease::OutCubic));
        // With a duration of 1 the copy swells until start + 0.24, holds its size, and shrinks
        // from start + 0.75 to start + 1, just when the move ends.
        flight.Insert(start + 3 * quarter,
                      Tween::Scale(place, 0, quarter).Ease(Ease::InCubic).OnComplete(this, [this, copy, OnDestroyIcon] {
                          OnDestroyIcon(copy);
                          if (--activeIconCount == 0)
                              spawnerCanvas->SetEnabled(false);
                          copy->DestroyAfter(DestroyAfter);
                      }));
    }
    flight.Unscaled().OnComplete(std::move(OnDestroyLastIcon));
}

}
