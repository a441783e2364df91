#pragma once
#include <string>
#include <string_view>

namespace kivo {

class EmailAddress {
public:
    static constexpr std::string_view WebMailDomain =
        "gmail.com"; // whose app can be opened, and which is often mistyped

    static std::string CleanUp(std::string_view typed); // trimmed, in small letters
    static bool IsValid(std::string_view address);
    static std::string DomainOf(std::string_view address); // empty unless there is exactly one @
    static bool LooksMistyped(std::string_view address);
};

}
