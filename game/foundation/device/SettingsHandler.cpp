/*
 * Carries the player's settings over to edge smoothing, mixer volumes and frame rates. Injected
 * subscribes to changes and applies the current settings once; later changes run the same method
 * with a slower fade.
 */
#include "game/foundation/device/SettingsHandler.h"
#include "engine/draw/Renderer.h"
#include "engine/phone/Device.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/storage/SettingsService.h"

namespace kivo {

void SettingsHandler::Injected() {
    settingsService->OnSettingsChanged.Subscribe(this, &SettingsHandler::SettingsService_OnSettingsChanged);
    handleChanges(true);
}

void SettingsHandler::handleChanges(bool initialize) {
    const Settings& settings = settingsService->Settings();
    if (Renderer::Exists())
        Renderer::Current().SetSamples(settings.LowPowerMode ? 0 : Device::Current().IsMobilePlatform() ? 2 : 4);

    // At the start the volumes jump almost at once; a switch flipped later fades over 0.3 seconds.
    const float seconds = initialize ? 0.02f : 0.3f;
    const auto fade = [&](const char* volume, bool isOn) {
        audioMixerGroupsData->MasterMixer->FadeExposedLevel(volume, isOn ? 0 : AudioMixer::silence, seconds);
    };
    fade("MusicVolume", settings.MenuMusicEnabled);
    fade("SFXVolume", settings.SoundFXEnabled);
    // This level goes silent only when music and effects are both off.
    fade("AllWithoutAudioRecordingVolume", settings.MenuMusicEnabled || settings.SoundFXEnabled);

    if (settings.LowPowerMode)
        frameRateControl->SetConfig(15, 30);
    else
        frameRateControl->SetConfig(30, 60);
}

}
