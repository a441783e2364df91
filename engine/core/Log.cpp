/*
 * Sends a line through a fixed course: it is counted if it is a problem, the filter may change or
 * swallow it, then it is printed and told to the subscribers. One shared state that is never
 * destroyed holds the lists, with one lock for them and another held while a filter or listener
 * runs. Info, Warning, Error and Exception only build a line for Write. Colour marks stay in the
 * text until it is printed, so listeners get them as written.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <unistd.h>
#include <unordered_map>
#include <vector>

namespace kivo {

namespace {

struct Subscriber {
    // Weak, so that the list doesn't keep a subscription alive; Write drops the expired ones.
    std::weak_ptr<void> token;
    std::function<void(const LogLine&)> listener;
};

// `lock` guards the subscribers and the printed counts, `delivering` the filter and the calls. The
// latter must be recursive: a listener or filter may end a subscription or set a filter on the
// same thread while it is held.
struct LogState {
    std::recursive_mutex lock;
    std::recursive_mutex delivering; // whoever ends a subscription or a filter waits until nobody is being told
    std::vector<Subscriber> subscribers;
    std::function<bool(LogLine&)> filter;
    std::atomic<int> problems{0};
    std::unordered_map<std::string, int> printed; // exceptions, with how often they came
};

LogState& TheLog() {
    static LogState* state = new LogState; // lives longer than every static that still logs at exit
    return *state;
}

thread_local int depth = 0; // a subscriber that logs must not hear itself for ever

// Calls `mark` with the colour ("" at its end) in place of each colour mark.
template <class Mark> std::string ReplaceColors(std::string_view text, Mark mark) {
    constexpr std::string_view open = "<color=#", close = "</color>";
    std::string result;
    for (;;) {
        // A mark that isn't found gives npos, the largest value, so the smaller result is the
        // nearest mark, or npos when neither is left.
        const std::size_t at = std::min(text.find(open), text.find(close));
        if (at == std::string_view::npos)
            return result.append(text);
        result += text.substr(0, at);
        text.remove_prefix(at);
        // A mark without its '>' stays in the text as it is, with all that follows.
        const std::size_t end = text.find('>');
        if (end == std::string_view::npos)
            return result.append(text);
        result += mark(text.starts_with(open) ? text.substr(open.size(), end - open.size()) : "");
        text.remove_prefix(end + 1);
    }
}

std::string ForTerminal(std::string_view text) {
    static const bool colored = isatty(STDERR_FILENO);
    if (!colored)
        return Log::WithoutColors(text);
    return ReplaceColors(text, [](std::string_view color) -> std::string {
        // The end mark, or a colour with too few digits, goes back to the terminal's default
        // foreground.
        if (color.size() < 6)
            return "\x1b[39m";
        const long rgb = std::strtol(std::string(color.substr(0, 6)).c_str(), nullptr, 16);
        return "\x1b[38;2;" + std::to_string(rgb >> 16) + ";" + std::to_string(rgb >> 8 & 255) + ";" +
            std::to_string(rgb & 255) + "m";
    });
}

// What fails in every frame is told on the terminal for the first, the tenth, the hundredth time …
// Answers what to add to the line, or nothing to leave it out.
std::optional<std::string> TellAgain(const LogLine& line) {
    if (line.type != LogType::Exception)
        return "";
    LogState& log = TheLog();
    std::lock_guard guard(log.lock);
    constexpr std::size_t most = 1000;
    // Keeps the table from growing without end when the texts keep differing; counting then starts
    // afresh.
    if (log.printed.size() > most)
        log.printed.clear();
    const int times = ++log.printed[line.stack + line.text];
    // Finds the first power of ten that isn't below `times`: 7 gives 10 and is left out, 10 gives
    // 10 and is told. The limit keeps `round` from overflowing.
    int round = 1;
    while (round < times && round < 1'000'000'000)
        round *= 10;
    if (times != round)
        return std::nullopt;
    return times == 1 ? "" : " (" + std::to_string(times) + " times so far)";
}

bool Passes(LogLine& line) {
    std::lock_guard guard(TheLog().delivering);
    const std::function<bool(LogLine&)> filter = TheLog().filter; // it may end itself
    return !filter || filter(line);
}

std::string Place(const std::source_location& where) {
    return std::string(where.function_name()) + " (" + where.file_name() + ":" + std::to_string(where.line()) + ")";
}

}

void Log::Write(LogLine line) {
    LogState& log = TheLog();
    // Counted before the filter, so a swallowed error still counts.
    if (line.type != LogType::Info && line.type != LogType::Warning)
        ++log.problems;
    std::vector<Subscriber> listeners;
    {
        // Only copies are taken under the lock. The listeners run from them later, so they may
        // subscribe without changing the list that is being walked.
        std::lock_guard guard(log.lock);
        std::erase_if(log.subscribers, [](const Subscriber& s) { return s.token.expired(); });
        if (depth == 0)
            for (const Subscriber& s : log.subscribers)
                listeners.push_back(s);
    }
    ++depth;
    // A line written by a filter or listener on this thread has a greater depth: it skips the
    // filter and can reach only the terminal.
    if (depth == 1 && !Passes(line)) {
        --depth;
        return;
    }
    static const bool isQuiet = std::getenv("KIVO_QUIET"); // for tests that listen themselves
    if (const auto more = isQuiet ? std::nullopt : TellAgain(line)) {
        if (line.type == LogType::Info || line.type == LogType::Warning)
            std::fprintf(stderr, "[%s] %s\n", TypeName(line.type), ForTerminal(line.text).c_str());
        else
            std::fprintf(stderr, "[%s] %s%s\n    at %s\n", TypeName(line.type), ForTerminal(line.text).c_str(),
                         more->c_str(), line.stack.c_str());
    }
    for (const Subscriber& subscriber : listeners) {
        std::lock_guard guard(log.delivering);
        // The token may have ended since the list was copied.
        if (subscriber.token.expired())
            continue;
        try {
            subscriber.listener(line);
        } catch (...) { // a broken listener must not take the line's writer down
        }
    }
    --depth;
}

void Log::Info(std::string_view text, std::source_location where) {
    Write({LogType::Info, std::string(text), Place(where)});
}
void Log::Warning(std::string_view text, std::source_location where) {
    Write({LogType::Warning, std::string(text), Place(where)});
}
void Log::Error(std::string_view text, std::source_location where) {
    Write({LogType::Error, std::string(text), Place(where)});
}

void Log::Exception(const std::exception& problem, std::string_view during, std::source_location where) {
    std::string text = during.empty() ? std::string() : std::string(during) + ": ";
    Write({LogType::Exception, text + problem.what(), Place(where)});
}

// The token's deleter takes `delivering`, so letting go of the last copy waits for a call running
// on another thread. After that the owner may destroy what the listener uses.
std::shared_ptr<void> Log::Subscribe(std::function<void(const LogLine&)> listener) {
    const std::shared_ptr<void> token(new char, [](char* held) {
        std::lock_guard guard(TheLog().delivering);
        delete held;
    });
    std::lock_guard guard(TheLog().lock);
    TheLog().subscribers.push_back({token, std::move(listener)});
    return token;
}

void Log::SetFilter(std::function<bool(LogLine&)> filter) {
    std::lock_guard guard(TheLog().delivering);
    TheLog().filter = std::move(filter);
}

int Log::Problems() {
    return TheLog().problems;
}

std::string Log::WithoutColors(std::string_view text) {
    return ReplaceColors(text, [](std::string_view) { return ""; });
}

const char* Log::TypeName(LogType type) {
    // In the order of LogType; Info is shown as "Log".
    static constexpr const char* names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names[static_cast<int>(type)];
}

// Moves `start` behind each separator until the first '(', so the last word before the parameters
// remains. Separators inside angle brackets don't count: "std::vector<a::B> kivo::Menu::Items()"
// gives "Items".
std::string MemberName(const std::source_location& where) {
    const std::string_view signature = where.function_name();
    std::size_t start = 0, end = signature.size();
    int depth = 0;
    for (std::size_t i = 0; i < signature.size(); ++i) {
        const char c = signature[i];
        if (c == '<')
            ++depth;
        else if (c == '>')
            --depth;
        else if (depth == 0 && (c == ' ' || c == ':' || c == '*' || c == '&'))
            start = i + 1;
        else if (depth == 0 && c == '(') {
            end = i;
            break;
        }
    }
    return std::string(signature.substr(start, end - start));
}

}
