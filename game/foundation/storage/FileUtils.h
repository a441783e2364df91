#pragma once
#include <filesystem>
#include <string_view>

namespace kivo {

// Writes whole files, from any thread: readers see the old content or the new one, never a mix. Failures are logged.
class FileUtils {
public:
    static bool TryWriteAllBytes(const std::filesystem::path& path, std::string_view contents);
    static bool RetryWriteAllBytes(const std::filesystem::path& path, std::string_view contents, int attempts);
    static bool TryWriteAllText(const std::filesystem::path& path, std::string_view contents) {
        return TryWriteAllBytes(path, contents);
    }
    static bool RetryWriteAllText(const std::filesystem::path& path, std::string_view contents, int attempts) {
        return RetryWriteAllBytes(path, contents, attempts);
    }
};

}
