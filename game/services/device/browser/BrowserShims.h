#pragma once
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// The browser's first scene: waits a little for the social network, then opens the menu.
class WebGLFacebookInit : public KivoBehaviour {
public:
    void Awake() override;
    void Update() override;
};

// What the page around the game may call.
class WebGLExternalAPIHandler : public Component {
public:
    void Describe(Fields& f) override { f("ToggleFullscreen", &WebGLExternalAPIHandler::ToggleFullscreen); }
    void ToggleFullscreen();
};

// A button for the settings, on systems with windows.
class FullscreenToggle : public KivoBehaviour, public PointerDownHandler {
public:
    static bool IsOffered();

    void Describe(Fields& f) override;
    void Awake() override;
    void Update() override;
    void OnPointerDown(PointerEvent& event) override;

private:
    void Refresh();

    Ref<Image> iconImage;
    std::shared_ptr<Sprite> enterFullscreen, exitFullscreen;
    bool fullscreen = false;
};

}
