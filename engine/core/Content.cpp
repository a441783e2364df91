/*
 * Turns resource names into paths below the content root, and lists and reads the files there.
 * Names go through PathOf first, which gives them the form used on disk, and the result is then
 * looked for under the root and, if one is set, under the second folder. Both folders are shared
 * static state, so they should be set before the first lookup that depends on them.
 */
#include "engine/core/Content.h"
#include "engine/core/Fields.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace kivo {

namespace fs = std::filesystem;

static std::string root = "content", moreContent;

void Content::SetRoot(std::string folder) {
    root = std::move(folder);
}
const std::string& Content::Root() {
    return root;
}
void Content::LookAlsoIn(std::string folder) {
    moreContent = std::move(folder);
}

static std::string PathOf(std::string_view resource, std::string_view extension) {
    std::string path(resource);
    const auto slash = path.rfind('/');
    // Only the part before the last slash is lowered: "UI/Shop/Main" becomes "ui/shop/Main". A
    // name without a slash stays as it is.
    if (slash != std::string::npos)
        std::transform(path.begin(), path.begin() + static_cast<std::ptrdiff_t>(slash), path.begin(),
                       [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    if (path.find("..") != std::string::npos)
        throw ContentError("a resource stays inside the content folder: " + path);
    return "/" + path + std::string(extension);
}

std::string Content::FileOf(std::string_view resource, std::string_view extension) {
    const std::string path = PathOf(resource, extension), other = root + "/" + moreContent + path;
    std::error_code ignored;
    // The root wins if both folders have the file, and its path is also the answer if neither has
    // it.
    return !moreContent.empty() && !fs::exists(root + path, ignored) && fs::exists(other, ignored) ? other
                                                                                                   : root + path;
}

bool Content::Exists(std::string_view resource, std::string_view extension) {
    std::error_code ignored;
    return fs::is_regular_file(FileOf(resource, extension), ignored);
}

std::vector<std::string> Content::List(std::string_view folder, std::string_view extension, bool withSubfolders) {
    std::vector<std::string> found;
    // The added slash makes PathOf treat the whole name as folders and lower all of it.
    const std::string path = PathOf(folder.empty() ? "" : std::string(folder) + "/", "");
    std::vector starts{root + path};
    if (!moreContent.empty())
        starts.push_back(root + "/" + moreContent + path);
    std::error_code ignored;
    // A folder that doesn't exist only sets the error code and gives an end iterator, so it adds
    // nothing.
    for (const std::string& start : starts)
        for (fs::recursive_directory_iterator entry(start, ignored), end; entry != end; entry.increment(ignored)) {
            if (!withSubfolders && entry->is_directory())
                entry.disable_recursion_pending();
            if (!entry->is_regular_file() || entry->path().extension() != extension)
                continue;
            // For folder "UI", the file content/ui/shop/Main.xml gives "shop/Main" and is listed
            // as "UI/shop/Main".
            const std::string below = entry->path().lexically_relative(start).replace_extension().generic_string();
            found.push_back(folder.empty() ? below : std::string(folder) + "/" + below);
        }
    // Directories are read in no fixed order, so sorting makes the result repeatable.
    std::sort(found.begin(), found.end());
    return found;
}

std::string Content::ReadText(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        throw ContentError(file + ": can't be read");
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}

}
