/*
 * Helpers for lists, maps and sequences: searching, ranking, rescaling, shuffling, weighted choice
 * and removal, plus a map that can be searched from both sides. The helper classes consist of
 * static templates and functions that keep no state and work on the caller's container.
 * BiDictionary is the exception: it owns two mirrored maps, and each change has to reach both.
 * Where an empty list or a missing entry leaves no sensible answer, several of them throw, while
 * others take a default.
 */
#pragma once
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/foundation/helpers/Sequences.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

// What lists, maps and sequences need here beyond the standard library.

namespace kivo {

class ListExtensions {
public:
    template <class List> static bool HasIndex(const List& list, int index) {
        return index >= 0 && static_cast<std::size_t>(index) < list.size();
    }
    template <class List> static const auto& GetRoundRobin(const List& list, int index) {
        if (list.empty())
            throw std::logic_error("List is empty.");
        if (index < 0)
            throw std::out_of_range("Index cannot be negative.");
        // The index wraps around: 7 in a list of 3 gives place 1. The checks above keep the
        // division from meeting a zero size or a negative index.
        return list[index % list.size()];
    }
    template <class List, class T> static std::vector<int> FindAllIndiciesOf(const List& values, const T& value) {
        std::vector<int> places;
        int place = 0;
        for (const auto& one : values) {
            if (one == value)
                places.push_back(place);
            ++place;
        }
        return places;
    }
    // The largest has rank 1; equal ones share theirs, and no rank is left out.
    static std::vector<int> Rank(const std::vector<int>& list) {
        std::vector<int> sorted = list, ranks;
        std::sort(sorted.begin(), sorted.end(), std::greater());
        // Dropping duplicates is what keeps ranks without gaps: {50, 20, 50, 10} becomes 50, 20,
        // 10, and the ranks are 1, 2, 1, 3.
        sorted.erase(std::unique(sorted.begin(), sorted.end()), sorted.end());
        // The binary search needs the same descending order as the sort; its place, counted from
        // 0, plus 1 is the rank.
        for (const int value : list)
            ranks.push_back(static_cast<int>(std::lower_bound(sorted.begin(), sorted.end(), value, std::greater()) -
                                             sorted.begin()) +
                            1);
        return ranks;
    }
    // Each entry's place between the smallest (0) and the largest (1), through the curve.
    template <class Function> static std::vector<float> RemapAll(const std::vector<int>& list, Function curve) {
        // An empty list has no smallest or largest entry to read below.
        if (list.empty())
            throw std::invalid_argument("nothing to remap");
        const auto [smallest, largest] = std::minmax_element(list.begin(), list.end());
        const float max = static_cast<float>(*largest), min = static_cast<float>(*smallest);
        std::vector<float> mapped;
        // {10, 20, 30} gives the curve 0, 0.5 and 1. If all entries are equal, each counts as the
        // largest and gets 1, which also avoids dividing by zero.
        for (const int value : list) // large neighbours may be the same float
            mapped.push_back(curve(min == max ? 1.0f : (static_cast<float>(value) - min) / (max - min)));
        return mapped;
    }
    template <class Function>
    static std::vector<float> RemapAllToAchieveDesiredCummulativeSum(const std::vector<int>& list, Function curve,
                                                                     float desiredSum) {
        std::vector<float> mapped = RemapAll(list, curve);
        float sum = 0;
        for (const float value : mapped)
            sum += value;
        // With a curve that changes nothing, {10, 20, 30} maps to 0, 0.5 and 1, with sum 1.5; a
        // desired sum of 3 doubles them to 0, 1 and 2. If all values are zero, they stay zero and
        // the desired sum is not reached.
        for (float& value : mapped)
            value *= desiredSum / (sum == 0 ? 1 : sum);
        return mapped;
    }
    // From the back, with one draw for each item but the first.
    template <class List, class Generator> static void Shuffle(List& list, Generator& rng) {
        // Below(n) has to give a place from 0 to n - 1. The last place must be among them, so that
        // an item can also stay where it is.
        for (int n = static_cast<int>(list.size()); n > 1; --n)
            std::swap(list[rng.Below(n)], list[n - 1]);
    }
    // The items of the first, then those of the second; either may be missing.
    template <class List> static auto MergeCollections(const List* collection1, const List* collection2) {
        using Items = Sequence<typename List::value_type>;
        return Combinatorics::Concat(collection1 ? Items::Over(*collection1) : Items(),
                                     collection2 ? Items::Over(*collection2) : Items());
    }
};

class EnumerableExtensions {
public:
    // Comparing neighbours is enough, as equality carries along the list. Lists with no item or
    // one count as all the same.
    template <class List> static bool AreAllSame(const List& list) {
        return std::adjacent_find(std::begin(list), std::end(list), std::not_equal_to()) == std::end(list);
    }
    template <class List> static std::string ToArrayString(const List& list) { // "[1, 2, 3]"
        std::string text;
        // Empty text marks the first item, since after it the text holds at least the bracket.
        for (const auto& item : list)
            text += (text.empty() ? "[" : ", ") + FormatValue(item).ToText();
        return text.empty() ? "[]" : text + "]";
    }
};

class IEnumerableExtensions {
public:
    // Items with their places: for (const auto& [reward, place] : WithIndex(rewards)) …
    template <class List> static auto WithIndex(const List&& source) = delete; // gone before it is walked
    template <class List> static auto WithIndex(const List& source) {
        using Pair = std::pair<typename List::value_type, int>;
        // The outer function makes a new cursor at the start of the list each time it is called.
        // The list is held by reference, so it has to outlive the sequence and must not be changed
        // during a walk. The pairs hold copies of the items.
        return Sequence<Pair>([&source] {
            return [at = std::begin(source), place = 0, &source]() mutable {
                return at == std::end(source) ? std::nullopt : std::optional(Pair(*at++, place++));
            };
        });
    }
};

class CoreExtensions {
public:
    // Quick, but what stood last takes the place.
    template <class List> static void RemoveAtFast(List& list, std::size_t idx) {
        if (idx >= list.size())
            throw std::out_of_range("nothing stands at this place");
        // Removing place 1 from {a, b, c, d} leaves {a, d, c}. The last item is simply popped,
        // which avoids moving it onto itself.
        if (idx + 1 < list.size())
            list[idx] = std::move(list.back());
        list.pop_back();
    }
    // Removes the first match only, and does nothing if there is none.
    template <class List, class T> static void RemoveFast(List& list, const T& item) {
        const auto place = std::find(list.begin(), list.end(), item);
        if (place != list.end())
            RemoveAtFast(list, place - list.begin());
    }

    // One item, the likelier the larger its weight.
    template <class List, class Weight>
    static auto GetRandomByWeight(const List& items, Weight weightSelector, Random& rng = Random::Shared()) {
        // Negative weights count as zero. The selector runs twice for each item, once for the
        // total and once for the choice, and has to give the same weight both times.
        const auto weigh = [&](const auto& item) { return std::max(0.0f, static_cast<float>(weightSelector(item))); };
        float total = 0;
        for (const auto& item : items)
            total += weigh(item);
        // Weights 1, 0 and 3 add up to 4: a draw of 0.5 takes the first item, 2.5 the third.
        const float drawn = rng.Range(0.0f, total);
        float sum = 0;
        const typename List::value_type* last = nullptr;
        for (const auto& item : items) {
            const float weight = weigh(item);
            if (weight > 0)
                last = &item;
            // The strict comparison keeps items of weight zero from being chosen, even when the
            // draw is 0.
            if ((sum += weight) > drawn)
                return item;
        }
        // Reached when no sum exceeded the draw, as when the draw equals the total. The last item
        // with a positive weight then steps in; without one there is nothing to choose.
        if (!last)
            throw std::invalid_argument("Collection count and weights must be greater than 0");
        return *last;
    }

    // Walks the whole map if need be. If several keys hold the value, the first in the map's order
    // wins. The reference points into the map and lasts as long as that entry.
    template <class Map, class V> static const auto& FindKeyByValue(const Map& map, const V& value) {
        for (const auto& [key, held] : map)
            if (held == value)
                return key;
        throw std::invalid_argument("the value is not found in the dictionary");
    }
    // Returns a copy, because the default is a parameter that ends with the call.
    template <class Map, class V>
    static auto FindKeyByValueDefault(const Map& map, const V& value, typename Map::key_type defaultKey) {
        for (const auto& [key, held] : map)
            if (held == value)
                return key;
        return defaultKey;
    }
    template <class Map>
    static auto GetValueOrDefault(const Map& map, const typename Map::key_type& key,
                                  typename Map::mapped_type defaultValue = {}) {
        // Uses find because operator[] would insert a missing key, which a const map does not
        // allow.
        const auto found = map.find(key);
        return found == map.end() ? defaultValue : found->second;
    }
    // Erases one entry at most, even if others hold the same value.
    template <class Map, class V> static void RemoveByValue(Map& map, const V& value) {
        const auto found = std::find_if(map.begin(), map.end(), [&](const auto& pair) { return pair.second == value; });
        if (found != map.end())
            map.erase(found);
    }
};

class DictionaryExtensions {
public:
    // Adds what another one holds, if there is one. A key that is there already throws; what came before it stays.
    template <class Map> static void AddRange(Map& dictionary, const Map* range) {
        if (range)
            for (const auto& [key, value] : *range)
                if (!dictionary.emplace(key, value).second)
                    throw std::invalid_argument(Format("The key '{0}' is there already.", key));
    }
};

// Keys and values one to one, found from either side.
template <class K, class V> class BiDictionary {
public:
    // The capacity only prepares buckets in both maps; it does not limit the number of pairs.
    explicit BiDictionary(std::size_t capacity = 0)
        : keyToValue(capacity)
        , valueToKey(capacity) {}

    void Add(const K& key, const V& value) {
        // Both sides are checked before either map changes. With the pair (1, a) present, (1, b)
        // and (2, a) are both refused, and the maps still match.
        if (ContainsKey(key) || ContainsValue(value))
            throw std::invalid_argument("the key or the value is there already");
        keyToValue.emplace(key, value);
        valueToKey.emplace(value, key);
    }
    bool ContainsKey(const K& key) const { return keyToValue.contains(key); }
    bool ContainsValue(const V& value) const { return valueToKey.contains(value); }
    const V& ValueOf(const K& key) const { return keyToValue.at(key); } // throws std::out_of_range
    const K& KeyOf(const V& value) const { return valueToKey.at(value); }
    V GetValueOrDefault(const K& key, V defaultVal, bool printError = false) const {
        return Find(keyToValue, key, std::move(defaultVal), printError, "Unknown key: {0}");
    }
    K GetKeyOrDefault(const V& value, K defaultVal, bool printError = false) const {
        return Find(valueToKey, value, std::move(defaultVal), printError, "Unknown value: {0}");
    }
    void RemoveKey(const K& key) {
        // Extracting keeps the pair alive outside the first map, so its value can still be used to
        // erase the mirrored entry. An unknown key gives an empty handle and changes nothing.
        if (const auto pair = keyToValue.extract(key))
            valueToKey.erase(pair.mapped());
    }
    void RemoveValue(const V& value) {
        if (const auto pair = valueToKey.extract(value))
            keyToValue.erase(pair.mapped());
    }
    std::size_t Count() const { return keyToValue.size(); }

private:
    // Serves both directions; the caller's map and message decide which one. A miss is logged only
    // on request and returns the default without storing it.
    template <class Map, class Wanted, class Result>
    static Result Find(const Map& map, const Wanted& wanted, Result otherwise, bool printError, const char* message) {
        const auto found = map.find(wanted);
        if (found != map.end())
            return found->second;
        if (printError)
            Log::Error(Format(message, wanted));
        return otherwise;
    }
    // Each pair stands in both maps, once in each direction, so they have the same size.
    std::unordered_map<K, V> keyToValue;
    std::unordered_map<V, K> valueToKey;
};

}
