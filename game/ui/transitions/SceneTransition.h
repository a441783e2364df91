#pragma once
#include "game/ui/transitions/Transition.h"

namespace kivo {

// Changes of scene behind a cover. While one is covering the screen, another request is ignored.
class SceneTransition {
public:
    // Each covers the screen with a colour, or uncovers it.
    struct CanvasColorTransitionType : CanvasColorFadeType {
        CanvasColorTransitionType(FadeType fadeType, Color color, float seconds);
    };
    struct ColorTransitionType : ColorFadeType {
        ColorTransitionType(FadeType fadeType, Color color, float seconds);
    };
    struct FadeTransitionType : ColorTransitionType { // in the colour of the material
        FadeTransitionType(FadeType fadeType, float seconds);
    };

    // A circle closes on the middle. With a canvas, that is seen and heard until the circle opens again.
    class GameTransitionType : public EMTransitionType {
    public:
        static constexpr const char* waitingCanvas = "SceneTransition/TransitionCanvas";

        explicit GameTransitionType(FadeType fadeType, std::string canvasPrefab = {});
        void Fade(Callback<> onDone) override;

    private:
        void FadeCanvas(SceneObject& canvas) const;

        std::string canvasPrefab;
    };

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
