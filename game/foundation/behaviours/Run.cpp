/*
 * Each operation makes a Run, gives it to a coroutine in Steps and starts that on the world's
 * scheduler with no owning object. The coroutine looks at the abort flag before it calls the
 * action and sets isDone as its last step. WaitFor and ExecuteWhenDone build on that flag by
 * looking at it once a frame. Abort lets the coroutine come to its own end, while AbortAndKill
 * stops it, so isDone stays false.
 */
#include "game/foundation/behaviours/Run.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <cmath>

namespace kivo {

// The routines behind the operations. They hold their run, so it lives until they end.
struct Run::Steps {
    // Logs the exception and throws it on, which leaves the calling coroutine before its last
    // line, so isDone stays false.
    static void Guarded(const Callback<>& action) {
        try {
            action();
        } catch (const std::exception& problem) {
            LogFailedCall(problem, action.Place());
            throw;
        }
    }

    // A positive value is seconds; others are negated and rounded to frames. So 1.5 waits 1.5
    // seconds and -3 three frames, while -0.4 rounds to 0 and is raised to fewestFrames.
    static Wait Delay(float secondsOrFrames, int fewestFrames) {
        if (secondsOrFrames > 0)
            return Seconds(secondsOrFrames);
        return Frames(std::max(fewestFrames, static_cast<int>(std::nearbyint(-secondsOrFrames))));
    }

    static kivo::Routine Once(Handle run, std::optional<Wait> wait, Callback<> action, bool guarded) {
        if (wait)
            co_await std::move(*wait);
        // Looked at after the wait, so an abort during it still skips the action, and the run is
        // done all the same.
        if (!run->abort && action) {
            if (guarded)
                Guarded(action);
            else
                action();
        }
        run->isDone = true;
    }

    static kivo::Routine Repeated(Handle run, float initialDelay, float delay, Callback<> action) {
        // With 0, or a value such as -0.4 that rounds to no frames, the first action comes before
        // any wait; -2 waits two frames first.
        if (initialDelay > 0 || std::nearbyint(-initialDelay) > 0)
            co_await Delay(initialDelay, 0);
        while (!run->abort && action) {
            Guarded(action);
            // At least one frame passes between two calls. EachFrame relies on this with its delay
            // of 0, where the loop would otherwise have no pause.
            co_await Delay(delay, 1);
        }
        run->isDone = true;
    }

    static kivo::Routine Rising(Handle run, float duration, Callback<float> action) {
        for (float t = 0; t < 1;) {
            // Adds this frame's share of the duration: with 2 seconds and frames of 0.5 the action
            // gets 0.25, 0.5, 0.75 and 1. The cap makes the last value exactly 1, and a duration
            // of 0 or less gives 1 at the first step.
            t = duration > 0 ? std::min(1.0f, t + Time::Delta() / duration) : 1;
            if (!run->abort && action)
                action(t);
            co_await kivo::NextFrame();
        }
        run->isDone = true;
    }

    static kivo::Routine Listening(Handle run, SimpleEvent& event, Callback<> action) {
        {
            // The inner block destroys the subscription before isDone is set. The event is held by
            // reference only, so it must still exist when Watch is called.
            const Subscription subscription = event.Watch(action);
            while (!run->abort && action)
                co_await kivo::NextFrame();
        }
        run->isDone = true;
    }

    static kivo::Routine Nested(Handle run, kivo::Routine routine) {
        co_await std::move(routine);
        run->isDone = true;
    }

    // Looks at isDone alone: after an aborted run the action still follows once that run is done,
    // but after a killed one, or one whose action threw, this keeps waiting.
    static kivo::Routine AfterAnother(Handle run, Handle other, Callback<> action) {
        while (!other->isDone)
            co_await kivo::NextFrame();
        if (!run->abort && action)
            action();
        run->isDone = true;
    }

    static kivo::Routine Waiting(Handle run) {
        while (!run->isDone)
            co_await kivo::NextFrame();
    }
};

static RoutineHandle StartForProgram(Routine steps) {
    return World::Current().GetScheduler().Start(nullptr, std::move(steps));
}

Run::Handle Run::Start(Handle run, kivo::Routine steps) {
    run->action = StartForProgram(std::move(steps));
    return run;
}

Run::Handle Run::After(float delay, Callback<> action) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Once(run, Seconds(delay), std::move(action), true));
}
Run::Handle Run::AfterRealtime(float delay, Callback<> action) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Once(run, RealSeconds(delay), std::move(action), false));
}
Run::Handle Run::AfterFrames(int frameCount, Callback<> action) {
    auto run = std::make_shared<Run>();
    // A count of 0 or less becomes no wait at all, so Once goes straight to the action.
    return Start(
        run,
        Steps::Once(run, frameCount > 0 ? std::optional(Frames(frameCount)) : std::nullopt, std::move(action), true));
}
Run::Handle Run::EachFrame(Callback<> action) {
    return Every(0, 0, std::move(action));
}
Run::Handle Run::Every(float initialDelay, float delay, Callback<> action) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Repeated(run, initialDelay, delay, std::move(action)));
}
Run::Handle Run::Lerp(float duration, Callback<float> action) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Rising(run, duration, std::move(action)));
}
Run::Handle Run::OnDelegate(SimpleEvent& event, Callback<> action) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Listening(run, event, std::move(action)));
}
Run::Handle Run::Routine(kivo::Routine routine) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::Nested(run, std::move(routine)));
}

void Run::AbortAndKill() {
    abort = true;
    action.Stop();
}

RoutineHandle Run::WaitFor() {
    // shared_from_this needs a Run that a shared_ptr owns, as the static operations make it.
    return StartForProgram(Steps::Waiting(shared_from_this()));
}

Run::Handle Run::ExecuteWhenDone(Callback<> next) {
    auto run = std::make_shared<Run>();
    return Start(run, Steps::AfterAnother(run, shared_from_this(), std::move(next)));
}

}
