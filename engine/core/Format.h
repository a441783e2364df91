#pragma once
#include "engine/core/Culture.h"
#include "engine/core/DateTime.h"
#include "engine/core/Number.h"

#include <initializer_list>
#include <optional>
#include <span>
#include <stdexcept>
#include <variant>

namespace kivo {

// A placeholder without its argument, a brace without its partner, a format that the value doesn't know.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Anything that can stand for a placeholder. Own types take part through `std::string ToString() const`.
class FormatValue {
public:
    FormatValue() = default; // nothing: an empty text
    FormatValue(std::nullptr_t) {}
    FormatValue(bool value)
        : value(std::string(value ? "True" : "False")) {}
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>) FormatValue(T number) {
        if constexpr (std::is_unsigned_v<T> && sizeof(T) == 8)
            value = static_cast<std::uint64_t>(number);
        else
            value = static_cast<std::int64_t>(number);
    }
    FormatValue(double number)
        : value(number) {}
    FormatValue(float number); // as short as a float is written: 0.1f is 0.1
    FormatValue(char letter)
        : value(std::string(1, letter)) {}
    FormatValue(const char* text)
        : value(std::string(text ? text : "")) {}
    FormatValue(std::string text)
        : value(std::move(text)) {}
    FormatValue(std::string_view text)
        : value(std::string(text)) {}
    FormatValue(const DateTime& date)
        : value(date) {}
    FormatValue(TimeSpan span)
        : value(span) {}
    template <NamedEnum E>
    FormatValue(E member)
        : value(EnumName(member)) {}
    FormatValue(const std::exception& problem)
        : value(std::string(problem.what())) {}
    template <class T>
    requires requires(const T& t) {
        { t.ToString() } -> std::convertible_to<std::string>;
    }
    FormatValue(const T& object)
        : value(std::string(object.ToString())) {}
    template <class T>
    FormatValue(const std::optional<T>& maybe)
        : FormatValue(maybe ? FormatValue(*maybe) : FormatValue()) {}

    // "n0" and "N2" group digits, "00" and "0.#" are pictures of a number, "P0" and "0%" percentages, "D2" fills up
    // with zeros, "X8" is hexadecimal; "d", "t", "g" and "hh:mm:ss" write dates, "c" and "hh\:mm" time spans.
    std::string ToText(std::string_view format = {}, const Culture& culture = Culture::Current()) const;

private:
    std::variant<std::monostate, std::int64_t, std::uint64_t, double, std::string, DateTime, TimeSpan> value;
};

// "{0}", "{1,8}" (right-aligned in 8 places; -8 is left-aligned), "{0:n0}", "{{" and "}}" for braces. Throws
// FormatError.
std::string FormatList(const Culture& culture, std::string_view pattern, std::span<const FormatValue> values);

template <class... Args> std::string Format(const Culture& culture, std::string_view pattern, const Args&... args) {
    return FormatList(culture, pattern, std::initializer_list<FormatValue>{FormatValue(args)...});
}
template <class... Args> std::string Format(std::string_view pattern, const Args&... args) {
    return Format(Culture::Current(), pattern, args...);
}

}
