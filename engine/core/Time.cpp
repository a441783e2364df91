/*
 * Holds the program's clocks in one shared struct. BeginFrame moves the frame times, which then
 * stand still until the next frame. Real time and the calendar come from the device, or from
 * stored values while the manual clock is on.
 */
#include "engine/core/Time.h"

#include <chrono>
#include <ctime>

namespace kivo {

namespace {

using Steady = std::chrono::steady_clock;

struct ClockState {
    double now = 0, unscaledNow = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::int64_t frame = 0;
    int targetRate = 60;
    Steady::time_point start = Steady::now();
    bool manual = false;
    double manualReal = 0;
    std::int64_t manualUtc = 0;
} clocks;

std::int64_t DeviceUtc() {
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    // Nanoseconds to ticks of 100 ns: one second is 1,000,000,000 / 100 = 10,000,000 ticks.
    return Time::unixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(since).count() / 100;
}

}

double Time::Now() {
    return clocks.now;
}
float Time::Delta() {
    return clocks.delta;
}
double Time::UnscaledNow() {
    return clocks.unscaledNow;
}
float Time::UnscaledDelta() {
    return clocks.unscaledDelta;
}
double Time::RealSinceStart() {
    return clocks.manual ? clocks.manualReal : std::chrono::duration<double>(Steady::now() - clocks.start).count();
}
std::int64_t Time::Frame() {
    return clocks.frame;
}
float Time::Scale() {
    return clocks.scale;
}
void Time::SetScale(float scale) {
    clocks.scale = scale < 0 ? 0 : scale;
}
int Time::TargetFrameRate() {
    return clocks.targetRate;
}
void Time::SetTargetFrameRate(int frames) {
    clocks.targetRate = frames;
}

std::int64_t Time::UtcTicks() {
    return clocks.manual ? clocks.manualUtc : DeviceUtc();
}
std::int64_t Time::LocalTicks() {
    const std::int64_t utc = UtcTicks();
    const std::time_t seconds = (utc - unixEpoch) / ticksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is in seconds east of UTC: two hours are 7200 s, or 72,000,000,000 ticks. Adding
    // it to utc keeps the fraction of a second that the division above cut off.
    return utc + local.tm_gmtoff * ticksPerSecond;
}

void Time::UseManualClock() {
    clocks.manualReal = clocks.frame == 0 && !clocks.manual ? 0 : RealSinceStart(); // the same in every run
    clocks.manualUtc = UtcTicks();
    // Set last, because the two lines above must still read the device's clocks when the real
    // clock was running.
    clocks.manual = true;
}
void Time::Advance(double seconds) {
    clocks.manualReal += seconds;
    clocks.manualUtc += static_cast<std::int64_t>(seconds * ticksPerSecond);
}
void Time::SetUtc(std::int64_t ticks) {
    clocks.manualUtc = ticks;
}
void Time::UseRealClock() {
    clocks.manual = false;
}

void Time::BeginFrame(float realDelta) {
    // A pause of the whole program must not tear the game forward.
    constexpr float longestStep = 1.0f / 3.0f;
    ++clocks.frame;
    clocks.unscaledDelta = realDelta;
    clocks.unscaledNow += realDelta;
    // Cut first, then scaled: a frame of 2 s at scale 0.5 gives 1/3 * 0.5, about 0.17 s. The
    // unscaled times and the manual clock take the full 2 s.
    clocks.delta = (realDelta < longestStep ? realDelta : longestStep) * clocks.scale;
    clocks.now += clocks.delta;
    if (clocks.manual)
        Advance(realDelta);
}

}
