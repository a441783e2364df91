/*
 * Binds the basic services for stored data, frame rate, audio and settings. The two audio objects
 * come from assets, and their load calls run during installation, not at first use.
 */
#include "game/app/Features.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/SettingsHandler.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"

void kivo::features::Foundation(Container& project) {
    project.Bind<LocalStatsService>();
    project.Bind<SettingsService>();
    // Bound with its interfaces because others, such as RequireNeighbours, ask for an interface
    // and not for the class.
    project.Bind<FrameRateControl>().WithInterfaces();
    project.Bind<TouchFrameRateController>().OnNewObject().Eager();
    project.Bind<GameAudioMixerGroupsData>().From(
        Asset::Load<GameAudioMixerGroupsData>("Audio/GameAudioMixerGroupsData"));
    project.Bind<InGameAudioPlayer>().WithInterfaces().From(
        Asset::Load<InGameAudioPlayer>(InGameAudioPlayer::resource));
    project.Bind<SettingsHandler>().Eager();
}
