/*
 * Holds the debug switch, which starts as the build was compiled and can be changed from any
 * thread, and shortens source locations to the bare names that log lines show.
 */
#include "engine/core/Build.h"

#include <atomic>

namespace kivo {

#ifdef NDEBUG
static std::atomic<bool> isDebug = false;
#else
static std::atomic<bool> isDebug = true;
#endif

bool Build::IsDebug() {
    return isDebug;
}
void Build::SetDebug(bool debug) {
    isDebug = debug;
}

std::string MemberName(const std::source_location& where) {
    const std::string_view signature = where.function_name();
    std::size_t start = 0, end = signature.size();
    int depth = 0;
    // The name starts after the last separator before the first "(". Whatever stands in angle
    // brackets is skipped, so the "::" in a return type such as std::vector<std::string> doesn't
    // count.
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

std::string_view FileName(const std::source_location& where) {
    std::string_view path = where.file_name();
    // Without a folder, npos + 1 wraps to 0 and nothing is removed.
    path.remove_prefix(path.find_last_of("/\\") + 1);
    return path.substr(0, path.rfind('.'));
}

}
