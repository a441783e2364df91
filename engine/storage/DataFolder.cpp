/*
 * Works out two folders on first use and keeps them in file-wide variables. Persistent lets
 * UsualFolder pick a candidate and Prepare create it, while Streaming only joins a path and
 * creates nothing. Both return references to those variables, so a later Choose or ChooseStreaming
 * also changes what an earlier caller still refers to.
 */
#include "engine/storage/DataFolder.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"

#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

namespace kivo {

namespace fs = std::filesystem;

namespace {

fs::path persistent, streaming;

fs::path FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? fs::path(value) : fs::path();
}

fs::path UsualFolder() {
    if (const fs::path own = FromEnvironment("KIVO_DATA"); !own.empty())
        return own;
    // A relative path would depend on the working directory, so it is passed over as if unset.
    if (const fs::path data = FromEnvironment("XDG_DATA_HOME"); data.is_absolute())
        return data / "kivo";
    fs::path home = FromEnvironment("HOME");
    if (home.empty())
        if (const passwd* user = ::getpwuid(::getuid()))
            home = user->pw_dir;
    return home / ".local/share/kivo";
}

fs::path Prepare(const fs::path& wanted) {
    std::error_code problem;
    const bool isNew = fs::create_directories(wanted, problem);
    if (isNew)
        fs::permissions(wanted, fs::perms::owner_all, problem);
    // Asked separately, because create_directories also answers false for a folder that was
    // already there.
    if (fs::is_directory(wanted, problem))
        return fs::absolute(wanted);
    std::string temporary = (fs::temp_directory_path(problem) / "kivo-XXXXXX").string();
    const bool made = ::mkdtemp(temporary.data()) != nullptr;
    Log::Warning("Can't make the data folder " + wanted.string() + "; nothing of this run will be kept");
    return made ? fs::path(temporary) : wanted;
}

}

const fs::path& DataFolder::Persistent() {
    if (persistent.empty())
        persistent = Prepare(UsualFolder());
    return persistent;
}
void DataFolder::Choose(fs::path folder) {
    // An empty path clears the choice, and the next Persistent works the folder out again.
    persistent = folder.empty() ? folder : Prepare(folder);
}

const fs::path& DataFolder::Streaming() {
    if (streaming.empty())
        streaming = fs::absolute(fs::path(Content::Root()) / "streaming");
    return streaming;
}
void DataFolder::ChooseStreaming(fs::path folder) {
    streaming = std::move(folder);
}

}
