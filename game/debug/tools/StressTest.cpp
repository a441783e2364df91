/*
 * Runs registered pieces of work one after another, each for its share of the time, and logs the
 * iterations and their average length. PreRun must come before Run, because both the progress and
 * the end are measured from the start time it sets.
 */
#include "game/debug/tools/StressTest.h"

namespace kivo {

void StressTest::PreRun() {
    StartTime = Time::RealSinceStart();
}

double StressTest::TimeSinceRunStart() const {
    return Time::RealSinceStart() - StartTime;
}

void StressTest::Run(const OnUpdateProgressHandler& onUpdateProgress) {
    const auto stops = [&](double progress) {
        return onUpdateProgress && onUpdateProgress(static_cast<float>(std::clamp(progress, 0.0, 1.0)));
    };
    if (stops(0))
        return;
    std::int64_t count = 0;
    for (; !IsDone() && !stops(TimeSinceRunStart() / TargetRunTime); ++count)
        RunIteration();
    // Time is checked between iterations only, so the last one can run past the target.
    const double seconds = TimeSinceRunStart();
    Log::Info(
        Format("Ran {0} iterations in {1} seconds ({2} secs/iteration)", count, seconds, count ? seconds / count : 0));
}

std::vector<StressTestUtil::Test>& StressTestUtil::GetTests() {
    // A local static exists from the first call on, so global Offer objects can register before
    // main, whatever file they are in.
    static std::vector<Test> all;
    return all;
}

Routine StressTestUtil::RunAll(double seconds) {
    for (const Test& entry : GetTests()) {
        const std::unique_ptr<StressTest> test = entry.make();
        // 60 seconds and 3 tests give 20 each. No test may be added while this runs, as growing
        // the vector would invalidate the loop.
        test->TargetRunTime = seconds / GetTests().size();
        Log::Info(Format("Running test: {0} - for {1} seconds", entry.name, test->TargetRunTime));
        test->PreRun();
        test->Run();
        Log::Info("Running test DONE: " + entry.name);
        co_await NextFrame();
    }
}

}
