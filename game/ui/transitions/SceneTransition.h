#pragma once
#include "game/ui/transitions/Transition.h"

namespace kivo {

// Changes of scene behind a cover. While one is covering the screen, another request is ignored.
class SceneTransition {
public:
    static void Preload();

    static void Load(const std::string& sceneName) { ColorLoadScene(sceneName, black, standardSeconds); }
    static void LoadCustom(Transition::LoadStep load) { ColorLoadSceneCustom(std::move(load), black, standardSeconds); }
    static void ColorLoadScene(const std::string& sceneName, Color color, float seconds);
    static void ColorLoadSceneCustom(Transition::LoadStep load, Color color, float seconds);
    static void LoadScene(const std::string& sceneName, Transition::Creator cover, Transition::Creator reveal);
    static void LoadSceneCustom(Transition::LoadStep load, Transition::Creator cover, Transition::Creator reveal);

    static void IntroFadeOut(Color color, float seconds, Callback<> onDone);
    static void AppExitFadeOut(Callback<> onDone); // called when the screen is covered

private:
    static constexpr Color black{0, 0, 0, 1};
    static constexpr float standardSeconds = 0.15f;
};

}
