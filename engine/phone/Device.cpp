/*
 * Answers for the device from one shared object that is built at the first call of Current. Locale
 * and memory come from the machine, and the chosen platform decides what OperatingSystem says.
 * SetPlatform changes that choice by name and leaves it alone when no name fits.
 */
#include "engine/phone/Device.h"
#include "engine/core/Log.h"

#include <cstdlib>
#include <cstring>
#include <fstream>
#include <strings.h>
#include <unistd.h>

namespace kivo {

// The first variable that isn't empty decides, even when it names no language: "C" and "POSIX"
// give "en" without a look at the later ones.
static std::string UserLocale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) {
            const std::string locale(value, std::strcspn(value, ".@")); // without "UTF-8"
            const bool hasLanguage = locale.size() >= 2 && std::islower(locale[0]) && std::islower(locale[1]);
            return hasLanguage ? locale : "en";
        }
    return "en";
}

// The language is cut from the locale, so locale must stay declared before it. The page count is
// divided before it is multiplied, which keeps the product small: 2097152 pages of 4096 bytes give
// 2048 * 4096 / 1024 = 8192.
Device::Device()
    : locale(UserLocale())
    , language(locale.substr(0, 2))
    , memoryMegabytes(static_cast<int>(::sysconf(_SC_PHYS_PAGES) / 1024 * ::sysconf(_SC_PAGESIZE) / 1024)) {
#ifdef KIVO_DEBUG_BUILD
    isDebugBuild = true;
#else
    isDebugBuild = false;
#endif
}

Device& Device::Current() {
    static Device device;
    return device;
}

bool Device::SetPlatform(std::string_view name) {
    // The lengths are compared first, since "i" alone would otherwise match the start of "iOS".
    for (const auto& member : EnumTableOf(platform).Members())
        if (member.name.size() == name.size() && ::strncasecmp(member.name.data(), name.data(), name.size()) == 0) {
            platform = static_cast<Platform>(member.value);
            return true;
        }
    Log::Warning("No platform is called " + std::string(name) + "; staying with " + EnumName(platform));
    return false;
}

std::string Device::OperatingSystem() const {
    switch (platform) {
    // Level 32 gives 32 - 20 = 12, level 31 gives 31 - 19 = 12 and level 26 gives 26 - 18 = 8.
    case Platform::Android:
        // Releases 8 to 16 have the levels 26 to 36, with two levels each for 8 and 12.
        return "Android OS " +
            std::to_string(androidApiLevel -
                           (androidApiLevel > 31       ? 20
                                : androidApiLevel > 26 ? 19
                                                       : 18)) +
            " / API-" + std::to_string(androidApiLevel) + " (desktop)";
    case Platform::iOS:
        return "iOS 17.0";
    default:
        return EnumName(platform) + " on Linux";
    }
}

void Device::Vibrate(int milliseconds, int strength) {
    Log::Info("Vibration: " + std::to_string(milliseconds) + " ms, strength " + std::to_string(strength));
}

std::int64_t Device::UsedMemoryBytes() {
    std::int64_t total = 0, resident = 0;
    // The file counts in pages, the resident ones second. If it can't be read, the result is 0.
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * ::sysconf(_SC_PAGESIZE);
}

}
