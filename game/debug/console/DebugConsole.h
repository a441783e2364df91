#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "game/debug/console/DebugOptions.h"
#include "game/debug/console/Shortcut.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <mutex>

namespace kivo {

KIVO_ENUM(PinAlignment, TopLeft, TopCenter, TopRight, CenterLeft, CenterRight, BottomLeft, BottomCenter, BottomRight)

// The log's newest lines, collected from the program's start.
class DebugConsoleLog {
public:
    DebugConsoleLog();
    std::vector<LogLine> Lines() const;

private:
    mutable std::mutex lock;
    std::deque<LogLine> lines;
    std::shared_ptr<void> listening;
};

// The testers' panel above everything: tabs of options, the log, and a small button that opens it. It uses none of the
// game's parts, so that it works when they don't.
class DebugConsole : public KivoBehaviour {
public:
    struct Tab {
        std::string Title;
        std::vector<std::string> CategoryFilters = {}, Ordering = {};
        bool IgnoreFiltersAndPutEverythingHere = false;
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;

    void Add(const DebugOptions* options);
    void Remove(const DebugOptions* options);
    void SetTabs(std::vector<Tab> list); // the first is shown
    // Shows only options whose name or category contains it; with a category, all others stay as they are.
    void SetFilter(std::string text, std::string category = {});

    void ShowPanel() { SetVisible(true); }
    void HidePanel() { SetVisible(false); }
    Event<bool> PanelVisibilityChanged;

    const Ref<Button>& Trigger() const { return trigger; }
    PinAlignment TriggerAlignment() const { return alignment; }
    void SetTriggerAlignment(PinAlignment place);

private:
    void SetVisible(bool visible);
    void Refill();
    std::vector<std::string> CategoriesOf(const Tab& shown) const;
    Ref<SceneObject> AddLine(const DebugOption& option, Transform& grid);
    void HideFiltered();
    void ShowLog();
    void Use(const DebugOption& option, const std::string& value);
    Ref<SceneObject> Make(const char* part, Transform& parent, const std::string& text);

    Container* container = nullptr;
    DebugConsoleLog* log = nullptr;
    Ref<SceneObject> panel;
    Ref<Button> trigger;
    Ref<RectTransform> tabBar;
    Ref<ScrollView> list;

    std::vector<const DebugOptions*> sets;
    std::vector<std::pair<Shortcut, const DebugOption*>> shortcuts;
    std::vector<std::function<void()>> refreshers; // of the values that are shown
    struct Shown {
        Ref<SceneObject> line, category;
        std::string words; // among which the filter looks
    };
    std::vector<Shown> lines;
    std::vector<Tab> tabs;
    std::size_t tab = 0; // behind the last one comes the log
    std::string filter, filteredCategory;
    PinAlignment alignment = PinAlignment::TopCenter;
    bool isStale = false;
};

}
