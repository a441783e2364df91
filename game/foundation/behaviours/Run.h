#pragma once
#include "engine/core/Scheduler.h"

namespace kivo {

using SimpleEvent = Event<>;

// Timed work that belongs to no object and goes on when the scene changes:
//   Run::After(1.5f, [] { … });
// An action that throws ends its run, which is then never done.
class Run : public std::enable_shared_from_this<Run> {
public:
    using Handle = std::shared_ptr<Run>;

    static Handle After(float delay, Callback<> action);         // game time
    static Handle AfterRealtime(float delay, Callback<> action); // real time
    static Handle NextFrame(Callback<> action) { return AfterFrames(1, std::move(action)); }
    static Handle AfterFrames(int frameCount, Callback<> action); // 0 runs it inside this call
    static Handle EachFrame(Callback<> action);                   // from now on
    // Seconds, or frames where a value is 0 or negative: Every(-2, -3, …) starts in two frames and repeats every three.
    static Handle Every(float initialDelay, float delay, Callback<> action);
    static Handle Lerp(float duration, Callback<float> action); // every frame, with what has passed, up to exactly 1
    static Handle OnDelegate(SimpleEvent& event, Callback<> action); // until aborted
    static Handle Routine(kivo::Routine routine);

    bool IsDone() const { return isDone; }
    void Abort() { abort = true; } // what is still to come is skipped; done with the next step
    void AbortAndKill();           // ends at once, and is never done
    RoutineHandle WaitFor();       // for a routine to wait on: co_await Until(run->WaitFor())
    Handle ExecuteWhenDone(Callback<> action);

private:
    struct Steps;
    static Handle Start(Handle run, kivo::Routine steps);

    bool isDone = false, abort = false;
    RoutineHandle action;
};

}
