#include "engine/core/SceneServices.h"
#include "engine/phone/Device.h"
#include "game/debug/console/DebugConsoleEnabler.h"
#include "game/debug/tools/CollectionEditorVerifier.h"
#include "game/debug/tools/GameExceptionReporter.h"
#include "game/debug/tools/MemoryUsageTracker.h"
#include "game/debug/tools/ScreenshotCapture.h"
#include "game/debug/tools/SimTimeManager.h"
#include "game/player/inventory/items/Collectable.h"

namespace kivo::install {

void Debug(Container& project) {
    const kivo::Device& device = kivo::Device::Current();
    project.Bind<DebugConsoleLog>().Eager();
    project.Bind<DebugConsoleEnabler>().As<IDebugConsole>();

    project.Bind<SimTimeManager>().OnNewObject().Eager();
    project.Bind<MemoryUsageTracker>().OnNewObject().Eager();
    if (MemoryUsageTracker::IsDataValid())
        ForEveryScene(project, [](Container& scene) {
            scene.Bind<MemoryUsageTrackerDisplay>().FromTemplate("MemoryUsageTrackerDisplay").Eager();
        });
    if (device.isDebugBuild)
        project.Bind<ScreenshotCapture>();
    if (device.isDebugBuild && device.isEditor)
        for (const char* id : CollectionIds::All)
            project.Bind<CollectionEditorVerifier>().With(std::string(id)).WithId(id);
    ForScene(project, "Game", [](Container& scene) { scene.Bind<GameExceptionReporter>(); });
}

}
