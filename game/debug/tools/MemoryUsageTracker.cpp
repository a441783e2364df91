/*
 * Samples memory use in a chain of delayed calls and tells listeners after each sample; the
 * display is such a listener and rewrites its text. Where IsDataValid is false, the chain never
 * starts and the display switches its own object off.
 */
#include "game/debug/tools/MemoryUsageTracker.h"

#include "engine/draw/GraphicsMemory.h"
#include "engine/phone/Device.h"

namespace kivo {

KIVO_COMPONENT(MemoryUsageTrackerDisplay)

bool MemoryUsageTracker::IsDataValid() {
    return Device::Current().isDebugBuild && !Device::Current().isEditor;
}

std::string MemoryUsageTracker::FormatBytes(std::int64_t bytes) {
    std::int64_t limit = 1 << 30;
    // Takes the largest unit that bytes exceeds: 1536 is above 1024 and gives "1.5 KB". Values
    // under 10 get up to two decimals, those under 100 one, larger ones none.
    for (const char* unit : {"GB", "MB", "KB", "Bytes"}) {
        if (bytes > limit) {
            const double value = static_cast<double>(bytes) / limit;
            if (value >= 100)
                return Format("{0} {1}", bytes / limit, unit);
            return Format(value < 10 ? "{0:#.##} {1}" : "{0:#.#} {1}", value, unit);
        }
        limit /= 1024;
    }
    return "0 Bytes";
}

void MemoryUsageTracker::Start() {
    if (IsDataValid())
        Sample();
}

void MemoryUsageTracker::Sample() {
    // Both numbers are stored before the event, because listeners read them from here.
    TotalMemoryBytes = Device::UsedMemoryBytes();
    GraphicsMemoryBytes = GraphicsMemory::Bytes();
    OnUpdated.Raise();
    RunAfter(1, {this, &MemoryUsageTracker::Sample});
}

void MemoryUsageTrackerDisplay::OnEnable() {
    if (!MemoryUsageTracker::IsDataValid())
        return Owner().SetActive(false);
    _memoryUsageTracker->OnUpdated.Subscribe(this, &MemoryUsageTrackerDisplay::Refresh);
    // Shows the latest sample at once instead of waiting for the next event.
    Refresh();
}

void MemoryUsageTrackerDisplay::OnDisable() {
    if (_memoryUsageTracker)
        _memoryUsageTracker->OnUpdated.Unsubscribe(this, &MemoryUsageTrackerDisplay::Refresh);
}

}
