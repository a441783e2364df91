#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace kivo {

// The members of an enumeration in their order, by name and number.
class EnumTable {
public:
    explicit EnumTable(std::string_view members); // "A, B = 4, C"

    struct Member {
        std::string name;
        int value;
    };
    const std::vector<Member>& Members() const { return members; }
    std::optional<int> Find(std::string_view name) const;
    std::string NameOf(int value) const; // the number itself where no member has it

private:
    std::vector<Member> members;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    EnumTableOf(e);
};

template <NamedEnum E> std::string EnumName(E value) {
    return EnumTableOf(value).NameOf(static_cast<int>(value));
}

template <NamedEnum E> std::optional<E> EnumFromName(std::string_view name) {
    const auto value = EnumTableOf(E()).Find(name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

template <NamedEnum E> std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& member : EnumTableOf(E()).Members())
        values.push_back(static_cast<E>(member.value));
    return values;
}

}

// Declares an enumeration that knows its members' names. Values are plain numbers: KIVO_ENUM(Pile, DISCARD = 1, STOCK)
#define KIVO_ENUM(Name, ...)                                                                                           \
    enum class Name : int { __VA_ARGS__ };                                                                             \
    KIVO_ENUM_TABLE(Name, __VA_ARGS__)

// The same for an enumeration that stands elsewhere.
#define KIVO_ENUM_TABLE(Name, ...)                                                                                     \
    inline const ::kivo::EnumTable& EnumTableOf(Name) {                                                                \
        static const ::kivo::EnumTable table(#__VA_ARGS__);                                                            \
        return table;                                                                                                  \
    }
