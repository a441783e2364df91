/*
 * Keeps a soft and a hard time for each id and drains those of the one running timer on every
 * Tick. Other code steers it by id and follows it through events. Listeners may call back into the
 * clock, so state is changed before they are told.
 */
#include "game/table/timers/TimeoutMultiClock.h"
#include "engine/core/Time.h"

namespace kivo {

void TimeoutMultiClock::Tell(const Event<int, float, float>& event, const Timer& timer) {
    event.RaiseGuarded("turn clock", timer.Id, timer.SoftTimeLeft, timer.HardTimeLeft);
}

void TimeoutMultiClock::SetTimeoutLimits(float soft, float hard) {
    SoftLimit = soft;
    HardLimit = hard;
}

void TimeoutMultiClock::AddTimer(int id) {
    if (TryGetTimer(id))
        throw std::logic_error("Id already taken.");
    timers.push_back({id, SoftLimit, HardLimit});
}

TimeoutMultiClock::Timer* TimeoutMultiClock::TryGetTimer(int id) {
    const auto found = std::find_if(timers.begin(), timers.end(), [&](const Timer& timer) { return timer.Id == id; });
    return found == timers.end() ? nullptr : &*found;
}

TimeoutMultiClock::Timer& TimeoutMultiClock::GetTimer(int id) {
    if (Timer* timer = TryGetTimer(id))
        return *timer;
    throw std::logic_error("No timer with id: " + std::to_string(id));
}

void TimeoutMultiClock::StartTimer(int id) {
    const Timer& timer = GetTimer(id);
    // The lookup above throws for an unknown id before the current timer is stopped.
    StopTimer();
    running = id;
    Tell(OnTimerStart, timer);
}

void TimeoutMultiClock::StopTimer() {
    // Clearing the id first makes a second stop do nothing.
    if (const auto id = std::exchange(running, std::nullopt))
        Tell(OnTimerStop, GetTimer(*id));
}

void TimeoutMultiClock::SetTimeouts(int id, float soft, float hard) {
    Timer& timer = GetTimer(id);
    timer.SoftTimeLeft = soft;
    timer.HardTimeLeft = hard;
    Tell(OnTimeoutChange, timer);
}

void TimeoutMultiClock::Tick() {
    if (!running)
        return;
    const int id = *running;
    Timer& timer = GetTimer(id);
    const bool wasInHardPhase = timer.SoftTimeouted();
    timer.SoftTimeLeft -= Time::UnscaledDelta();
    if (timer.SoftTimeLeft < 0) { // the rest is taken from the reserve
        // With 0.01 soft seconds left, a frame of 0.03 takes the missing 0.02 from the hard time.
        timer.HardTimeLeft = std::max(0.0f, timer.HardTimeLeft + timer.SoftTimeLeft);
        timer.SoftTimeLeft = 0;
    }
    Tell(OnTimerUpdate, timer);
    // Looked up afresh because listeners of the update may have changed the times. The tick that
    // uses up the soft time reports only that; the hard timeout comes on a later tick at the
    // earliest.
    if (wasInHardPhase && GetTimer(id).HardTimeouted()) {
        StopTimer();
        OnTimeout.RaiseGuarded("turn clock", id, true);
    } else if (!wasInHardPhase && GetTimer(id).SoftTimeouted())
        OnTimeout.RaiseGuarded("turn clock", id, false);
}

}
