/*
 * Registers the game's basic services, among them logging, settings, Firebase, audio and frame
 * rate, in the container of the whole project. Scene helpers are handled differently: their
 * bindings are passed on as functions that receive a scene's own container, so they are made there
 * and not in the project's.
 */
#include "engine/core/SceneServices.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/behaviours/RunTillSuccess.h"
#include "game/foundation/behaviours/Smoothouter.h"
#include "game/foundation/configuration/FeatureFlagManager.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/Haptics.h"
#include "game/foundation/device/ScreenSleepController.h"
#include "game/foundation/device/SettingsHandler.h"
#include "game/foundation/helpers/Caches.h"
#include "game/foundation/logging/CustomLogHandler.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/foundation/storage/LocalDataResetter.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/time/KivoApplication.h"

namespace kivo::install {

void Foundation(Container& project) {
    project.Bind<HapticFeedbackUniversal>();
    project.Bind<CustomLogHandler>().Eager();
    project.Bind<FrameRateControl>().WithInterfaces();
    project.Bind<TouchFrameRateController>().OnNewObject().Eager();
    project.Bind<FirebaseInitializer>().Eager();
    project.Bind<FeatureFlagManager>();
    project.Bind<KivoApplication>().OnNewObject().Eager();
    project.Bind<LocalStatsService>().Eager();
    project.Bind<SettingsService>().Eager();
    project.Bind<LocalDataResetter>();
    BindFeatureAuthStates(project);
    project.Bind<RunTillSuccess_Routines>().As<IRunTillSuccess>();
    project.Bind<TicketCache>();
    project.Bind<ScreenSleepController>().Eager();
    // The asset is loaded while this function runs, and that one object is bound. The music
    // components depend on sharing it, because it holds the list of mixer moods in force; with
    // separate copies, one feature's release wouldn't know of another's hold.
    project.Bind<GameAudioMixerGroupsData>().From(
        Asset::Load<GameAudioMixerGroupsData>("Audio/GameAudioMixerGroupsData"));
    project.Bind<InGameAudioPlayer>().WithInterfaces().From(
        Asset::Load<InGameAudioPlayer>(InGameAudioPlayer::resource));
    project.Bind<SettingsHandler>().Eager();

    ForEveryScene(project, [](Container& scene) {
        // PerRequest is set for this binding alone; the two smoothouters below go without it.
        scene.Bind<RoutineContext>().OnNewObject("RoutineSceneContext").PerRequest();
        scene.Bind<OperationSmoothouter>().WithInterfaces().OnNewObject();
        scene.Bind<InstantiationSmoothouter>().WithInterfaces().OnNewObject();
    });
    // The function captures nothing, not even the scene's name, so it stays valid after the loop
    // and Foundation have ended.
    for (const char* wait : {"Authentication", "Game"}) // people watch here without touching anything
        ForScene(project, wait,
                 [](Container& scene) { scene.Bind<ScreenSleepKeepAwakeBehavior>().OnNewObject().Eager(); });
}

}
