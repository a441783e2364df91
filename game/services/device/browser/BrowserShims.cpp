/*
 * Ties the game's start and its fullscreen mode to the page or window it runs in. One component
 * starts the social network, polls it in Update and loads the main menu once it is initialized or
 * after five seconds. The other two flip the window between windowed and full screen. The button
 * also compares its remembered mode with the window on each update, so its icon follows changes
 * made elsewhere.
 */
#include "game/services/device/browser/BrowserShims.h"

#include "engine/core/Scenes.h"
#include "engine/draw/Window.h"
#include "engine/phone/Phone.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(WebGLFacebookInit)
KIVO_COMPONENT(WebGLExternalAPIHandler)
KIVO_COMPONENT(FullscreenToggle)

void WebGLFacebookInit::Awake() {
    SocialNetwork& network = Phone::Current().socialNetwork;
    LogUtil::Log("FB.IsInitialized: {0}, FB.IsLoggedIn: {1}, frame {2}", network.IsInitialized(), network.IsLoggedIn(),
                 Time::Frame());
    network.Start([] {});
    RunAfter(5, [] {
        LogUtil::LogWarning("WebGLFacebookInit FB.Init didn't work out in 5 secs, proceeding to main menu.");
        Scenes::Load("MainMenu");
    });
}

void WebGLFacebookInit::Update() {
    const bool started = Phone::Current().socialNetwork.IsInitialized();
    LogUtil::Log("FB.IsInitialized state: {0}", started);
    if (started)
        Scenes::Load("MainMenu");
}

void WebGLExternalAPIHandler::ToggleFullscreen() {
    Window::SetFullscreen(!Window::IsFullscreen());
}

bool FullscreenToggle::IsOffered() {
    const Platform platform = Device::Current().platform;
    return platform == Platform::Browser || platform == Platform::Windows || platform == Platform::MacOS;
}

void FullscreenToggle::Describe(Fields& f) {
    f("iconImage", iconImage).Required()("enterFullscreen", enterFullscreen)("exitFullscreen", exitFullscreen);
}

void FullscreenToggle::Awake() {
    if (!IsOffered())
        return SetActive(false);
    PlayButtonSoundOnClick::Preload();
    Refresh();
}

void FullscreenToggle::Update() {
    if (fullscreen != Window::IsFullscreen())
        Refresh();
}

void FullscreenToggle::Refresh() {
    // The mode is stored first, because Update compares it with the window and would otherwise
    // refresh again and again.
    fullscreen = Window::IsFullscreen();
    const auto& icon = fullscreen ? exitFullscreen : enterFullscreen;
    iconImage->SetSprite(icon);
    // The two sprites are not marked as required, so a missing one hides the image.
    iconImage->SetEnabled(icon != nullptr);
}

void FullscreenToggle::OnPointerDown(PointerEvent&) {
    // The icon is left alone here: Update sees the new mode and calls Refresh.
    Window::SetFullscreen(!Window::IsFullscreen());
    PlayButtonSoundOnClick::PlaySound();
}

}
