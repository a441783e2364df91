#pragma once
#include "protocol/NetworkUtil.h"
#include "protocol/wire/Field.h"

// What outlives a restart of the server says so in one line:
//
//     struct Wallet {
//         std::int64_t coins = 0;
//         std::vector<Ticket> tickets;       // Ticket has such a line as well
//         KIVO_KEPT(Wallet, coins, tickets)
//     };
//
// Members may be numbers, enumerations, texts, records, shared records, other kept structs, and optionals, pairs,
// arrays, lists, sets and maps of these. They are stored by name: a new one begins with its default, and so does one
// whose new type can't read the old value; a dropped one is forgotten.
#define KIVO_KEPT(Type, ...)                                                                                           \
    static constexpr std::string_view keptName = #Type, keptMembers = #__VA_ARGS__;                                    \
    auto Kept() {                                                                                                      \
        return std::tie(__VA_ARGS__);                                                                                  \
    }

namespace kivo::devserver::kept {

// A stored value is a row of texts, each behind its length; a text in it may be such a row again.
void Append(std::string& row, std::string_view text);
std::vector<std::string_view> Split(std::string_view row); // throws for a damaged one
std::vector<std::string_view> Names(std::string_view members);
void LogUnreadable(std::string_view member, const std::exception& problem);

template <class T>
concept Struct = requires {
    T::keptName;
};
template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <class T>
concept Record = std::is_base_of_v<wire::Record, T>;
template <class T>
concept SharedRecord = std::is_base_of_v<wire::SharedRecord, T>;
template <class T>
concept Optional = requires(T value) {
    value.has_value();
};
template <class T>
concept Tuple = requires {
    std::tuple_size<T>::value;
}; // pairs and arrays too

template <class T> std::string Pack(const T& value) {
    std::string row;
    if constexpr (Number<T>) {
        row.assign(reinterpret_cast<const char*>(&value), sizeof value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        row = value;
    } else if constexpr (std::is_same_v<T, wire::Bytes>) {
        row.assign(value.begin(), value.end());
    } else if constexpr (Record<T>) {
        row = Pack(NetworkUtil::SerializeThrift(value));
    } else if constexpr (SharedRecord<T> || Optional<T>) {
        if (value)
            Append(row, Pack(*value));
    } else if constexpr (Struct<T>) {
        static const std::vector<std::string_view> names = Names(T::keptMembers);
        auto name = names.begin();
        std::apply([&](const auto&... member) { ((Append(row, *name++), Append(row, Pack(member))), ...); },
                   const_cast<T&>(value).Kept());
    } else if constexpr (Tuple<T>) {
        std::apply([&](const auto&... item) { (Append(row, Pack(item)), ...); }, value);
    } else {
        for (const typename T::value_type& item : value)
            Append(row, Pack(item));
    }
    return row;
}

template <class T> void Unpack(std::string_view row, T& value) {
    if constexpr (Number<T>) {
        if (row.size() == sizeof value) // else it has changed its type and begins anew
            std::memcpy(&value, row.data(), sizeof value);
    } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, wire::Bytes>) {
        value.assign(row.begin(), row.end());
    } else if constexpr (Record<T>) {
        NetworkUtil::DeserializeThrift({reinterpret_cast<const std::uint8_t*>(row.data()), row.size()}, value);
    } else if constexpr (SharedRecord<T> || Optional<T>) {
        value = T();
        for (const std::string_view text : Split(row)) {
            std::remove_cvref_t<decltype(*value)> held{};
            Unpack(text, held);
            value = held;
        }
    } else if constexpr (Struct<T>) {
        static const std::vector<std::string_view> names = Names(T::keptMembers);
        const std::vector<std::string_view> texts = Split(row);
        auto name = names.begin();
        const auto take = [&](auto& member) {
            for (std::size_t i = 0; i + 1 < texts.size(); i += 2)
                if (texts[i] == *name)
                    try {
                        auto stored = member;
                        Unpack(texts[i + 1], stored);
                        member = std::move(stored);
                    } catch (const std::exception& problem) {
                        LogUnreadable(*name, problem);
                    }
            ++name;
        };
        std::apply([&](auto&... member) { (take(member), ...); }, value.Kept());
    } else if constexpr (Tuple<T>) {
        const std::vector<std::string_view> texts = Split(row);
        auto text = texts.begin();
        std::apply([&](auto&... item) { ((text != texts.end() ? Unpack(*text++, item) : void()), ...); }, value);
    } else {
        value.clear();
        for (const std::string_view text : Split(row)) {
            if constexpr (requires { typename T::mapped_type; }) {
                std::pair<typename T::key_type, typename T::mapped_type> entry{};
                Unpack(text, entry);
                value[entry.first] = std::move(entry.second);
            } else {
                typename T::value_type item{};
                Unpack(text, item);
                value.insert(value.end(), std::move(item));
            }
        }
    }
}

}
