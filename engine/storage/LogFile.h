#pragma once
#include <filesystem>
#include <mutex>
#include <string_view>

namespace kivo {

// A log on disk. Lines come from any thread and survive the death of the process. A file that has grown too long
// becomes "….old" and a new one begins.
class LogFile {
public:
    explicit LogFile(std::filesystem::path file, std::size_t maxBytes = 4 << 20);
    ~LogFile();
    LogFile(const LogFile&) = delete;

    void Write(std::string_view line);
    const std::filesystem::path& Path() const { return file; }

private:
    void Open();

    std::filesystem::path file;
    std::size_t maxBytes, size = 0;
    std::mutex lock;
    int descriptor = -1;
    bool isBroken = false; // said once; the program goes on without this log
};

}
