/*
 * Builds the tables through which readers and writers handle values without knowing their C++
 * types. DescribeList and DescribeMap wrap typed operations in functions on void pointers, next to
 * the strides that step through the elements. Create and the macros serve records: making one,
 * placing its fields and returning its schema.
 */
#pragma once
#include "protocol/wire/Field.h"

// What the generated sources build their tables with.

namespace kivo::wire {

// T can't be bool, since std::vector<bool> has no array of bools to point into.
template <class T> constexpr ListInfo DescribeList(Type element) {
    using List = std::vector<T>;
    return {element, sizeof(T),
            [](void* list, std::size_t count) {
                auto& items = *static_cast<List*>(list);
                // Clearing first makes every element a fresh one; resizing alone from 3 to 5 would
                // keep the old three.
                items.clear();
                items.resize(count);
                return reinterpret_cast<std::uint8_t*>(items.data());
            },
            [](const void* list) {
                const auto& items = *static_cast<const List*>(list);
                return Row{reinterpret_cast<const std::uint8_t*>(items.data()), items.size()};
            },
            [](void* to, const void* from) { *static_cast<List*>(to) = *static_cast<const List*>(from); }};
}

template <class K, class V> constexpr MapInfo DescribeMap(Type key, Type value) {
    using M = Map<K, V>;
    using Entry = std::pair<K, V>;
    // Size and offset include padding: a 16-bit key with a 32-bit value usually gives 8 and 4.
    return {key,
            value,
            sizeof(Entry),
            __builtin_offsetof(Entry, second),
            [](void* map) { static_cast<M*>(map)->clear(); },
            [](void* map) { return reinterpret_cast<std::uint8_t*>(&static_cast<M*>(map)->Append()); },
            [](void* map) { static_cast<M*>(map)->Settle(); },
            [](const void* map) {
                // An empty map has no first entry to point to. Entries must lie in one array,
                // since the writer steps through them by the stride.
                const auto& entries = *static_cast<const M*>(map);
                return Row{entries.empty() ? nullptr : reinterpret_cast<const std::uint8_t*>(&*entries.begin()),
                           entries.size()};
            },
            [](void* to, const void* from) { *static_cast<M*>(to) = *static_cast<const M*>(from); }};
}

template <class T> Record* Create() {
    return new T();
}

}

// The reader adds these offsets to the address of the Record, so that base must lie at the very
// start of RecordType, and the value at the start of its field.
#define KIVO_FIELD_PLACE(RecordType, Name)                                                                             \
    __builtin_offsetof(RecordType, Name),                                                                              \
        __builtin_offsetof(RecordType, Name) + decltype(RecordType::Name)::FlagOffset()

// Belongs in one source file per record, as a second use would define the members twice.
#define KIVO_RECORD_SOURCE(RecordType)                                                                                 \
    RecordType::RecordType(const RecordType&) = default;                                                               \
    RecordType::~RecordType() = default;                                                                               \
    const ::kivo::wire::RecordInfo& RecordType::GetSchema() const {                                                    \
        return Schema;                                                                                                 \
    }
