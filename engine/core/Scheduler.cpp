/*
 * Runs delayed calls and coroutines in two phases of a frame: Step, then EndOfFrame for what waits
 * for the picture. Handles and lists share one State per call or routine, so stopping marks that
 * State, and a later pass over the list takes it off. An owner that was destroyed ends its calls
 * and routines the next time the lists are walked. Within a phase routines go before delayed
 * calls, so a waiting routine sees what a call changed in a later phase.
 */
#include "engine/core/Scheduler.h"
#include "engine/core/Component.h"
#include "engine/core/Time.h"

#include <algorithm>

namespace kivo {

struct DelayedCall::State {
    Ref<Component> owner;
    // Tells a call that never had an owner, and may run, from one whose owner is gone: both read
    // owner as null.
    bool owned = false;
    Clock clock = Clock::Scaled;
    double due = 0;
    std::int64_t frame = 0; // not before this one
    bool endOfFrame = false, pending = true;
    Callback<> action;

    // The owner may hold this call's handle: what is over must not hold the owner in turn.
    void LetGo() {
        owner = nullptr;
        action = nullptr;
    }
};

void DelayedCall::Stop() {
    if (state)
        state->pending = false;
}
bool DelayedCall::IsPending() const {
    return state && state->pending;
}

struct RoutineHandle::State {
    Ref<Component> owner;
    bool owned = false, stopped = false, stepping = false;
    std::optional<Routine> routine;
};

void RoutineHandle::Stop() {
    if (!state)
        return;
    // A routine may stop itself. Its coroutine frame can't be destroyed while it runs, so Advance
    // does that once the step is over.
    state->stopped = true;
    if (!state->stepping)
        state->routine.reset();
}
bool RoutineHandle::IsRunning() const {
    return state && !state->stopped && state->routine;
}

Wait NextFrame() {
    return Frames(1);
}
Wait Frames(int count) {
    // In frame 10, Frames(3) passes in frame 13; the count starts when the Wait is made.
    return {[frame = Time::Frame() + count] { return Time::Frame() >= frame; }};
}
Wait Seconds(float seconds) {
    // The frame test makes even Seconds(0) wait until the next frame.
    return {
        [due = Time::Now() + seconds, frame = Time::Frame()] { return Time::Frame() > frame && Time::Now() >= due; }};
}
Wait RealSeconds(float seconds) {
    return {[due = Time::RealSinceStart() + seconds, frame = Time::Frame()] {
        return Time::Frame() > frame && Time::RealSinceStart() >= due;
    }};
}
Wait EndOfFrame() {
    // Ready at once, but asked only in the end phase. A loop on it still takes one turn per frame,
    // as StepRoutines visits a routine once.
    return {[] { return true; }, true};
}
Wait Until(RoutineHandle other) {
    return {[other = std::move(other)] { return !other.IsRunning(); }};
}

struct Scheduler::Impl {
    using Call = std::shared_ptr<DelayedCall::State>;
    using Run = std::shared_ptr<RoutineHandle::State>;
    std::vector<Call> calls, due;
    std::vector<Run> routines;

    DelayedCall Add(Component* owner, DelayedCall::State state) {
        state.owner = owner;
        state.owned = owner != nullptr;
        DelayedCall handle;
        handle.state = std::make_shared<DelayedCall::State>(std::move(state));
        calls.push_back(handle.state);
        return handle;
    }

    void RunDue(bool endOfFrame) {
        const double now = Time::Now(), real = Time::RealSinceStart();
        due.clear();
        // Due calls are collected first, because an action may add to this list; what it adds
        // waits for a later pass.
        for (const Call& call : calls) {
            if (call->owned && !call->owner)
                call->pending = false;
            if (!call->pending || call->endOfFrame != endOfFrame || Time::Frame() < call->frame)
                continue;
            if ((call->clock == Clock::Real ? real : now) >= call->due)
                due.push_back(call);
        }
        // Calls of one clock run in the order in which they fell due.
        for (std::size_t i = 1; i < due.size(); ++i)
            for (std::size_t k = i; k > 0 && due[k]->clock == due[k - 1]->clock && due[k]->due < due[k - 1]->due; --k)
                std::swap(due[k], due[k - 1]);
        for (std::size_t i = 0; i < due.size(); ++i) {
            const Call call = due[i];
            // Checked again, as an action before it may have stopped this call or destroyed its
            // owner. The call counts as over before it runs, so IsPending is false inside its own
            // action.
            if (!std::exchange(call->pending, false) || (call->owned && !call->owner))
                continue;
            call->action.Run("delayed call");
        }
        due.clear();
        std::erase_if(calls, [](const Call& call) {
            if (!call->pending)
                call->LetGo();
            return !call->pending;
        });
    }

    // Runs a routine up to its next wait.
    static void Advance(RoutineHandle::State& run) {
        run.stepping = true;
        while (!run.stopped) {
            // Goes down to the innermost routine, the one that can go on; outer is the one
            // directly waiting for it.
            Routine::Handle outer, inner = run.routine->handle;
            while (inner.promise().nested)
                outer = std::exchange(inner, inner.promise().nested);
            inner.promise().ready = nullptr;
            inner.resume();
            // A finished inner routine hands back to its waiter in the same step, a newly awaited
            // one is started at once, and a plain wait leaves the loop.
            if (inner.done()) {
                if (outer) {
                    outer.promise().nested = nullptr;
                    continue; // back into the waiting routine, which sees the inner one's exception
                }
                run.stopped = true;
                if (auto problem = inner.promise().problem)
                    Guard("routine", [&] { std::rethrow_exception(problem); });
            } else if (!inner.promise().nested)
                break;
        }
        run.stepping = false;
        if (run.stopped)
            run.routine.reset();
    }

    void StepRoutines(bool endOfFrame) {
        // Routines started meanwhile lie beyond count; Start has already given them their first
        // step.
        for (std::size_t i = 0, count = routines.size(); i < count; ++i) {
            const Run run = routines[i];
            if (run->owned && !run->owner) {
                run->stopped = true;
                run->routine.reset();
            }
            if (run->stopped || !run->routine)
                continue;
            Routine::Handle inner = run->routine->handle;
            while (inner.promise().nested)
                inner = inner.promise().nested;
            if (inner.promise().endOfFrame != endOfFrame)
                continue;
            bool ready = false;
            // A missing condition counts as ready; one that throws ends the routine.
            if (!Guard("a routine's condition", [&] { ready = !inner.promise().ready || inner.promise().ready(); })) {
                run->stopped = true;
                run->routine.reset();
            } else if (ready)
                Advance(*run);
        }
        std::erase_if(routines, [](const Run& run) {
            const bool over = run->stopped && !run->stepping;
            if (over)
                run->owner = nullptr;
            return over;
        });
    }
};

Scheduler::Scheduler()
    : impl(std::make_unique<Impl>()) {}
Scheduler::~Scheduler() = default;

DelayedCall Scheduler::After(Component* owner, float seconds, Clock clock, Callback<> action) {
    DelayedCall::State state;
    state.clock = clock;
    state.due = (clock == Clock::Real ? Time::RealSinceStart() : Time::Now()) + seconds;
    state.frame = Time::Frame() + 1;
    state.action = std::move(action);
    return impl->Add(owner, std::move(state));
}

DelayedCall Scheduler::AfterFrames(Component* owner, int frames, Callback<> action) {
    DelayedCall::State state;
    state.frame = Time::Frame() + frames;
    state.action = std::move(action);
    return impl->Add(owner, std::move(state));
}

DelayedCall Scheduler::AtEndOfFrame(Component* owner, Callback<> action) {
    DelayedCall::State state;
    // The frame stays 0, so the call can run at the end of this very frame.
    state.endOfFrame = true;
    state.action = std::move(action);
    return impl->Add(owner, std::move(state));
}

RoutineHandle Scheduler::Start(Component* owner, Routine routine) {
    RoutineHandle handle;
    if (owner && !owner->IsActiveAndEnabled()) {
        Log::Warning("a routine of an inactive object was not started");
        return handle;
    }
    handle.state = std::make_shared<RoutineHandle::State>();
    handle.state->owner = owner;
    handle.state->owned = owner != nullptr;
    handle.state->routine.emplace(std::move(routine));
    // Listed before its first step, so that StopAllOf finds it even when called from that step.
    impl->routines.push_back(handle.state);
    Impl::Advance(*handle.state);
    return handle;
}

// Marks and frees, but leaves the entries in the lists, since an action or routine may call this
// while they are being walked.
void Scheduler::StopAllOf(const Component* owner) {
    for (const auto& call : impl->calls)
        if (call->owned && call->owner.Raw() == owner)
            call->pending = false;
    for (const auto& run : impl->routines)
        if (run->owned && run->owner.Raw() == owner) {
            run->stopped = true;
            if (!run->stepping)
                run->routine.reset();
        }
}

void Scheduler::Step() {
    impl->StepRoutines(false);
    impl->RunDue(false);
}

void Scheduler::EndOfFrame() {
    impl->StepRoutines(true);
    impl->RunDue(true);
}

void Scheduler::Clear() {
    // The lists are emptied before anything is let go, so that code run by a destructor finds no
    // half-cleared list.
    for (const auto& call : std::exchange(impl->calls, {})) {
        call->pending = false;
        call->LetGo();
    }
    // A routine may be held by what it holds itself; ending it breaks the ring.
    for (const auto& run : std::exchange(impl->routines, {})) {
        run->stopped = true;
        run->owner = nullptr;
        if (!run->stepping)
            run->routine.reset();
    }
}

}
