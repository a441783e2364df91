/*
 * Shows sets of debug options as a page of buttons and fields, and runs them by click, edit or
 * shortcut. The console keeps pointers to the sets, so Remove must come before a set dies. Add,
 * SetTabs and a click on a tab mark the page as stale, and Update rebuilds it while the panel is
 * open; opening the panel rebuilds it as well. Between rebuilds the refreshers read the shown
 * values again. The log page is drawn from a copy of the lines that DebugConsoleLog collects.
 */
#include "game/debug/console/DebugConsole.h"

#include "engine/ui/InputField.h"
#include "game/debug/console/TextSearch.h"

namespace kivo {

KIVO_COMPONENT(DebugConsole)

DebugConsoleLog::DebugConsoleLog()
    : listening(Log::Subscribe([this](const LogLine& line) {
        // The lock keeps the deque still while Lines() copies it, should another thread log. From
        // the 201st line on, each new one pushes out the oldest.
        constexpr std::size_t most = 200;
        const std::lock_guard guard(lock);
        lines.push_back(line);
        if (lines.size() > most)
            lines.pop_front();
    })) {}

std::vector<LogLine> DebugConsoleLog::Lines() const {
    const std::lock_guard guard(lock);
    return {lines.begin(), lines.end()};
}

void DebugConsole::Describe(Fields& f) {
    f("panel", panel)("trigger", trigger)("tabBar", tabBar)("list", list);
    f("ShowPanel", &DebugConsole::ShowPanel)("HidePanel", &DebugConsole::HidePanel);
}

void DebugConsole::Inject(Container& c) {
    container = &c;
    c(log);
}

void DebugConsole::Add(const DebugOptions* options) {
    sets.push_back(options);
    // Shortcuts hold the addresses of single options. A set must therefore be complete before it
    // is added: a later option could move the vector's elements and leave these pointers dangling.
    for (const DebugOption& option : options->All())
        if (!option.shortcut.empty())
            shortcuts.emplace_back(Shortcut(option.shortcut), &option);
    isStale = true;
}

void DebugConsole::Remove(const DebugOptions* options) {
    std::erase(sets, options);
    for (const DebugOption& option : options->All())
        std::erase_if(shortcuts, [&](const auto& shortcut) { return shortcut.second == &option; });
    // Refills at once instead of marking the page, as the buttons and refreshers refer to the
    // removed options. A closed panel can wait, because Update doesn't run its refreshers and
    // opening fills it anew.
    if (panel && panel->IsActive()) // its lines must not be used any more
        Refill();
}

void DebugConsole::SetTabs(std::vector<Tab> newTabs) {
    tabs = std::move(newTabs);
    tab = 0;
    isStale = true;
}

void DebugConsole::SetFilter(std::string text, std::string category) {
    filter = std::move(text);
    filteredCategory = std::move(category);
    HideFiltered();
}

void DebugConsole::HideFiltered() {
    // All categories go off first, then each wanted line turns its own back on. So a category
    // stays if at least one of its lines does.
    for (const Shown& shown : lines)
        if (shown.category)
            shown.category->SetActive(false);
    for (const Shown& shown : lines) {
        // Empty words mean the line is exempt from the filter. An empty category is a prefix of
        // all words, so the text then applies everywhere. With category "Debug" and text "coin",
        // "Debug CoinsAmount" stays, "Debug Reset" goes and "Server Ping" is left shown.
        const bool isWanted =
            shown.words.empty() || !shown.words.starts_with(filteredCategory) || ContainsInAnyCase(shown.words, filter);
        if (shown.line)
            shown.line->SetActive(isWanted);
        if (shown.category && isWanted)
            shown.category->SetActive(true);
    }
}

void DebugConsole::SetTriggerAlignment(PinAlignment place) {
    // In the order of PinAlignment, since the enum's number is the index: CenterLeft is 3 and
    // gives {0, 0.5}. The same point serves as anchor and pivot, so at position 0 the button lies
    // flush with that edge.
    constexpr Vec2 corners[] = {{0, 1}, {0.5f, 1}, {1, 1}, {0, 0.5f}, {1, 0.5f}, {0, 0}, {0.5f, 0}, {1, 0}};
    alignment = place;
    const Vec2 corner = corners[static_cast<int>(place)];
    RectTransform& rect = trigger->GetRect();
    rect.SetAnchors(corner, corner);
    rect.SetPivot(corner);
    rect.SetAnchoredPosition({0, 0});
}

void DebugConsole::SetVisible(bool visible) {
    if (panel->IsActiveSelf() == visible)
        return;
    panel->SetActive(visible);
    // Raised before Refill, so that a handler which sets the tabs on opening has them in this very
    // fill.
    PanelVisibilityChanged.RaiseGuarded("the console's panel", visible);
    if (visible)
        Refill();
}

void DebugConsole::Update() {
    // Comes before the panel check, so shortcuts work with the panel closed, but not while text is
    // typed. The return matters: an option may add or remove sets and so change the list this loop
    // walks.
    if (!Input::IsTextInputActive())
        for (const auto& [shortcut, option] : shortcuts)
            if (shortcut.WasPressed())
                return Use(*option, {});
    if (!panel->IsActive())
        return;
    if (isStale)
        Refill();
    if (Time::Frame() % 10 == 0) // one that fails stays as it is until the page is filled anew
        std::erase_if(refreshers, [](const auto& refresh) { return !Guard("showing an option's value", refresh); });
}

void DebugConsole::Use(const DebugOption& option, const std::string& value) {
    Guard(option.name, [&] { option.set(value); });
}

Ref<SceneObject> DebugConsole::Make(const char* part, Transform& parent, const std::string& text) {
    const Ref<SceneObject> made = container->Instantiate(std::string("Debug/Console/") + part, &parent);
    made->SetName(text);
    made->GetComponentInChildren<Text>()->SetText(text);
    return made;
}

std::vector<std::string> DebugConsole::CategoriesOf(const Tab& shown) const {
    // The set drops duplicates and sorts the names. Those in Ordering are then taken out first:
    // from Ads, Game and Reset with the ordering Game, Server comes Game, Ads, Reset.
    std::set<std::string> rest;
    for (const DebugOptions* options : sets)
        for (const DebugOption& option : options->All())
            if (shown.IgnoreFiltersAndPutEverythingHere || std::ranges::count(shown.CategoryFilters, option.category))
                rest.insert(option.category);
    std::vector<std::string> categories;
    for (const std::string& first : shown.Ordering)
        if (rest.erase(first))
            categories.push_back(first);
    categories.insert(categories.end(), rest.begin(), rest.end());
    return categories;
}

void DebugConsole::Refill() {
    isStale = false;
    refreshers.clear();
    lines.clear();
    RectTransform& content = *list->Content();
    // Asks for inactive children too, since the filter may have hidden some. Direct children are
    // enough to destroy, as they take their own children along.
    for (Transform* parent : {tabBar.Get(), &content})
        for (const Ref<Transform>& child : parent->GetComponentsInChildren<Transform>(true))
            if (child && child->Parent() == parent)
                child->Owner().Destroy();

    // One pass more than there are tabs, for the log's button. Before SetTabs is called there are
    // no tabs, so index 0 is the log.
    for (std::size_t i = 0; i <= tabs.size(); ++i) {
        const auto button = Make("Button", *tabBar, i < tabs.size() ? tabs[i].Title : "Log")->GetComponent<Button>();
        if (i == tab)
            button->Target()->SetColor(Color(0.85f, 0.55f, 0.1f, 1));
        button->OnClick(this, [this, i] {
            tab = i;
            // Marks the page only: Refill destroys the tab buttons, this one among them, while its
            // click is still running.
            isStale = true;
            list->Content()->SetAnchoredPosition({0, 0});
        });
    }
    if (tab == tabs.size())
        return ShowLog();

    for (const std::string& category : CategoriesOf(tabs[tab])) {
        Ref<SceneObject> group;
        for (const DebugOptions* options : sets)
            for (const DebugOption& option : options->All()) {
                if (option.category != category)
                    continue;
                // Made at the first match and shared by all sets that have options in this
                // category.
                if (!group)
                    group = Make("Category", content, category);
                const std::string words = category == "FilterAll" ? "" : category + " " + option.name;
                lines.push_back(
                    {AddLine(option, group->GetComponentInChildren<GridLayout>()->GetTransform()), group, words});
            }
    }
    HideFiltered();
}

Ref<SceneObject> DebugConsole::AddLine(const DebugOption& option, Transform& grid) {
    using Kind = DebugOption::Kind;
    if (option.kind == Kind::Action) {
        const Ref<SceneObject> line = Make("Button", grid, option.name);
        if (!option.shortcut.empty())
            line->GetComponentInChildren<Text>()->SetText(option.name + "  (" + option.shortcut + ")");
        line->GetComponent<Button>()->OnClick(line.Get(), [this, &option] { Use(option, {}); });
        return line;
    }
    Ref<SceneObject> line;
    if (option.kind == Kind::Number || option.kind == Kind::Text) {
        line = Make("Field", grid, option.name);
        const Ref<InputField> field = line->GetComponent<InputField>();
        const auto use = [this, &option](const std::string& text) { Use(option, text); };
        // Such a field calls use for each letter and again when editing ends.
        if (option.withEveryLetter)
            field->OnChanged(field.Get(), use);
        field->OnEndEdit(field.Get(), use);
        refreshers.push_back([field, &option] {
            // A focused field is left alone, or the refresh would overwrite what is being typed.
            // Setting the text without an event keeps a refresh from counting as an edit.
            if (!field->IsFocused())
                field->SetTextWithoutEvent(option.get());
        });
    } else {
        line = Make("Value", grid, option.name);
        const Ref<Button> button = line->GetComponent<Button>();
        // Without choices the value is read-only, and the click below, which divides by their
        // number, must not run.
        button->SetInteractable(!option.choices.empty());
        button->OnClick(button.Get(), [this, &option] {
            // Steps to the next choice and wraps round: with Off and On, On is 1, and (1 + 1) % 2
            // gives 0, Off.
            const std::size_t now = std::ranges::find(option.choices, option.get()) - option.choices.begin();
            Use(option, option.choices[(now + 1) % option.choices.size()]);
        });
        refreshers.push_back(
            [value = button->GetComponentsInChildren<Text>().back(), &option] { value->SetText(option.get()); });
    }
    // Fills the line right away instead of at the next tenth frame. A getter that already fails
    // here is not asked again until the next refill.
    if (!Guard(option.name, refreshers.back()))
        refreshers.pop_back();
    return line;
}

void DebugConsole::ShowLog() {
    const std::vector<LogLine> lines = log->Lines();
    // Newest first. No refresher is added, so lines logged later appear after the next refill.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        const Ref<Text> text = Make("LogLine", *list->Content(), Log::WithoutColors(line->text))->GetComponent<Text>();
        if (line->type != LogType::Info)
            text->SetColor(line->type == LogType::Warning ? Color(1, 0.85f, 0.4f, 1) : Color(1, 0.45f, 0.4f, 1));
    }
}

}
