#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

namespace kivo::wire {

// A map that keeps the order in which its entries came. Don't change the key of an entry in place.
template <class K, class V> class Map {
public:
    using value_type = std::pair<K, V>;
    using iterator = typename std::vector<value_type>::iterator;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    Map() = default;
    Map(std::initializer_list<value_type> items) {
        for (const auto& item : items)
            (*this)[item.first] = item.second;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    const_iterator find(const K& key) const { return entries.begin() + Find(key, entries.size()); }
    iterator find(const K& key) { return entries.begin() + Find(key, entries.size()); }
    bool contains(const K& key) const { return Find(key, entries.size()) < entries.size(); }
    std::size_t count(const K& key) const { return contains(key); }

    const V& at(const K& key) const {
        const auto entry = find(key);
        if (entry == end())
            throw std::out_of_range("no entry with this key");
        return entry->second;
    }
    V& operator[](const K& key) {
        const std::size_t place = Find(key, entries.size());
        if (place == entries.size()) {
            entries.emplace_back(key, V());
            Index();
        }
        return entries[place].second;
    }
    std::size_t erase(const K& key) {
        const std::size_t place = Find(key, entries.size());
        if (place == entries.size())
            return 0;
        entries.erase(entries.begin() + place);
        slots.clear();
        Index();
        return 1;
    }
    void clear() {
        entries.clear();
        slots.clear();
    }

    // For the reader: a new last entry, whose key is looked up once it is known.
    value_type& Append() { return entries.emplace_back(); }
    void Settle() {
        const std::size_t last = entries.size() - 1;
        const std::size_t place = Find(entries[last].first, last);
        if (place < last) {
            entries[place].second = std::move(entries[last].second);
            entries.pop_back();
        } else
            Index();
    }

private:
    static constexpr std::size_t fewEntries = 12; // so many are found faster by looking at each

    static std::size_t Hash(const K& key) { return std::hash<K>()(key) * 0x9E3779B97F4A7C15ull >> 20; }

    // Answers the place among the first `count` entries, or `count`.
    std::size_t Find(const K& key, std::size_t count) const {
        if (slots.empty()) {
            for (std::size_t i = 0; i < count; ++i)
                if (entries[i].first == key)
                    return i;
            return count;
        }
        for (std::size_t slot = Hash(key) & (slots.size() - 1); slots[slot]; slot = (slot + 1) & (slots.size() - 1))
            if (entries[slots[slot] - 1].first == key)
                return slots[slot] - 1;
        return count;
    }

    // Enters the last entry into the table, or all of them into a larger one.
    void Index() {
        if (entries.size() <= fewEntries)
            return;
        std::size_t from = entries.size() - 1;
        if (slots.size() < entries.size() * 2) {
            slots.assign(slots.empty() ? 64 : slots.size() * 2, 0);
            while (slots.size() < entries.size() * 2)
                slots.resize(slots.size() * 2);
            from = 0;
        }
        for (; from < entries.size(); ++from) {
            std::size_t slot = Hash(entries[from].first) & (slots.size() - 1);
            while (slots[slot])
                slot = (slot + 1) & (slots.size() - 1);
            slots[slot] = static_cast<std::uint32_t>(from + 1);
        }
    }

    std::vector<value_type> entries;
    std::vector<std::uint32_t> slots; // hash table of places + 1, empty while there are few entries
};

}
