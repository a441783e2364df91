#pragma once
#include "protocol/wire/Compact.h"

// How the readers and writers reach the values of a record through its table.

namespace kivo::wire {

// Enumerations are stored through their number, whatever their type.
inline std::int32_t Load(const std::uint8_t* value) {
    std::int32_t number;
    std::memcpy(&number, value, sizeof(number));
    return number;
}
inline void Store(std::uint8_t* value, std::int32_t number) {
    std::memcpy(value, &number, sizeof(number));
}

// Values that may be none, which the second flag tells.
constexpr bool IsHeld(Kind kind) {
    return kind == Kind::Text || kind == Kind::Binary || kind == Kind::List || kind == Kind::Map;
}

inline const SharedRecord& Reference(const std::uint8_t* value) {
    return *reinterpret_cast<const SharedRecord*>(value);
}

// Set, and not none.
inline bool IsWritten(const FieldInfo& field, const std::uint8_t* record) {
    const bool* const flags = reinterpret_cast<const bool*>(record + field.flags);
    if (!flags[0])
        return false;
    if (field.type.kind == Kind::Record)
        return static_cast<bool>(Reference(record + field.value));
    return !IsHeld(field.type.kind) || flags[1];
}

// A record that must be there: lists and maps hold no absent entries.
inline const Record& Nested(Type type, const std::uint8_t* value) {
    const SharedRecord& reference = Reference(value);
    if (!reference)
        throw ProtocolError(std::string("A list or map holds no ") + static_cast<const RecordInfo*>(type.type)->name);
    return *reference.Raw();
}

}
