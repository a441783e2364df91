#include "game/ui/transitions/SceneTransition.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Material.h"

namespace kivo {

namespace {

struct TransitionState {
    bool inProgress = false;
};

Transition::Creator ColorCover(FadeType fadeType, Color color, float seconds) {
    return [=] { return std::make_unique<ColorFadeType>(fadeType, color, seconds); };
}

Transition::LoadStep LoadByName(const std::string& sceneName) {
    return [sceneName](const Callback<>& onLoaded) {
        Scenes::Load(sceneName);
        onLoaded();
    };
}

}

void SceneTransition::Preload() {
    Templates::Load("SceneTransition/TransitionCanvasColor");
    Material::Load("Materials/Iris");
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
    if (std::exchange(World::Current().Part<TransitionState>().inProgress, true))
        return;
    const auto covered = [load = std::move(load)](Callback<> onLoaded) {
        World::Current().Part<TransitionState>().inProgress = false;
        load(std::move(onLoaded));
    };
    Transition::TransitionScene(covered, std::move(cover), std::move(reveal));
}

void SceneTransition::IntroFadeOut(Color color, float seconds, Callback<> onDone) {
    ColorFadeType(FadeType::OUT, color, seconds).Fade(std::move(onDone));
}

void SceneTransition::AppExitFadeOut(Callback<> onDone) {
    EMTransitionType mask(FadeType::IN, 0.4f);
    mask.OnDoneBefore = std::move(onDone);
    mask.Fade({});
}

}
