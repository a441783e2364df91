#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"

namespace kivo {

// The player's level and the way to the next one.
class UserExpRepresentation {
public:
    int Level() const { return level; }
    int Exp() const { return exp; } // within this level
    int ExpToLevelUp() const { return expToLevelUp; }
    const std::optional<DateTime>& LastLevelUpTime() const { return lastLevelUpTime; } // UTC, of this run

    void SetInitialValues(int newLevel, int newExp, int newExpToLevelUp);
    void SetEarnedValues(int newLevel, int newExp, int newExpToLevelUp); // a higher level counts as a rise

    Event<> OnExpChange;

    void Inject(Container& c);

private:
    int level = 0, exp = 0, expToLevelUp = 0;
    std::optional<DateTime> lastLevelUpTime;
};

}
