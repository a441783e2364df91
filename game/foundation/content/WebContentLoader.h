#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <deque>

namespace kivo {

// What lies behind an address; none where it couldn't be had. Everybody who asked shares the same bytes.
using ContentBytes = std::shared_ptr<const std::string>;

// Fetches pictures, sounds and films from the web for everybody. Who asks for an address that is under way joins in; at
// most ten are fetched at once, one more a frame. Bursts that are longer than the queue lose their oldest requests.
// Addresses are http or https; anything else names a file that the program is delivered with.
class WebContentLoader : public KivoBehaviour {
public:
    using Listener = Callback<const ContentBytes&>;
    using Test = std::function<bool(const std::string& bytes)>;

    static constexpr std::size_t CONCURRENT_QUERY_LIMIT = 10, MAX_QUEUED_TASK_COUNT = 200;
    static constexpr std::size_t MAX_CACHED_TOTAL_BYTES = 1'000'000;
    static constexpr std::size_t MAX_CONTENT_BYTES = 64 << 20; // a longer answer counts as a failure
    static constexpr float DEFAULT_TIMEOUT_SECS = 15;

    static std::string FixURL(std::string_view URL);

    // What is known already is answered before this returns, or with `delayOneFrame` in the next frame.
    void LoadContent(std::string_view URL, Listener onComplete, float timeoutSecs = DEFAULT_TIMEOUT_SECS,
                     bool cacheResultsInMemory = true, bool delayOneFrame = false,
                     std::size_t maxBytes = MAX_CONTENT_BYTES);
    // So that it is there when it is needed; permanently means until the program ends.
    void CacheContent(std::string_view URL, bool permanentCache);
    void DeleteCacheOfUrl(std::string_view URL, const Test& deleteIfTrue);
    bool IsLoading(std::string_view URL) const;

    void LateUpdate() override;

private:
    struct WebContentTask {
        std::string URL;
        std::vector<Listener> OnCompleteListeners;
        bool CacheResultsInMemory;
        float Timeout;
        std::size_t maxBytes;
    };
    using Task = std::shared_ptr<WebContentTask>;
    struct CachedData {
        std::string URL;
        ContentBytes Data;
    };

    ContentBytes FindCached(const std::string& key);
    void Download(const Task& task);
    void CompleteTask(const Task& task, const ContentBytes& data);
    void MaintainCaches();

    std::unordered_map<std::string, Task> urlToTasks; // those that wait and those under way
    std::deque<Task> queuedTasks;
    std::vector<CachedData> cachedDatas; // the most recently used comes last
    std::vector<CachedData> cachedDatasPermanent;
};

}
