#pragma once
#include "engine/core/MainThread.h"

namespace kivo {

// The way of other threads to the game: the task runs in the next frame, guarded, in the order of asking.
class MainThreadDeferer {
public:
    // With allowInstantExecution a call from the main thread itself runs at once.
    static void CallOnEngineThread(std::string_view nameTag, std::function<void()> task, bool allowInstantExecution,
                                   std::source_location where = std::source_location::current());
};

}
