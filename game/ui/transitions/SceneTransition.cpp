/*
 * Starts changes of scene behind a cover and supplies the covers. The loads all end in
 * LoadSceneCustom, which takes the inProgress flag and hands a load step and two creators to
 * Transition::TransitionScene. The flag and the shared canvas live in TransitionState, a part of
 * the current World, which is how a cover and its reveal, two separate objects, reach the same
 * canvas. IntroFadeOut and AppExitFadeOut play a single effect and leave the flag alone.
 */
#include "game/ui/transitions/SceneTransition.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Material.h"
#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

namespace {

struct TransitionState {
    bool inProgress = false;
    Ref<SceneObject> sharedCanvas; // from the cover of a GameTransitionType to the end of its reveal
};

constexpr char iris[] = "Materials/Iris", fadeColor[] = "Materials/FadeColor";

// A cover starts clear and a reveal starts opaque; After gives the opposite end. The alpha of the
// given colour is overwritten, so {0, 0, 0, 0.5} still goes from 0 to 1 with FadeType::IN.
Color Before(FadeType fadeType, Color color) {
    return color.WithAlpha(fadeType == FadeType::IN ? 0 : 1);
}

Color After(FadeType fadeType, Color color) {
    return color.WithAlpha(fadeType == FadeType::IN ? 1 : 0);
}

// Captures copies, because the creator of the reveal runs only after the load.
Transition::Creator ColorCover(FadeType fadeType, Color color, float seconds) {
    return [=] { return std::make_unique<SceneTransition::CanvasColorTransitionType>(fadeType, color, seconds); };
}

// The reveal starts from onLoaded, which follows here as soon as Scenes::Load returns. A step that
// takes longer must hold on to onLoaded until its scene is ready.
Transition::LoadStep LoadByName(const std::string& sceneName) {
    return [sceneName](const Callback<>& onLoaded) {
        Scenes::Load(sceneName);
        onLoaded();
    };
}

}

SceneTransition::CanvasColorTransitionType::CanvasColorTransitionType(FadeType fadeType, Color color, float seconds)
    : CanvasColorFadeType(Before(fadeType, color), After(fadeType, color), seconds) {}

SceneTransition::ColorTransitionType::ColorTransitionType(FadeType fadeType, Color color, float seconds)
    : ColorFadeType(Material::Load(fadeColor), Before(fadeType, color), After(fadeType, color), seconds) {}

// The material gives only red, green and blue; its alpha is replaced by Before and After.
SceneTransition::FadeTransitionType::FadeTransitionType(FadeType fadeType, float seconds)
    : ColorTransitionType(fadeType, Material::Load(fadeColor)->GetColor("_Color"), seconds) {}

SceneTransition::GameTransitionType::GameTransitionType(FadeType fadeType, std::string canvasPrefab)
    : EMTransitionType(Material::Load(iris), fadeType, 0.4f)
    , canvasPrefab(std::move(canvasPrefab)) {}

void SceneTransition::GameTransitionType::Fade(Callback<> onDone) {
    EMTransitionType::Fade(std::move(onDone));
    // Without a canvas the mask is all there is, as in AppExitFadeOut.
    if (canvasPrefab.empty())
        return;
    // A reference, so that a new canvas is kept in the state. The reveal finds it there and fades
    // out the one that the cover brought in.
    Ref<SceneObject>& canvas = World::Current().Part<TransitionState>().sharedCanvas;
    if (!canvas) {
        canvas = Scenes::Project().Instantiate(canvasPrefab);
        // It has to outlive the load between cover and reveal.
        canvas->KeepAcrossScenes();
    }
    FadeCanvas(*canvas);
}

void SceneTransition::GameTransitionType::FadeCanvas(SceneObject& canvas) const {
    const Ref<CanvasGroup> group = canvas.GetComponent<CanvasGroup>();
    const Ref<AudioSource> sound = canvas.GetComponent<AudioSource>();
    // A mask of 0.4 seconds gives the canvas 0.32. Fading in, it starts after 0.01; fading out, it
    // first waits 0.08, so that it ends together with the sound at 0.08 + 0.32 = 0.4.
    const float volume = sound->volume, seconds = 0.8f * fadeSeconds;
    if (fadeType == FadeType::IN) {
        sound->volume = 0;
        sound->Play();
        Tween::Volume(sound, volume, fadeSeconds);
        Tween::Fade(group, 1, seconds).From(0.0f).Delay(0.01f);
        Run::After(0.03f, [] { SoundManager2D::playOneShotSound(AudioClip::Load("Sounds/DialogFadeIn")); });
        return;
    }
    // The callback holds the sound and the volume itself, since the effect object may be gone by
    // then. The volume goes back up only after Stop, so nothing is heard of it.
    Tween::Volume(sound, 0, fadeSeconds).OnComplete([sound, volume] {
        sound->Stop();
        sound->volume = volume;
    });
    Tween::Fade(group, 0, seconds).Delay(fadeSeconds - seconds);
    Run::NextFrame([] { SoundManager2D::playOneShotSound(AudioClip::Load("Sounds/DialogFadeOut")); });
}

void SceneTransition::Preload() {
    Templates::Load("SceneTransition/TransitionCanvasColor");
    Templates::Load(GameTransitionType::waitingCanvas);
    Material::Load(iris);
    Material::Load(fadeColor);
}

void SceneTransition::ColorLoadScene(const std::string& sceneName, Color color, float seconds) {
    ColorLoadSceneCustom(LoadByName(sceneName), color, seconds);
}

void SceneTransition::ColorLoadSceneCustom(Transition::LoadStep load, Color color, float seconds) {
    LoadSceneCustom(std::move(load), ColorCover(FadeType::IN, color, seconds),
                    ColorCover(FadeType::OUT, color, seconds));
}

void SceneTransition::LoadScene(const std::string& sceneName, Transition::Creator cover, Transition::Creator reveal) {
    LoadSceneCustom(LoadByName(sceneName), std::move(cover), std::move(reveal));
}

void SceneTransition::LoadSceneCustom(Transition::LoadStep load, Transition::Creator cover,
                                      Transition::Creator reveal) {
    // Reads and sets the flag in one step. The first request finds false and goes on; one that
    // finds true is dropped, not queued, and its load step never runs.
    if (std::exchange(World::Current().Part<TransitionState>().inProgress, true))
        return;
    const auto covered = [load = std::move(load)](Callback<> onLoaded) {
        // Cleared once the screen is covered and before the load, so a new request is accepted
        // from here on, even during the reveal.
        World::Current().Part<TransitionState>().inProgress = false;
        load(std::move(onLoaded));
    };
    Transition::TransitionScene(covered, std::move(cover), std::move(reveal), [] {
        // Only a GameTransitionType with a canvas fills this; after plain colours there is nothing
        // to destroy.
        if (const Ref<SceneObject> canvas = World::Current().Part<TransitionState>().sharedCanvas)
            canvas->Destroy();
    });
}

void SceneTransition::IntroFadeOut(Color color, float seconds, Callback<> onDone) {
    ColorTransitionType(FadeType::OUT, color, seconds).Fade(std::move(onDone));
}

void SceneTransition::AppExitFadeOut(Callback<> onDone) {
    GameTransitionType mask(FadeType::IN);
    // Has to be set before Fade, which copies it. It is called while the mask still covers the
    // screen, whereas onDone would come after the cover is removed.
    mask.OnDoneBefore = std::move(onDone);
    mask.Fade({});
}

}
