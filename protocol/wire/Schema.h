#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What the program knows about its records at run time. One table per record, written by the generator,
// drives reading, writing, copying and the text form.

namespace kivo::wire {

class Record;

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

enum class Kind : std::uint8_t { Bool, Byte, I16, I32, I64, Double, Text, Binary, Enum, Record, List, Map };

// The type of a value: `type` is the EnumTable, RecordInfo, ListInfo or MapInfo of the last four kinds.
struct Type {
    Kind kind;
    const void* type = nullptr;
};

// An enumeration's members by name and number. Numbers without a member are kept and shown as numbers.
class EnumTable {
public:
    struct Member {
        const char* name;
        int value;
    };
    template <std::size_t N>
    constexpr explicit EnumTable(const Member (&members)[N])
        : members(members, N) {}

    std::span<const Member> Members() const { return members; }
    std::optional<int> Find(std::string_view name) const;
    std::string NameOf(int value) const;

private:
    std::span<const Member> members;
};

struct FieldInfo {
    const char* name;
    std::int16_t id;
    bool secret;
    Type type;
    std::uint32_t value; // where the value lies in the record
    std::uint32_t flags; // where its "is set" flag lies; the byte behind it tells a reference that is there from none
};

struct RecordInfo {
    const char* name;
    std::span<const FieldInfo> fields; // by ascending id
    const std::uint8_t* declared;      // the fields' order in the schema, where it is another one
    std::uint32_t size;
    Record* (*create)();

    const FieldInfo& Declared(std::size_t index) const { return fields[declared ? declared[index] : index]; }
};

// Elements that lie in a row, whatever their type.
struct Row {
    const std::uint8_t* first;
    std::size_t count;
};

struct ListInfo {
    Type element;
    std::uint32_t stride;
    std::uint8_t* (*resize)(void* list, std::size_t count); // to new elements; answers the first
    Row (*items)(const void* list);
    void (*assign)(void* to, const void* from);
};

struct MapInfo {
    Type key, value;
    std::uint32_t stride, valueOffset;
    void (*clear)(void* map);
    std::uint8_t* (*append)(void* map); // a new entry at the end: its key first, its value at valueOffset
    void (*settle)(void* map);          // the new entry's key is known: an earlier one with this key takes its value
    Row (*items)(const void* map);
    void (*assign)(void* to, const void* from);
};

}
