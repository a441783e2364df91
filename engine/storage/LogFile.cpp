/*
 * Appends lines to a file that the first Write opens, not the constructor. Under the lock, each
 * Write moves an overgrown file aside, opens one if none is open, and then appends.
 */
#include "engine/storage/LogFile.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace kivo {

LogFile::LogFile(std::filesystem::path file, std::size_t maxBytes)
    : file(std::move(file))
    , maxBytes(maxBytes) {}

LogFile::~LogFile() {
    if (descriptor >= 0)
        ::close(descriptor);
}

void LogFile::Open() {
    std::error_code problem;
    std::filesystem::create_directories(file.parent_path(), problem);
    descriptor = ::open(file.c_str(), O_CREAT | O_WRONLY | O_APPEND | O_CLOEXEC, 0600);
    // Counts what earlier runs left, so the limit holds for the file and not for the run.
    size = descriptor < 0 ? 0 : std::filesystem::file_size(file, problem);
    isBroken = descriptor < 0;
    if (isBroken) // not through the program's log, which may be what is written here
        std::fprintf(stderr, "[Warning] No log is written to %s: %s\n", file.c_str(), std::strerror(errno));
}

void LogFile::Write(std::string_view line) {
    std::lock_guard guard(lock);
    // Checked before writing, so the line that crosses the limit still goes into the old file.
    if (descriptor >= 0 && size > maxBytes) {
        ::close(std::exchange(descriptor, -1));
        std::error_code problem;
        std::filesystem::rename(file, file.string() + ".old", problem);
    }
    if (descriptor < 0 && !isBroken)
        Open();
    if (isBroken)
        return;
    // Joined first, so that the line and its end go out in one call.
    std::string text(line);
    text += '\n';
    if (const ssize_t written = ::write(descriptor, text.data(), text.size()); written > 0)
        size += static_cast<std::size_t>(written);
}

}
