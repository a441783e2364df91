#pragma once
#include "engine/core/Callback.h"

namespace kivo {

// While the automatic tester touches everything, nothing may leave the program or wait for a person.
struct MonkeyTester {
    static inline bool MonkeyTesterActive = false;
    static inline Event<> OnMonkeyTesterStarted;
    static inline std::vector<std::string> IgnoreLogsThatCoinsList; // errors that don't stop it
};

}
