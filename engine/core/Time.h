#pragma once
#include <cstdint>

namespace kivo {

// The program's clocks. Game time can be slowed, frozen and, in tests, stepped by hand.
class Time {
public:
    static double Now();  // scaled game time since the start, as of this frame
    static float Delta(); // scaled length of this frame
    static double UnscaledNow();
    static float UnscaledDelta();
    static double RealSinceStart(); // moves on within a frame
    static std::int64_t Frame();

    static float Scale();
    static void SetScale(float scale);

    // Frames a second that the program aims at; 0 leaves it to the display.
    static int TargetFrameRate();
    static void SetTargetFrameRate(int frames);

    // 100 ns ticks since the first of January of year 1.
    static std::int64_t UtcTicks();
    static std::int64_t LocalTicks();

    // Tests: from now on real time and the calendar move with the frames' lengths alone, by Advance and by SetUtc.
    static void UseManualClock();
    static void Advance(double seconds);
    static void SetUtc(std::int64_t ticks);
    static void UseRealClock();

    static void BeginFrame(float realDelta); // called by the World
    static constexpr std::int64_t ticksPerSecond = 10'000'000;
    static constexpr std::int64_t unixEpoch = 621355968000000000; // the ticks at which 1970 began
};

}
