#pragma once
#include "engine/core/Callback.h"

#include <coroutine>
#include <exception>

namespace kivo {

class Component;

enum class Clock { Scaled, Real };

// A handle to a delayed call. Dropping it changes nothing; stopping one that has run is harmless.
class DelayedCall {
public:
    void Stop();
    bool IsPending() const;

private:
    friend class Scheduler;
    struct State;
    std::shared_ptr<State> state;
};

// A sequence of steps over several frames. The first step runs inside StartRoutine.
//   Routine Blink() { for (;;) { light->SetActive(true); co_await Seconds(0.5f); … } }
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { problem = std::current_exception(); }

        std::function<bool()> ready; // asked once a frame, in the phase that the wait names
        bool endOfFrame = false;
        Handle nested; // a routine that this one waits for
        std::exception_ptr problem;
    };

    explicit Routine(Handle handle)
        : handle(handle) {}
    Routine(Routine&& other) noexcept
        : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle)
            handle.destroy();
    }

    // co_await another routine: runs it step by step inside this one; its exception comes out here.
    auto operator co_await() && {
        struct Await {
            Routine inner;
            bool await_ready() { return false; }
            void await_suspend(Handle outer) { outer.promise().nested = inner.handle; }
            void await_resume() {
                if (inner.handle.promise().problem)
                    std::rethrow_exception(inner.handle.promise().problem);
            }
        };
        return Await{std::move(*this)};
    }

private:
    friend class Scheduler;
    Handle handle;
};

class RoutineHandle {
public:
    void Stop();
    bool IsRunning() const;

private:
    friend class Scheduler;
    struct State;
    std::shared_ptr<State> state;
};

struct Wait {
    std::function<bool()> ready;
    bool endOfFrame = false;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) {
        routine.promise().ready = std::move(ready);
        routine.promise().endOfFrame = endOfFrame;
    }
    void await_resume() const {}
};

Wait NextFrame();
Wait Frames(int count);
Wait Seconds(float scaled);
Wait RealSeconds(float seconds);
Wait EndOfFrame(); // after drawing
// GCC 12 ends twice what a lambda written inside a co_await copies. Let it refer to the routine's own variables, or
// give it a name first.
template <class Condition>
requires std::is_invocable_r_v<bool, Condition&> Wait Until(Condition&& condition) {
    static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                  "give this condition a name before the co_await");
    return {std::function<bool()>(std::forward<Condition>(condition))};
}
Wait Until(RoutineHandle other);

// Runs what is due. Owned by the World.
class Scheduler {
public:
    Scheduler();
    ~Scheduler();

    // Without an owner the call belongs to the whole program and outlives scenes.
    DelayedCall After(Component* owner, float seconds, Clock clock, Callback<> action);
    DelayedCall AfterFrames(Component* owner, int frames, Callback<> action);
    DelayedCall AtEndOfFrame(Component* owner, Callback<> action);
    RoutineHandle Start(Component* owner, Routine routine);

    void StopAllOf(const Component* owner);
    void Step();       // the frame's routines and delayed calls
    void EndOfFrame(); // those that wait for the picture
    void Clear();

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}
