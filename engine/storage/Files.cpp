/*
 * Reads and replaces whole files, locks a path between programs and attaches small notes to files.
 * WriteFile fills a temporary file through WriteAll and renames it over the target, so a reader
 * never meets half a file. The rename puts a new file in place without the old one's notes, so
 * SetFileNote has to come after WriteFile.
 */
#include "engine/storage/Files.h"
#include "engine/core/Log.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <sys/file.h>
#include <sys/xattr.h>
#include <unistd.h>

namespace kivo {

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    std::error_code problem;
    if (!std::filesystem::is_regular_file(file, problem))
        return std::nullopt;
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return std::nullopt;
    std::string bytes;
    // The last read comes up short and sets the fail bit, yet its bytes count, so gcount decides:
    // 70000 bytes arrive as 65536, then 4464, then none.
    for (char part[1 << 16]; stream.read(part, sizeof(part)), stream.gcount() > 0;)
        bytes.append(part, static_cast<std::size_t>(stream.gcount()));
    return stream.bad() ? std::nullopt : std::optional(std::move(bytes));
}

static bool WriteAll(int descriptor, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = ::write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        // One write may take only a part; the loop goes on with the rest.
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

bool WriteFile(const std::filesystem::path& file, std::string_view bytes) {
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);

    std::string temporary = file.string() + ".XXXXXX";
    const int descriptor = ::mkstemp(temporary.data()); // readable by its owner only
    bool done = descriptor >= 0 && WriteAll(descriptor, bytes);
    // Kept at once, because the close and unlink below may change errno.
    int reason = errno;
    if (descriptor >= 0 && ::close(descriptor) != 0 && done) {
        done = false;
        reason = errno;
    }
    if (done && ::rename(temporary.c_str(), file.c_str()) != 0) {
        done = false;
        reason = errno;
    }
    if (done)
        return true;
    if (descriptor >= 0)
        ::unlink(temporary.c_str());
    Log::Error("Can't write " + file.string() + ": " + std::strerror(reason));
    return false;
}

std::shared_ptr<void> TryLock(const std::filesystem::path& place) {
    struct Lock {
        int descriptor;
        ~Lock() { ::close(descriptor); }
    };
    // The lock belongs to this open descriptor and ends when the last shared_ptr goes and closes
    // it; O_CLOEXEC keeps programs started meanwhile from holding it on.
    const auto lock = std::make_shared<Lock>(::open(place.c_str(), O_RDONLY | O_CLOEXEC));
    const bool isTaken = ::flock(lock->descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    return isTaken ? nullptr : lock; // where the file system knows no locks, everybody gets one
}

void SetFileNote(const std::filesystem::path& file, const char* name, std::string_view value) {
    ::setxattr(file.c_str(), (std::string("user.") + name).c_str(), value.data(), value.size(), 0);
}

std::optional<std::string> FileNote(const std::filesystem::path& file, const char* name) {
    // A note longer than this makes getxattr fail, which is answered like a missing one.
    char value[256];
    const ssize_t size = ::getxattr(file.c_str(), (std::string("user.") + name).c_str(), value, sizeof(value));
    return size < 0 ? std::nullopt : std::optional(std::string(value, static_cast<std::size_t>(size)));
}

}
