#pragma once
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/content/WebContentLoaderDisk.h"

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

// A browser has no disk: content stays in memory.
class WebContentLoaderDiskWebGL : public IWebContentLoaderDisk {
public:
    void Inject(Container& c) { c(webContentLoader); }
    void PreloadContent(std::string_view) override {}
    void LoadContent(std::string_view URL, Listener onComplete, float timeoutSecs, bool delayOneFrame) override;
    void DeleteCacheOfUrl(std::string_view, const Test&) override {}
    bool IsLoading(std::string_view URL) override { return webContentLoader->IsLoading(URL); }

private:
    WebContentLoader* webContentLoader = nullptr;
};

}
