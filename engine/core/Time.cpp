#include "engine/core/Time.h"

#include <chrono>
#include <ctime>

namespace kivo {

namespace {

using Steady = std::chrono::steady_clock;
constexpr std::int64_t unixEpoch = 621355968000000000; // ticks from year 1 to 1970

struct State {
    double now = 0, unscaledNow = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::int64_t frame = 0;
    int targetRate = 60;
    Steady::time_point start = Steady::now();
    bool manual = false;
    double manualReal = 0;
    std::int64_t manualUtc = 0;
} state;

std::int64_t DeviceUtc() {
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    return unixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(since).count() / 100;
}

}

double Time::Now() {
    return state.now;
}
float Time::Delta() {
    return state.delta;
}
double Time::UnscaledNow() {
    return state.unscaledNow;
}
float Time::UnscaledDelta() {
    return state.unscaledDelta;
}
double Time::RealSinceStart() {
    return state.manual ? state.manualReal : std::chrono::duration<double>(Steady::now() - state.start).count();
}
std::int64_t Time::Frame() {
    return state.frame;
}
float Time::Scale() {
    return state.scale;
}
void Time::SetScale(float scale) {
    state.scale = scale < 0 ? 0 : scale;
}
int Time::TargetFrameRate() {
    return state.targetRate;
}
void Time::SetTargetFrameRate(int frames) {
    state.targetRate = frames;
}

std::int64_t Time::UtcTicks() {
    return state.manual ? state.manualUtc : DeviceUtc();
}
std::int64_t Time::LocalTicks() {
    const std::int64_t utc = UtcTicks();
    const std::time_t seconds = (utc - unixEpoch) / ticksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return utc + local.tm_gmtoff * ticksPerSecond;
}

void Time::UseManualClock() {
    state.manualReal = RealSinceStart();
    state.manualUtc = UtcTicks();
    state.manual = true;
}
void Time::Advance(double seconds) {
    state.manualReal += seconds;
    state.manualUtc += static_cast<std::int64_t>(seconds * ticksPerSecond);
}
void Time::SetUtc(std::int64_t ticks) {
    state.manualUtc = ticks;
}
void Time::UseRealClock() {
    state.manual = false;
}

void Time::BeginFrame(float realDelta) {
    // A pause of the whole program must not tear the game forward.
    constexpr float longestStep = 1.0f / 3.0f;
    ++state.frame;
    state.unscaledDelta = realDelta;
    state.unscaledNow += realDelta;
    state.delta = (realDelta < longestStep ? realDelta : longestStep) * state.scale;
    state.now += state.delta;
    if (state.manual)
        Advance(realDelta);
}

}
