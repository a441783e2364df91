/*
 * Links the settings service to the mixer and the frame rate: Injected applies the settings once,
 * and each change reported afterwards applies them all again.
 */
#pragma once
#include "engine/core/Container.h"

namespace kivo {

class SettingsService;
class GameAudioMixerGroupsData;
class IFrameRateControl;

// Makes the player's switches count: volumes, frame rate, smooth edges.
class SettingsHandler : public Mortal {
public:
    void Inject(Container& c) { c(settingsService, audioMixerGroupsData, frameRateControl); }
    // Uses the pointers that Inject fills in, so it has to run after it.
    void Injected();

private:
    void SettingsService_OnSettingsChanged() { handleChanges(false); }
    void handleChanges(bool initialize);

    SettingsService* settingsService = nullptr;
    GameAudioMixerGroupsData* audioMixerGroupsData = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
};

}
