/*
 * Keeps a text in the preferences with its time of saving, and shares one production of a new text
 * between those who wait for it. Get answers from the store if it can and then renews what is old;
 * GetFresh waits for that renewal instead. Waiting readers are listed first, then ForceUpdate runs
 * the generator, whose answer ends in Finish or Fail. Both empty the lists and clear the running
 * flag under the lock, but call listeners outside it.
 */
#include "game/foundation/storage/PlayerPrefsCache.h"
#include "engine/core/Format.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

namespace kivo {

PlayerPrefsCache::PlayerPrefsCache(std::string_view key, int versionNo) {
    // Key "news" with version 2 gives "cache_news_V2_data" and "cache_news_V2_expiry", so a raised
    // version no longer finds the old text.
    const std::string name = "cache_" + std::string(key) + "_V" + std::to_string(versionNo);
    dataKey = name + "_data";
    timeKey = name + "_expiry";
}

// The time is stored as its UTC ticks with the highest bit set, the mark of a local time.
static constexpr std::uint64_t localMark = 1ull << 63, tickBits = (1ull << 62) - 1;

void PlayerPrefsCache::SetData(std::string_view data) {
    // The highest bit makes the stored number negative, which is why GetDataTime parses it as a
    // signed one.
    const std::uint64_t time = static_cast<std::uint64_t>(Time::UtcTicks()) | localMark;
    KivoPlayerPrefs::SetString(timeKey, std::to_string(static_cast<std::int64_t>(time)));
    KivoPlayerPrefs::SetString(dataKey, data);
    KivoPlayerPrefs::Save();
}

bool PlayerPrefsCache::HasData() const {
    return KivoPlayerPrefs::HasKey(dataKey);
}
std::optional<std::string> PlayerPrefsCache::GetData() const {
    return KivoPlayerPrefs::TryGetString(dataKey);
}

void PlayerPrefsCache::Clear() {
    KivoPlayerPrefs::DeleteKey(dataKey);
    KivoPlayerPrefs::DeleteKey(timeKey);
    KivoPlayerPrefs::Save();
}

std::optional<DateTime> PlayerPrefsCache::GetDataTime() const {
    const auto time = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(timeKey));
    const std::uint64_t ticks = static_cast<std::uint64_t>(time.value_or(0)) & tickBits;
    // A missing or unreadable time, or one beyond what DateTime can hold, gives none, and
    // IsExpired then counts the text as expired.
    if (!time || ticks > static_cast<std::uint64_t>(DateTime::Max().Ticks()))
        return std::nullopt;
    return DateTime(static_cast<std::int64_t>(ticks), DateKind::Utc).ToLocal();
}

bool PlayerPrefsCache::IsExpired(TimeSpan expiryDuration) const {
    const auto saved = GetDataTime();
    if (!saved)
        return true;
    const TimeSpan age = DateTime::UtcNow() - saved->ToUtc(); // a change to summer time makes nothing older
    // Saved at 12:00 with an hour to live, a text is good at 13:00 sharp, but expired at 13:01 and
    // also at 11:59.
    return age < TimeSpan() || age > expiryDuration;
}

void StringPlayerPrefsCache::SetGenerator(GenerateHandler generator) {
    std::lock_guard guard(lock);
    if (handler)
        throw std::logic_error("StringPlayerPrefsCache: Already has a generator handler set.");
    handler = std::move(generator);
}

void StringPlayerPrefsCache::Get(Done onDone, std::function<void()> onError) {
    const auto text = prefsCache.GetData();
    if (!text)
        return Wait(std::move(onDone), std::move(onError));
    if (onDone)
        onDone(*text);
    UpdateIfExpiredOrEmpty();
}

void StringPlayerPrefsCache::GetFresh(Done onDone, std::function<void()> onError) {
    const auto text = prefsCache.GetData();
    if (!text || prefsCache.IsExpired(expiryTimeSpan))
        Wait(std::move(onDone), std::move(onError));
    else if (onDone)
        onDone(*text);
}

void StringPlayerPrefsCache::Wait(Done onDone, std::function<void()> onError) {
    {
        // Listeners are entered before the update starts, since the generator may answer at once.
        // The block ends first because ForceUpdate takes the same lock, which can't be taken
        // twice.
        std::lock_guard guard(lock);
        if (onDone)
            onDoneListeners.push_back(std::move(onDone));
        if (onError)
            onErrorListeners.push_back([onError](const std::exception&) { onError(); });
    }
    ForceUpdate();
}

void StringPlayerPrefsCache::UpdateIfExpiredOrEmpty() {
    if (!HasCache() || prefsCache.IsExpired(expiryTimeSpan))
        ForceUpdate();
}

void StringPlayerPrefsCache::ForceUpdate() {
    GenerateHandler generate;
    {
        std::lock_guard guard(lock);
        if (handlerExecuting)
            return;
        handlerExecuting = true;
        generate = handler;
    }
    // An answer may come after this object is gone; the token lets it be dropped instead of
    // reaching a dead this.
    const std::weak_ptr<void> life = LifeToken();
    const auto whileAlive = [life](auto action) {
        return [life, action](const auto& result) {
            if (!life.expired())
                action(result);
        };
    };
    try {
        if (!generate)
            throw std::logic_error("StringPlayerPrefsCache: nobody generates the text");
        generate(whileAlive([this](const std::string& text) { Finish(text); }),
                 whileAlive([this](const std::exception& problem) { Fail(problem); }));
    } catch (const std::exception& problem) {
        Log::Exception(problem, "generating a cached text");
        // Fail also clears handlerExecuting, without which no later update could start.
        Fail(problem); // or everybody would wait for ever
    }
}

void StringPlayerPrefsCache::Finish(const std::string& text) {
    // Stored before anybody is told, so that a listener who reads the cache finds the new text.
    prefsCache.SetData(text);
    std::vector<Done> waiting;
    {
        std::lock_guard guard(lock);
        // Taken out under the lock and called after it, so a listener may ask again and even start
        // the next production.
        waiting.swap(onDoneListeners);
        onErrorListeners.clear();
        handlerExecuting = false;
    }
    for (const Done& listener : waiting)
        Guard("new cached text", [&] { listener(text); });
    OnUpdated.RaiseGuarded("new cached text");
}

void StringPlayerPrefsCache::Fail(const std::exception& problem) {
    std::vector<Failed> waiting;
    {
        std::lock_guard guard(lock);
        waiting.swap(onErrorListeners);
        onDoneListeners.clear();
        handlerExecuting = false;
    }
    for (const Failed& listener : waiting)
        Guard("no cached text", [&] { listener(problem); });
}

}
