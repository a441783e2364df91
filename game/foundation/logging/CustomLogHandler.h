#pragma once
#include "engine/core/Log.h"

#include <mutex>
#include <unordered_set>

namespace kivo {

class Container;

// Stands before the engine's log and takes known noise out: of some lines every copy but the first, of some all.
class CustomLogHandler {
public:
    ~CustomLogHandler();
    void Inject(Container&);
    bool Passes(LogLine& line); // may change the line

private:
    std::mutex lock;
    std::unordered_set<std::string> seen;
};

}
