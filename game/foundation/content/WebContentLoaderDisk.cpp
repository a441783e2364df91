/*
 * Puts a folder of files between the callers and the web loader. LoadContent answers from a file
 * named after the hash of the address if its digest still fits; otherwise it asks the web loader
 * and stores what arrives before passing it on. A file's modification time stands for its last
 * use: Deliver renews it where the system allows, and MakeRoom drops the files with the oldest
 * times. The digest is kept as a note on the file, not in its content.
 */
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "engine/net/Address.h"
#include "engine/phone/Device.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

namespace fs = std::filesystem;

namespace {

constexpr const char* digestNote = "digest";
// A finished name has 64 hex digits and perhaps a film ending. In digits.mp4.a1B2c3 the last dot
// is at 68 and 7 characters remain from there, so it is a leftover; in digits.mp4 only 4 remain,
// so it is kept.
constexpr std::size_t hashLength = 64, temporaryEnding = 7; // ".XXXXXX"

// What is left of a file that was being written when the program died.
bool IsLeftover(const fs::path& file) {
    const std::string name = file.filename();
    const std::size_t dot = name.rfind('.');
    return dot != name.npos && dot >= hashLength && name.size() - dot == temporaryEnding;
}

// The iterator type decides whether subfolders are entered. Listing also cleans up leftovers, so
// even a mere count can delete files.
template <class Iterator> std::vector<fs::path> FilesIn(const fs::path& folder) {
    std::vector<fs::path> files;
    std::error_code problem, unclear;
    // A folder that doesn't exist yet sets the error and gives an empty list instead of throwing.
    for (Iterator entry(folder, problem), end; !problem && entry != end; entry.increment(problem))
        if (entry->is_regular_file(unclear)) {
            if (!IsLeftover(entry->path()))
                files.push_back(entry->path());
            else if (fs::remove(entry->path(), unclear))
                LogUtil::Log("Dropped {0}, which was never written to its end", entry->path().string());
        }
    return files;
}

}

WebContentLoaderDisk::WebContentLoaderDisk(ConstructorOptions constructorOptions)
    : _constructorOptions(std::move(constructorOptions))
    , _targetPath(DataFolder::Persistent() / _constructorOptions.RelativeTargetPath) {}

std::string WebContentLoaderDisk::GetStringHash(std::string_view text) {
    return text.empty() ? std::string() : ToHex(Sha256(text));
}

fs::path WebContentLoaderDisk::GetFilePath(const std::string& address) const {
    std::string name = GetStringHash(address);
    // Only the very end of the address counts: clip.mp4 keeps its ending, clip.mp4?v=2 gets the
    // bare hash.
    for (const char* film : {".mp4", ".mov"}) // players want to see what it is
        if (address.ends_with(film))
            name += film;
    return _targetPath / name;
}

bool WebContentLoaderDisk::TryGetFilePath(std::string_view URL, std::string& path) const {
    const fs::path file = GetFilePath(WebContentLoader::FixURL(URL));
    // Filled in even when the answer is false, because LoadContent then uses it as the place to
    // save to.
    path = file.string();
    std::error_code problem;
    return fs::is_regular_file(file, problem);
}

static void Drop(const fs::path& faulty) {
    std::error_code problem;
    // A file that is already gone gives false without an error, which is no reason to complain.
    if (!fs::remove(faulty, problem) && problem)
        Log::Error("WebContentLoaderDisk faulty file could not be removed. This should never happen: " +
                   problem.message());
}

void WebContentLoaderDisk::LoadContent(std::string_view URL, Listener onComplete, float timeoutSecs,
                                       bool delayOneFrame) {
    const std::string address = WebContentLoader::FixURL(URL);
    LogUtil::Log_OnlyDebugBuilds("LoadContent URL: {0}", Address::ForLog(address));
    std::string path;
    if (TryGetFilePath(address, path)) {
        std::optional<std::string> bytes = ReadFile(path);
        // This request ends with nothing, but with the file dropped the next one can go to the
        // web.
        if (!bytes) {
            Log::Error("WebContentLoaderDisk File.ReadAllBytes: can't read " + path);
            Drop(path);
            return onComplete(nullptr);
        }
        const std::optional<std::string> digest = FileNote(path, digestNote);
        // A file without a digest is taken as it is, an empty one is not. On a mismatch the file
        // is dropped and the content is downloaded again below.
        if (!bytes->empty() && (!digest || *digest == Sha256(*bytes)))
            return Deliver(address, path, std::make_shared<std::string>(std::move(*bytes)), std::move(onComplete),
                           delayOneFrame);
        LogUtil::LogWarning("The stored content of {0} is damaged: dropped {1}", Address::ForLog(address), path);
        Drop(path);
    }

    // The listener hears the result whether or not saving worked, and also when nothing came.
    const auto store = [this, path, onComplete = std::move(onComplete)](const ContentBytes& bytes) {
        if (bytes)
            SaveContentOnDisk(path, *bytes);
        onComplete(bytes);
    };
    // The larger limit holds for the download. With 1 MB for the disk and 2 MB for downloads,
    // content of 1.5 MB is delivered but not saved.
    const auto largest = static_cast<std::size_t>(_constructorOptions.MaxSingleFileByteSizeSavableOnDisk);
    _webContentLoader->LoadContent(address, {this, store}, timeoutSecs, _constructorOptions.CacheResultsInMemory,
                                   delayOneFrame, std::max(largest, _constructorOptions.MaxDownloadBytes));
}

void WebContentLoaderDisk::Deliver(const std::string& address, const std::string& path, const ContentBytes& bytes,
                                   Listener onComplete, bool delayOneFrame) const {
    LogUtil::Log("File {0} already existed at path {1}", Address::ForLog(address), path);
    // Marks the file as just used. Without this MakeRoom would go by the time it was written, and
    // a failure here doesn't keep the content from being delivered.
    std::error_code problem;
    if (Device::Current().androidApiLevel >= 26) // older systems can't set a file's time
        fs::last_write_time(path, fs::file_time_type::clock::now(), problem);
    if (problem)
        LogUtil::LogException(std::system_error(problem), "WebContentLoaderDisk File.SetLastWriteTime.");
    const auto deliver = [onComplete = std::move(onComplete), bytes, address] {
        LogUtil::Log_OnlyDebugBuilds("LoadContent URL from disk cache: {0}", Address::ForLog(address));
        onComplete(bytes);
    };
    // Without the delay the listener runs before LoadContent returns.
    if (delayOneFrame)
        Run::NextFrame(deliver);
    else
        deliver();
}

void WebContentLoaderDisk::PreloadContent(std::string_view URL) {
    const std::string address = WebContentLoader::FixURL(URL);
    std::string path;
    // Only the presence of the file is checked; damage is found when LoadContent reads it.
    if (TryGetFilePath(address, path))
        return LogUtil::Log_OnlyDebugBuilds("PreloadContent Content exists. Path: {0}", Address::ForLog(address));
    LogUtil::Log_OnlyDebugBuilds("PreloadContent URL: {0}", Address::ForLog(address));
    LoadContent(address, {}, WebContentLoader::DEFAULT_TIMEOUT_SECS, true);
}

// Nothing goes before the new file is safely there: a full disk costs no older content.
void WebContentLoaderDisk::SaveContentOnDisk(const fs::path& file, const std::string& bytes) const {
    const std::int64_t limit = _constructorOptions.MaxSingleFileByteSizeSavableOnDisk;
    if (static_cast<std::int64_t>(bytes.size()) > limit)
        return LogUtil::Log_OnlyDebugBuilds("Tried to save a file {0} of size {1} to disk. "
                                            "File will not be saved because it's bigger than {2}.",
                                            file.string(), bytes.size(), limit);

    // With a capacity of 100, saving is refused from 200 files on. The count enters subfolders
    // while MakeRoom looks only at the folder itself, so files further down fill the cache but are
    // not dropped.
    const auto most = 2 * static_cast<std::size_t>(_constructorOptions.Capacity);
    const auto count = [&] { return FilesIn<fs::recursive_directory_iterator>(_targetPath).size(); };
    if (count() >= most)
        MakeRoom(file);
    // Counted afresh, because MakeRoom may not have been able to remove enough.
    if (const std::size_t left = count(); left >= most)
        return Log::Error("WebContentLoaderDisk Refusing to save, cache is full. Count: " + std::to_string(left));

    LogUtil::Log_OnlyDebugBuilds("WebContentLoaderDisk SaveContentOnDisk Path: {0}", file.string());
    if (!WriteFile(file, bytes))
        return Log::Error("WebContentLoaderDisk Failed save file. " + file.string());
    // The note follows the content. If the program ends between the two, the file has no digest
    // and is still accepted.
    SetFileNote(file, digestNote, Sha256(bytes));
    MakeRoom(file);
}

// Drops the files used longest ago, until there is room for the given one.
void WebContentLoaderDisk::MakeRoom(const fs::path& without) const {
    std::vector<std::pair<fs::file_time_type, fs::path>> files;
    // The given file is left out, so it can't fall victim to its own saving. A file whose time
    // can't be read gets the earliest possible one and goes first.
    for (const fs::path& file : FilesIn<fs::directory_iterator>(_targetPath))
        if (std::error_code problem; file != without)
            files.emplace_back(fs::last_write_time(file, problem), file);
    const auto capacity = static_cast<std::size_t>(_constructorOptions.Capacity);
    LogUtil::Log_OnlyDebugBuilds("SaveContentOnDisk, files in cache before saving: {0}/{1}", files.size(), capacity);
    if (files.size() < capacity)
        return;
    std::sort(files.begin(), files.end());
    // Keeps the files to be removed. With a capacity of 100 and 103 others, 103 - 99 = 4 of the
    // oldest go; the 99 that stay and the given file make 100.
    files.resize(files.size() - (capacity - 1));
    for (const auto& [time, file] : files) {
        LogUtil::Log_OnlyDebugBuilds("SaveContentOnDisk, removing file from cache: {0}", file.filename().string());
        std::error_code problem;
        if (!fs::remove(file, problem) && problem)
            Log::Error("WebContentLoaderDisk Failed to remove file. " + problem.message());
    }
}

void WebContentLoaderDisk::DeleteCacheOfUrl(std::string_view URL, const Test& deleteIfTrue) {
    const fs::path file = GetFilePath(std::string(URL));
    Guard("dropping stored content", [&] {
        const std::optional<std::string> bytes = ReadFile(file);
        if (!bytes || !deleteIfTrue(*bytes))
            return;
        LogUtil::Log_OnlyDebugBuilds("Deleting {0} from cache.", Address::ForLog(URL));
        fs::remove(file);
    });
    // The copy in memory has to go too, or the next download request would be answered with the
    // old bytes. The test is applied to each copy separately, so it may run more than once.
    _webContentLoader->DeleteCacheOfUrl(URL, deleteIfTrue);
}

}
