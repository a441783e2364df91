#pragma once
#include "engine/core/Container.h"
#include "game/foundation/content/WebContentLoader.h"

#include <filesystem>

namespace kivo {

// Content that stays on the device from run to run. Several exist, each with its own folder and limits; they are bound
// with the ids below.
class IWebContentLoaderDisk {
public:
    using Listener = WebContentLoader::Listener;
    using Test = WebContentLoader::Test;

    virtual ~IWebContentLoaderDisk() = default;
    virtual void PreloadContent(std::string_view URL) = 0;
    virtual void LoadContent(std::string_view URL, Listener onComplete,
                             float timeoutSecs = WebContentLoader::DEFAULT_TIMEOUT_SECS,
                             bool delayOneFrame = false) = 0;
    virtual void DeleteCacheOfUrl(std::string_view URL, const Test& deleteIfTrue) = 0;
    virtual bool IsLoading(std::string_view URL) = 0;
};

// One file for each address, holding exactly what was fetched. Files are written whole or not at all, and the file
// system keeps a digest with each, so that one damaged later is noticed, dropped and fetched again. When the folder is
// full, those go that were used longest ago.
class WebContentLoaderDisk : public IWebContentLoaderDisk, public Mortal {
public:
    struct ConstructorOptions {
        std::string RelativeTargetPath; // below the program's data folder
        int Capacity;                   // files
        std::int64_t MaxSingleFileByteSizeSavableOnDisk;
        bool CacheResultsInMemory;
        std::size_t MaxDownloadBytes = WebContentLoader::MAX_CONTENT_BYTES; // or what a file may have, if that is more
    };
    explicit WebContentLoaderDisk(ConstructorOptions constructorOptions);
    void Inject(Container& c) { c(_webContentLoader); }

    void PreloadContent(std::string_view URL) override;
    void LoadContent(std::string_view URL, Listener onComplete,
                     float timeoutSecs = WebContentLoader::DEFAULT_TIMEOUT_SECS, bool delayOneFrame = false) override;
    void DeleteCacheOfUrl(std::string_view URL, const Test& deleteIfTrue) override;
    bool IsLoading(std::string_view URL) override { return _webContentLoader->IsLoading(URL); }

    bool TryGetFilePath(std::string_view URL, std::string& path) const; // whether the file exists
    static std::string GetStringHash(std::string_view text);

private:
    std::filesystem::path GetFilePath(const std::string& address) const;
    void Deliver(const std::string& address, const std::string& path, const ContentBytes& bytes, Listener onComplete,
                 bool delayOneFrame) const;
    void SaveContentOnDisk(const std::filesystem::path& file, const std::string& bytes) const;
    void MakeRoom(const std::filesystem::path& without) const;

    ConstructorOptions _constructorOptions;
    std::filesystem::path _targetPath;
    WebContentLoader* _webContentLoader = nullptr;
};

// A browser has no disk: content stays in memory.
class WebContentLoaderDiskWebGL : public IWebContentLoaderDisk {
public:
    void Inject(Container& c) { c(webContentLoader); }
    void PreloadContent(std::string_view) override {}
    void LoadContent(std::string_view URL, Listener onComplete, float timeoutSecs, bool delayOneFrame) override {
        webContentLoader->LoadContent(URL, std::move(onComplete), timeoutSecs, true, delayOneFrame);
    }
    void DeleteCacheOfUrl(std::string_view, const Test&) override {}
    bool IsLoading(std::string_view URL) override { return webContentLoader->IsLoading(URL); }

private:
    WebContentLoader* webContentLoader = nullptr;
};

}
