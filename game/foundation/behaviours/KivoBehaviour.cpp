/*
 * Delayed calls pass through one wrapper here, which catches what the action throws and logs it
 * with the place the callback carries, before the engine's timers in Component get them. Real-time
 * and frame calls with a wait of 0 or less skip the timer and run the wrapped action inside the
 * call. TryRun does the like for a block that runs at once, and also tells the crash report and an
 * optional handler.
 */
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "engine/core/TypeText.h"
#include "game/foundation/logging/CrashReport.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(RoutineContext)
KIVO_COMPONENT(LookupTag)

void LogFailedCall(const std::exception& problem, const std::source_location& where) {
    Log::Error(Format("[{0} - {1}] Exception at line {2}.", MemberName(where), where.file_name(), where.line()), where);
    Log::Exception(problem, {}, where);
}

static Callback<> Guarded(Callback<> action) {
    // Read before the move below takes the action away. The wrapper gets the same place, so a log
    // names the line that asked for the call and not this function.
    const std::source_location where = action.Place();
    return Callback<>(
        [action = std::move(action)] {
            try {
                // Thrown inside the try, so an empty action is logged when the call comes due and
                // doesn't reach the caller.
                if (!action)
                    throw std::invalid_argument("a delayed call without an action");
                action();
            } catch (const std::exception& problem) {
                LogFailedCall(problem, action.Place());
            }
        },
        where);
}

DelayedCall KivoBehaviour::RunAfter(float secs, Callback<> action) {
    return Component::RunAfter(secs, Guarded(std::move(action)));
}

DelayedCall KivoBehaviour::RunAfterIndependent(float secs, Callback<> action) {
    if (secs > 0)
        return Component::RunAfterRealTime(secs, Guarded(std::move(action)));
    Guarded(std::move(action))();
    // Nothing is left to wait for, so the handle is an empty one.
    return {};
}

DelayedCall KivoBehaviour::RunAfterFrames(int frames, Callback<> action) {
    if (frames > 0)
        return Component::RunAfterFrames(frames, Guarded(std::move(action)));
    Guarded(std::move(action))();
    return {};
}

DelayedCall KivoBehaviour::RunAtFrameEnd(Callback<> action) {
    return Component::RunAtEndOfFrame(Guarded(std::move(action)));
}

KivoRun::KivoRunException::KivoRunException(std::string_view nameTag, const std::exception& inner)
    : std::runtime_error(std::string(nameTag) + " - " + TypeText(typeid(inner)) + " - " + inner.what()) {}

void KivoRun::TryRun(std::string_view exceptionPrefix, const std::function<void()>& exec,
                     const std::function<void(const std::exception&)>& exceptionThrown, std::source_location where) {
    try {
        exec();
    } catch (const std::exception& problem) {
        CrashReport::Log("Exception while TryRun - " + std::string(exceptionPrefix));
        // The handler below stands outside the try, so what it throws itself goes on to the caller
        // of TryRun.
        LogUtil::LogException(KivoRunException(exceptionPrefix, problem), {"Exception occured", where});
        if (exceptionThrown)
            exceptionThrown(problem);
    }
}

}
