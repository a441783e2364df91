#include "engine/core/SceneServices.h"
#include "game/debug/console/DebugConsoleEnabler.h"

namespace kivo::install {

void Debug(Container& project) {
    project.Bind<DebugConsoleLog>().Eager();
    project.Bind<DebugConsoleEnabler>().As<IDebugConsole>();
}

}
