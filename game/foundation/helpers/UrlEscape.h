#pragma once
#include <cctype>
#include <string>
#include <string_view>

namespace kivo {

// For a value inside a link: "a b+c" becomes "a%20b%2Bc".
inline std::string EscapeAsUriData(std::string_view text) {
    std::string escaped;
    for (const unsigned char byte : text)
        if ((byte < 128 && std::isalnum(byte)) || std::string_view("-_.~").find(char(byte)) != std::string_view::npos)
            escaped += char(byte);
        else
            escaped += {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
    return escaped;
}

}
