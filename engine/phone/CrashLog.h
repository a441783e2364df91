#pragma once
#include "engine/storage/LogFile.h"

#include <atomic>

namespace kivo {

// What went on before the program broke, in "phone/crash.log". Lines may come from any thread.
class CrashLog {
public:
    CrashLog();
    void Write(std::string_view line) {
        if (isCollecting)
            file.Write(line);
    }
    const std::filesystem::path& Path() const { return file.Path(); }

    std::atomic<bool> isCollecting{false};

private:
    LogFile file;
};

}
