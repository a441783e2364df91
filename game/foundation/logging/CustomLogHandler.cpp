/*
 * Filters log lines from Inject until the handler is destroyed. Passes looks for each of the
 * noises inside the line and remembers its full text in seen, so repeats are recognised by their
 * exact wording; the answer false drops the line. A first line about event systems goes on as an
 * error that lists where they are.
 */
#include "game/foundation/logging/CustomLogHandler.h"
#include "engine/core/MainThread.h"
#include "engine/core/World.h"
#include "game/foundation/helpers/Geometry.h"

namespace kivo {

namespace {

enum class Noise { Once, Never };

constexpr std::pair<std::string_view, Noise> noises[] = {
    {"doesn't have _Stencil property", Noise::Once},
    {"event systems in the scene. Please ensure there is always exactly one event system in the scene", Noise::Once},
    {"Resolve of invalid GC handle. The handle is from a previous domain. The resolve operation is skipped",
     Noise::Never},
};
constexpr std::size_t mostSeen = 1024;

// Which they are says more than how many.
std::string EventSystems() {
    std::string paths;
    // The world is walked only on the main thread; elsewhere the list stays empty.
    if (World::Exists() && MainThread::IsCurrent())
        World::Current().VisitAll(true, [&](const SceneObject& object) {
            for (const Ref<Component>& component : object.Components())
                if (component && component->Type().name == "EventSystem")
                    paths += (paths.empty() ? "" : ", ") +
                        TransformPrintingExtensions::GetHierarchyLocation(object.GetTransform());
            return true;
        });
    return "Event systems: " + paths;
}

}

void CustomLogHandler::Inject(Container&) {
    Log::SetFilter([this](LogLine& line) { return Passes(line); });
}
CustomLogHandler::~CustomLogHandler() {
    // The filter holds this, so it must not outlive the handler.
    Log::SetFilter({});
}

bool CustomLogHandler::Passes(LogLine& line) {
    if (line.type == LogType::Exception)
        return true;
    for (const auto& [part, noise] : noises) {
        if (line.text.find(part) == std::string::npos)
            continue;
        {
            std::lock_guard guard(lock);
            // Bounds the memory; after that a line of the Once kind can come through again.
            if (seen.size() >= mostSeen)
                seen.clear();
            if (!seen.insert(line.text).second || noise == Noise::Never)
                return false;
        }
        // The guard is gone by now, so other threads can log during the walk through the world.
        if (part.starts_with("event systems")) {
            line.type = LogType::Error;
            line.text = EventSystems();
        }
    }
    return true;
}

}
