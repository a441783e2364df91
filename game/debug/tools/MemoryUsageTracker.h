/*
 * Declares the tracker, which holds the latest numbers and an event for their change, and a
 * display that puts them on screen. The display needs the tracker injected before it is enabled.
 */
#pragma once
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Looks once a second how much memory a debug build takes.
class MemoryUsageTracker : public KivoBehaviour {
public:
    static bool IsDataValid();
    static std::string FormatBytes(std::int64_t bytes); // "1.5 KB", "150 MB"
    std::string TotalMemoryText() const { return FormatBytes(TotalMemoryBytes); }
    std::string GraphicsMemoryText() const { return FormatBytes(GraphicsMemoryBytes); }

    // Both stay 0 where IsDataValid is false, since nothing is sampled there.
    std::int64_t TotalMemoryBytes = 0, GraphicsMemoryBytes = 0;
    Event<> OnUpdated;

    void Start() override;

private:
    void Sample();
};

class MemoryUsageTrackerDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_text", _text); }
    void Inject(Container& c) override { c(_memoryUsageTracker); }
    void OnEnable() override;
    void OnDisable() override;

private:
    // Shows graphics memory only; the total is available from the tracker but not displayed here.
    void Refresh() { _text->SetText(_memoryUsageTracker->GraphicsMemoryText()); }

    Ref<MemoryUsageTracker> _memoryUsageTracker;
    Ref<Text> _text;
};

}
