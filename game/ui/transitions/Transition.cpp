/*
 * Plays the effects that cover and uncover the screen and chains them around a load. Each Fade
 * puts up its own cover image, moves its colour or its mask, and ends in Remove, which takes the
 * image down and then calls onDone. TransitionScene builds its chain from these callbacks. It lets
 * go of each effect object as soon as Fade returns, so the callbacks hold copies of what they need
 * and must not use the object.
 */
#include "game/ui/transitions/Transition.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/draw/Material.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

KIVO_COMPONENT(EMTransition)

Ref<Image> TransitionBase::CreateCover() {
    const Ref<SceneObject> canvas = Scenes::Project().Instantiate("SceneTransition/TransitionCanvasColor");
    canvas->KeepAcrossScenes();
    return canvas->GetComponentInChildren<Image>();
}

void TransitionBase::AfterFrameDelay(Callback<> action) {
    Run::AfterFrames(2, std::move(action));
}

void TransitionBase::Remove(const Ref<Image>& cover, Callback<> onDone) {
    AfterFrameDelay([cover, onDone] {
        // This destroys the image's parent, so the image has to sit directly below the root of the
        // canvas. onDone follows in the same call, so a reveal started from it has its own cover
        // up in the same frame.
        cover->Owner().Parent()->Destroy();
        onDone();
    });
}

void ColorFadeType::Dress(Image& cover) {
    cover.SetMaterial(material);
}

void CanvasColorFadeType::Fade(Callback<> onDone) {
    const Ref<Image> cover = CreateCover();
    Dress(*cover);
    // Set before the delay, so that a reveal hides the screen during the frames of waiting too.
    cover->SetColor(colorStart);
    AfterFrameDelay([cover, onDone, end = colorEnd, seconds = fadeSeconds] {
        Tween::Color(cover, end, seconds).OnComplete([cover, onDone] { Remove(cover, onDone); });
    });
}

void EMTransitionType::Fade(Callback<> onDone) {
    const Ref<Image> cover = CreateCover();
    cover->SetMaterial(material);
    const Ref<EMTransition> mask = cover->Owner().AddComponent<EMTransition>();
    mask->duration = fadeSeconds;
    // Closing takes "_Cutoff" from 1 to 0, opening from 0 to 1.
    mask->curve = fadeType == FadeType::IN ? Curve::EaseInOut(0, 1, 1, 0) : Curve::EaseInOut(0, 0, 1, 1);
    mask->OnTransitionComplete.Add([image = cover.Get(), onDone, before = OnDoneBefore] {
        before();
        Remove(image, onDone);
    });
    mask->Play();
}

void EMTransition::Describe(Fields& f) {
    f("playOnAwake", playOnAwake)("pingPong", pingPong)("curve", curve)("duration", duration);
}

void EMTransition::Start() {
    if (playOnAwake)
        Play();
}

void EMTransition::Play() {
    const Ref<Image> image = GetComponent<Image>();
    // A copy, so that moving "_Cutoff" leaves the loaded material as it was for others that use
    // it.
    const std::shared_ptr<Material> material = image->GetMaterial()->Clone();
    image->SetMaterial(material);
    // Animate waits a frame before its first value, so the starting end is shown at once, rounded
    // to 0 or 1.
    material->SetFloat("_Cutoff", curve.Evaluate(0) > 0.5f ? 1 : 0);
    // Otherwise an earlier run would go on and raise its own OnTransitionComplete.
    StopRoutines();
    StartRoutine(Animate(material));
    if (!pingPong)
        OnTransitionStart.Raise();
}

Routine EMTransition::Animate(std::shared_ptr<Material> material) {
    for (bool backwards = false;; backwards = !backwards) {
        // With a duration of 0 this is the only wait in a round, and a ping-pong would never yield
        // without it.
        co_await NextFrame();
        for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
            // At 0.1 of 0.4 seconds the curve is read at 0.25 forwards and at 0.75 backwards.
            material->SetFloat("_Cutoff", curve.Evaluate(backwards ? 1 - elapsed / duration : elapsed / duration));
            co_await NextFrame();
        }
        // The loop stops short of the end, so the exact last value is set here.
        material->SetFloat("_Cutoff", curve.Evaluate(backwards ? 0 : 1));
        if (!pingPong)
            break;
    }
    OnTransitionComplete.Raise();
}

void Transition::TransitionScene(LoadStep load, Creator cover, Creator reveal, Callback<> onTransitionComplete) {
    cover()->Fade([=] { load([=] { reveal()->Fade(onTransitionComplete); }); });
}

void Transition::LoadScene(std::string sceneName, Creator cover, Creator reveal, Callback<> onTransitionComplete,
                           Callback<> onBeforeLoadLevel) {
    const auto load = [sceneName, onBeforeLoadLevel](const Callback<>& onLoaded) {
        onBeforeLoadLevel();
        Scenes::Load(sceneName);
        onLoaded();
    };
    TransitionScene(load, std::move(cover), std::move(reveal), std::move(onTransitionComplete));
}

}
