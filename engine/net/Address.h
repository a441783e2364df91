#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

// The parts of "scheme://host:port/path?query".
struct Address {
    std::string scheme; // lower case
    std::string host;   // without the brackets of an IPv6 address
    std::string port;   // the scheme's own where the address names none
    std::string target; // path and query, at least "/"

    // None for what is no http, https, ws or wss address. By hand, as libcurl knows nothing of the last two.
    static std::optional<Address> Parse(std::string_view text);

    // How an address may stand in a log: without its query, fragment, user name and password, which may hold secrets.
    static std::string ForLog(std::string_view text);
};

}
