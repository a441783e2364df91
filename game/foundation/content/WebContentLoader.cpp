/*
 * Turns requests for addresses into downloads and shares the bytes through two memory caches.
 * LoadContent looks into the caches, then joins a task for the same address or queues a new one.
 * LateUpdate hands the front of the queue to Download, whose answer goes through CompleteTask to
 * the listeners and, if wanted, into the cache. A task is in urlToTasks until it is completed but
 * in queuedTasks only while it waits, and the number under way is worked out from the two sizes,
 * so they must be kept in step.
 */
#include "game/foundation/content/WebContentLoader.h"
#include "engine/core/Utf.h"
#include "engine/net/Address.h"
#include "engine/net/Http.h"
#include "engine/storage/DataFolder.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(WebContentLoader)

static std::string IgnoringCase(std::string_view text) {
    return ToLower(text, "en");
}

std::string WebContentLoader::FixURL(std::string_view URL) {
    return std::string(Trimmed(URL));
}

ContentBytes WebContentLoader::FindCached(const std::string& key) {
    // Permanent entries have no order of use and don't count towards the size limit.
    for (const CachedData& entry : cachedDatasPermanent)
        if (entry.URL == key)
            return entry.Data;
    const auto found =
        std::find_if(cachedDatas.rbegin(), cachedDatas.rend(), [&](const CachedData& e) { return e.URL == key; });
    if (found == cachedDatas.rend())
        return nullptr;
    // With A B C D stored and B asked for, the order becomes A C D B. MaintainCaches drops from
    // the front, so B is now the last to go.
    std::rotate(cachedDatas.rbegin(), found, found + 1); // to the end
    return cachedDatas.back().Data;
}

void WebContentLoader::LoadContent(std::string_view URL, Listener onComplete, float timeoutSecs,
                                   bool cacheResultsInMemory, bool delayOneFrame, std::size_t maxBytes) {
    const std::string key = FixURL(URL);
    if (const ContentBytes known = FindCached(key)) {
        if (delayOneFrame)
            RunNextFrame([onComplete = std::move(onComplete), known] { onComplete(known); });
        else
            onComplete(known);
        return;
    }
    // The lookup creates an empty entry for a new address, which is filled below. Whoever joins an
    // existing task gets the timeout, size limit and caching of its first request.
    Task& task = urlToTasks[key];
    if (task) {
        task->OnCompleteListeners.push_back(std::move(onComplete));
        return;
    }
    task = std::make_shared<WebContentTask>(
        WebContentTask{key, {std::move(onComplete)}, cacheResultsInMemory, timeoutSecs, maxBytes});
    queuedTasks.push_back(task);
    // The 201st waiting task pushes out the one at the front, whose listeners are told at once
    // that there is nothing.
    if (queuedTasks.size() > MAX_QUEUED_TASK_COUNT) {
        const Task oldest = queuedTasks.front();
        queuedTasks.pop_front();
        CompleteTask(oldest, nullptr);
    }
}

void WebContentLoader::LateUpdate() {
    // With 14 tasks known and 5 of them waiting, 9 are under way and one more may start.
    const std::size_t active = urlToTasks.size() - queuedTasks.size();
    if (queuedTasks.empty() || active >= CONCURRENT_QUERY_LIMIT)
        return;
    const Task task = queuedTasks.front();
    queuedTasks.pop_front();
    Download(task);
}

void WebContentLoader::Download(const Task& task) {
    HttpRequest request;
    request.address = task->URL;
    // Connecting may use up half the time: 7.5 of the default 15 seconds.
    request.connectTimeout = task->Timeout / 2;
    request.totalTimeout = task->Timeout;
    request.maxBytes = task->maxBytes;
    request.keepAlive = false;
    request.localFolder = DataFolder::Streaming();
    Http::Send(std::move(request),
               {this, [this, task](const HttpAnswer& answer) {
                    if (answer.IsSuccess())
                        return CompleteTask(task, std::make_shared<std::string>(answer.bytes));
                    LogUtil::LogWarning(
                        "Failed loading URL: {0} - StatusCode: {1} - ExceptionMessage: {2}", Address::ForLog(task->URL),
                        answer.HasArrived() ? std::optional(answer.status) : std::nullopt, answer.problem);
                    CompleteTask(task, nullptr);
                }});
}

void WebContentLoader::CompleteTask(const Task& task, const ContentBytes& data) {
    // Removed before the listeners run, so that one asking for the same address again gets a new
    // task and doesn't add to the list being walked.
    urlToTasks.erase(task->URL);
    for (const Listener& listener : task->OnCompleteListeners)
        listener.Run("web content", data);
    if (!data || !task->CacheResultsInMemory)
        return;
    cachedDatas.push_back({task->URL, data});
    MaintainCaches();
}

void WebContentLoader::MaintainCaches() {
    std::size_t total = 0;
    for (const CachedData& entry : cachedDatas)
        total += entry.Data->size();
    // Entries of 400,000 and 700,000 bytes are too much together, so the older goes. A single
    // entry above the limit is dropped as well.
    while (total > MAX_CACHED_TOTAL_BYTES) {
        total -= cachedDatas.front().Data->size();
        cachedDatas.erase(cachedDatas.begin());
    }
}

void WebContentLoader::CacheContent(std::string_view URL, bool permanentCache) {
    const auto keep = [this, key = FixURL(URL)](const ContentBytes& data) {
        // Checked when the data arrives and not when it is asked for, because several calls may
        // have joined the same download.
        const bool isKept = std::any_of(cachedDatasPermanent.begin(), cachedDatasPermanent.end(),
                                        [&](const CachedData& entry) { return entry.URL == key; });
        if (data && !isKept)
            cachedDatasPermanent.push_back({key, data});
    };
    LoadContent(URL, permanentCache ? Listener(this, keep) : Listener(), DEFAULT_TIMEOUT_SECS, true, true);
}

void WebContentLoader::DeleteCacheOfUrl(std::string_view URL, const Test& deleteIfTrue) {
    // Case is ignored here, while FindCached compares exactly, so entries for several spellings of
    // one address can go together.
    const std::string wanted = IgnoringCase(URL);
    for (auto* cache : {&cachedDatas, &cachedDatasPermanent})
        std::erase_if(*cache, [&](const CachedData& entry) {
            return IgnoringCase(entry.URL) == wanted && deleteIfTrue(*entry.Data);
        });
}

bool WebContentLoader::IsLoading(std::string_view URL) const {
    const std::string wanted = IgnoringCase(URL);
    return std::any_of(urlToTasks.begin(), urlToTasks.end(),
                       [&](const auto& task) { return IgnoringCase(task.first) == wanted; });
}

}
