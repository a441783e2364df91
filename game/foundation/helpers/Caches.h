/*
 * Small stores in memory that differ in how they forget: by age, by number of entries, or by use.
 * The function cache builds on the map with limited capacity and returns a stored result instead
 * of computing it again. None of them locks, so callers on several threads have to take turns.
 */
#pragma once
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"

#include <deque>
#include <unordered_map>

namespace kivo {

// Remembers items for a while after they were added.
template <class T> class RecentItemStorage {
public:
    explicit RecentItemStorage(TimeSpan timeToRemoveAfter)
        : timeToRemoveAfter(timeToRemoveAfter) {}

    void Add(T item) {
        RemoveOldItems();
        items.push_back({TimeGetter::UtcNow(), std::move(item)});
    }
    // Clears out old items first, so one past its time is not found even if nothing was added
    // since.
    bool HasItem(const T& item) {
        RemoveOldItems();
        return std::any_of(items.begin(), items.end(), [&](const ItemRecord& r) { return r.Item == item; });
    }
    void RemoveOldItems() {
        const DateTime now = TimeGetter::UtcNow();
        // An item exactly as old as the limit stays; it goes once it is older.
        std::erase_if(items, [&](const ItemRecord& r) { return now - r.AddTime > timeToRemoveAfter; });
    }

private:
    struct ItemRecord {
        DateTime AddTime;
        T Item;
    };
    TimeSpan timeToRemoveAfter;
    std::deque<ItemRecord> items;
};

// A map of at most so many entries, at least one; the oldest makes room.
template <class K, class V> class DictionaryWithCapacity {
public:
    explicit DictionaryWithCapacity(std::size_t capacity)
        : capacity(std::max<std::size_t>(1, capacity)) {}

    void Add(const K& key, V value) {
        // Checked before anything is evicted, so a refused duplicate costs no other entry.
        if (ContainsKey(key))
            throw std::invalid_argument("the key is there already");
        if (keys.size() == capacity) {
            // Order of adding decides, not order of use: with capacity 2, adding a, b and c drops
            // a, even if a was read just before. The map entry goes first, while the front key can
            // still be read.
            entries.erase(keys.front());
            keys.pop_front();
        }
        entries.emplace(key, std::move(value));
        keys.push_back(key);
    }
    bool ContainsKey(const K& key) const { return entries.contains(key); }
    // The pointer holds until its entry is evicted or the map is cleared; a missing key gives
    // null.
    V* TryGetValue(const K& key) { // whose value may be replaced
        const auto found = entries.find(key);
        return found == entries.end() ? nullptr : &found->second;
    }
    // Throws std::out_of_range for a missing key and never inserts one.
    const V& operator[](const K& key) const { return entries.at(key); }
    std::size_t Count() const { return entries.size(); }
    const std::unordered_map<K, V>& Entries() const { return entries; }
    void Clear() {
        entries.clear();
        keys.clear();
    }

private:
    std::size_t capacity;
    std::unordered_map<K, V> entries;
    // The same keys as in entries, oldest first. Both have to change together, or eviction would
    // pick a key that is not there.
    std::deque<K> keys;
};

// The last results of a function that always gives the same for the same argument. Debug builds look whether it does.
template <class Arg, class Result> class DeterministicFunctionResultCache {
public:
    DeterministicFunctionResultCache(std::function<Result(const Arg&)> function,
                                     std::function<std::int64_t(const Arg&)> getKeyHash, std::size_t maxCacheSize)
        : function(std::move(function))
        , getKeyHash(std::move(getKeyHash))
        , cache(maxCacheSize) {}

    // Only the hash identifies an argument, so getKeyHash must give different numbers to arguments
    // with different results.
    Result Get(const Arg& arg) {
        const std::int64_t key = getKeyHash(arg);
        const Result* kept = cache.TryGetValue(key);
        if (!kept) {
            // The function runs before the cache changes, so nothing is stored if it throws.
            cache.Add(key, function(arg));
            return cache[key];
        }
        // A debug build calls the function on every hit as well, so a hit saves no time there.
        // Results that cannot be compared skip this.
        if constexpr (std::equality_comparable<Result>)
            if (Device::Current().isDebugBuild)
                Verify(function(arg), *kept);
        return *kept;
    }

private:
    static void Verify(const Result& again, const Result& kept) {
        if (AreSame(again, kept))
            return;
        constexpr const char* problem = "Function might not be determininstic verification: {0} result {1}";
        // Results that cannot be formatted are reported with fixed words instead.
        if constexpr (std::is_constructible_v<FormatValue, const Result&>)
            LogUtil::LogError(problem, again, kept);
        else
            LogUtil::LogError(problem, "another", "than before");
    }
    template <class T> static bool AreSame(const T& a, const T& b) { return a == b; }
    // Compares what the pointers hold, since a function that builds a new object each time returns
    // another address. If one is null, both must be.
    template <class T> static bool AreSame(const std::shared_ptr<T>& a, const std::shared_ptr<T>& b) {
        return a && b ? *a == *b : a == b;
    }

    std::function<Result(const Arg&)> function;
    std::function<std::int64_t(const Arg&)> getKeyHash;
    DictionaryWithCapacity<std::int64_t, Result> cache;
};

// Counted permits for one use each, until the program ends.
class TicketCache {
public:
    void Increment(const std::string& ticketName) { ++ticketNameToCount[ticketName]; }
    bool TryConsume(const std::string& ticketName) {
        // Refusing here keeps the count from falling below zero.
        if (!Has(ticketName))
            return false;
        --ticketNameToCount[ticketName];
        return true;
    }
    bool Has(const std::string& ticketName) const { return Count(ticketName) > 0; }
    // Looks up without inserting, so asking about an unknown ticket leaves no entry behind.
    int Count(const std::string& ticketName) const {
        const auto found = ticketNameToCount.find(ticketName);
        return found == ticketNameToCount.end() ? 0 : found->second;
    }

private:
    std::unordered_map<std::string, int> ticketNameToCount;
};

}
