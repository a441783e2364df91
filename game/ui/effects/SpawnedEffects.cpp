/*
 * Shows short-lived things: fireworks at random points of the screen and small texts that drift
 * and fade. A routine makes the fireworks, and each copy is set to be destroyed after a fixed
 * time. Texts come from a pool that is made at the first use: Take prepares one, the caller places
 * it, and Animate moves it from there and hands it back at the end.
 */
#include "game/ui/effects/SpawnedEffects.h"
#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(FireworksSpawner)
KIVO_COMPONENT(BrieflyShownText)

void FireworksSpawner::Describe(Fields& f) {
    f("firework", firework).Required()("intervalTime", intervalTime)("winCamera", winCamera).Required();
    f("autoStartSpawning", autoStartSpawning)("StartSpawning", &FireworksSpawner::StartSpawning);
    f("StopSpawning", &FireworksSpawner::StopSpawning);
}

void FireworksSpawner::Start() {
    if (autoStartSpawning)
        StartSpawning();
}

void FireworksSpawner::StartSpawning() {
    // Stopping first keeps a single routine going, however often this is called, also when the
    // component has started by itself.
    StopSpawning();
    spawnRoutine = StartRoutine(Spawn());
}

Routine FireworksSpawner::Spawn() {
    for (;;) {
        SpawnOne();
        // The wait is drawn anew each round: an intervalTime of 3 gives 2 to 4 seconds, 3 on
        // average.
        co_await Seconds(intervalTime * Random::Shared().Range(2.0f / 3, 4.0f / 3));
    }
}

void FireworksSpawner::SpawnOne() {
    constexpr float distance = 10, lifetime = 5;
    const Ref<SceneObject> copy = container->Instantiate(firework.Path(), &GetTransform());
    copy->SetLayer("WinAnimation");
    for (const Ref<Transform>& child : copy->GetTransform().Children())
        child->Owner().SetLayer("WinAnimation");
    Random& random = Random::Shared();
    const Vec2 place(random.Value() * static_cast<float>(Screen::Width()),
                     random.Value() * static_cast<float>(Screen::Height()));
    // The third coordinate is the depth in front of winCamera, so the fireworks spread over the
    // picture at one depth.
    copy->GetTransform().SetPosition(winCamera->ScreenToWorld(Vec3(place, distance)));
    copy->DestroyAfter(lifetime);
}

// --- short texts

void BrieflyShownText::OnDestroy() {
    if (_sceneObjectPool)
        _sceneObjectPool->CleanupAll();
}

Ref<SceneObject> BrieflyShownText::Take(const std::string& text) {
    if (!_sceneObjectPool)
        _sceneObjectPool.emplace(
            SceneObjectPool::InstantiationFromPrefabInResources("UI/BrieflyShownText", *container));
    const Ref<SceneObject> taken = _sceneObjectPool->Get();
    // Animate switches a finished text off before returning it, so a reused one has to be switched
    // on again.
    taken->SetActive(true);
    RectTransform& place = taken->GetRect();
    place.SetParent(&GetTransform(), false);
    place.SetLocalEuler(Vec3(0));
    place.SetLocalScale(Vec3(1));
    taken->GetComponentInChildren<Text>()->SetText(text);
    return taken;
}

void BrieflyShownText::ShowWorldPos(const std::string& text, Vec2 targetWorldPos) {
    const Ref<SceneObject> shown = Take(text);
    // The target has no depth of its own, so the text takes the parent's z, or 0 without a parent.
    const Transform* parent = GetTransform().Parent();
    shown->GetTransform().SetPosition(Vec3(targetWorldPos, parent ? parent->Position().z : 0));
    Animate(shown);
}

void BrieflyShownText::ShowScreenPos(const std::string& text, Vec2 targetScreenPos) {
    const Ref<SceneObject> shown = Take(text);
    const Vec2 place = RectTransformUtils::ScreenPointToLocalPointInRectangle(GetRect(), targetScreenPos);
    shown->GetTransform().SetLocalPosition(Vec3(place, 0));
    Animate(shown);
}

void BrieflyShownText::Animate(const Ref<SceneObject>& shown) {
    const Ref<RectTransform> rect(&shown->GetRect());
    const Ref<CanvasGroup> group = shown->GetComponent<CanvasGroup>();
    // Tweens left on a reused text would write to the same position, scale and alpha as the new
    // ones.
    Tween::Kill(rect);
    Tween::Kill(group);

    // Several at one point scatter, most to the sides.
    constexpr float spread = 60;
    Random& random = Random::Shared();
    // One draw bounds both directions: 0.5 puts the text 30 units to the left or right and at most
    // 15 up or down.
    const float out = random.Value();
    const Vec2 start =
        rect->AnchoredPosition() + spread * Vec2(random.Below(2) ? out : -out, random.Range(-out / 2, out / 2));
    rect->SetAnchoredPosition(start);
    // It fades in and grows for 0.2 seconds. The second move then takes 0.15, but the fade and the
    // shrinking beside it take 0.36, so the text is busy for 0.56 in all.
    group->alpha = 0;
    Tween::Sequence()
        .Append(Tween::AnchoredPosition(rect, start - Vec2(0, 24), 0.2f).Ease(Ease::InSine))
        .Join(Tween::Fade(group, 1, 0.2f).Ease(Ease::InSine))
        .Join(Tween::Scale(rect, 1.2f, 0.2f).Ease(Ease::InSine))
        .Append(Tween::AnchoredPosition(rect, start - Vec2(0, 48), 0.15f).Ease(Ease::OutSine))
        .Join(Tween::Fade(group, 0, 0.36f).Ease(Ease::OutSine))
        .Join(Tween::Scale(rect, 1, 0.36f).Ease(Ease::OutSine))
        .LinkTo(*rect)
        .OnComplete(this, [this, shown] {
            // Only here does the text go back to the pool, once the longest tween is over;
            // earlier, another call could take it while it still moves.
            shown->SetActive(false);
            _sceneObjectPool->CleanUp(shown);
        });
}

}
