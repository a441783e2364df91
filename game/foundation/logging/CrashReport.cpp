/*
 * Hands text to a replaceable sink; what is logged before one is set is dropped.
 */
#include "game/foundation/logging/CrashReport.h"

#include <mutex>

namespace kivo {

namespace {
std::mutex lock;
std::shared_ptr<const std::function<void(const std::string&)>> current;
}

void CrashReport::Log(std::string_view text) {
    std::shared_ptr<const std::function<void(const std::string&)>> sink;
    {
        // Copied under the lock but called outside it, so the sink may itself log or call SetSink.
        std::lock_guard guard(lock);
        sink = current;
    }
    if (sink && *sink)
        (*sink)(std::string(text));
}

void CrashReport::SetSink(std::function<void(const std::string&)> sink) {
    std::lock_guard guard(lock);
    current = std::make_shared<const std::function<void(const std::string&)>>(std::move(sink));
}

}
