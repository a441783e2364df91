#pragma once
#include "engine/core/Callback.h"

namespace kivo {

// Brings work from other threads to the frame.
class MainThread {
public:
    static void Adopt(); // the calling thread runs the frames from now on
    static bool IsCurrent();
    // From any thread. Runs at the beginning of the next frame, in the order of posting; exceptions are logged.
    // After the last frame there is nobody to run it any more: it is dropped, and the answer is false.
    static bool Post(std::function<void()> action, std::source_location where = std::source_location::current());
    static void RunPending();
    static void Close(); // no more frames
};

}
