#pragma once
#include "engine/core/Scheduler.h"

namespace kivo {

// Repeats one piece of work for a while and logs how long it took. The game has none of its own; a developer adds one:
//   const StressTestUtil::Offer<SortingStress> sorting("Sorting");
class StressTest {
public:
    using OnUpdateProgressHandler = std::function<bool(float progress)>; // true stops the test
    virtual ~StressTest() = default;
    virtual void RunIteration() = 0;

    double StartTime = 0, TargetRunTime = 60; // real seconds
    void PreRun();
    double TimeSinceRunStart() const;
    bool IsDone() const { return TimeSinceRunStart() >= TargetRunTime; }
    void Run(const OnUpdateProgressHandler& onUpdateProgress = {});
};

class StressTestUtil {
public:
    struct Test {
        std::string name;
        std::unique_ptr<StressTest> (*make)();
    };
    template <class T> struct Offer {
        explicit Offer(std::string name) {
            GetTests().push_back(
                {std::move(name), []() -> std::unique_ptr<StressTest> { return std::make_unique<T>(); }});
        }
    };
    static std::vector<Test>& GetTests();
    static Routine RunAll(double seconds); // which they share; a frame passes after each
};

}
