/*
 * Passes whole-file writes to WriteFile and can repeat a failed one at once, without a pause,
 * until it succeeds or the attempts run out.
 */
#include "game/foundation/storage/FileUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"

namespace kivo {

bool FileUtils::TryWriteAllBytes(const std::filesystem::path& path, std::string_view contents) {
    return WriteFile(path, contents);
}

// With zero attempts nothing is written, and the answer is false.
bool FileUtils::RetryWriteAllBytes(const std::filesystem::path& path, std::string_view contents, int attempts) {
    for (int i = 0; i < attempts; ++i)
        if (TryWriteAllBytes(path, contents))
            return true;
    Log::Error(Format("Failed to save to {0} after {1} attempts", path.string(), attempts));
    return false;
}

}
