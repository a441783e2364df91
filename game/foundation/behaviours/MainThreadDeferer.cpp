/*
 * Runs a guarded task at once if that is allowed, the caller is on the main thread and a world
 * exists, and otherwise posts it to the main thread.
 */
#include "game/foundation/behaviours/MainThreadDeferer.h"
#include "engine/core/World.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

void MainThreadDeferer::CallOnEngineThread(std::string_view nameTag, std::function<void()> task,
                                           bool allowInstantExecution, std::source_location where) {
    if (allowInstantExecution && MainThread::IsCurrent() && World::Exists())
        return KivoRun::TryRun(nameTag, task, {}, where);
    // The tag becomes a string of its own, since the text behind the view may be gone when the
    // task runs.
    const auto guarded = [tag = std::string(nameTag), task = std::move(task), where] {
        KivoRun::TryRun(tag, task, {}, where);
    };
    if (!MainThread::Post(guarded, where))
        Log::Warning("Avoid CallOnEngineThread after destroy.", where);
}

}
