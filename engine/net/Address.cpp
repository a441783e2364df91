/*
 * Splits the text of a URL into scheme, host, port and target, and shortens one for the log. Parse
 * returns nothing at all for a text that it refuses, while ForLog checks nothing and so also takes
 * such texts.
 */
#include "engine/net/Address.h"

namespace kivo {

std::optional<Address> Address::Parse(std::string_view text) {
    static constexpr std::pair<std::string_view, std::string_view> ports[] = {
        {"http", "80"}, {"https", "443"}, {"ws", "80"}, {"wss", "443"}};

    const auto colon = text.find("://");
    if (colon == text.npos || text.find_first_of(" \t\r\n") != text.npos)
        return std::nullopt;
    Address address;
    for (const char c : text.substr(0, colon))
        address.scheme += static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
    const auto known = std::find_if(std::begin(ports), std::end(ports),
                                    [&](const auto& entry) { return entry.first == address.scheme; });
    if (known == std::end(ports))
        return std::nullopt;

    text.remove_prefix(colon + 3);
    text = text.substr(0, text.find('#'));
    // A query may follow the host directly: "host?x=1" gets the target "/?x=1", and a bare host
    // gets "/".
    const auto pathStart = std::min(text.find_first_of("/?"), text.size());
    std::string_view server = text.substr(0, pathStart);
    address.target = text.substr(pathStart);
    if (!address.target.starts_with('/'))
        address.target.insert(0, "/");

    // The path is cut off by now, so an @ in it can't be mistaken for the end of the user part.
    if (const auto at = server.rfind('@'); at != server.npos)
        server.remove_prefix(at + 1);
    const auto hostEnd = server.starts_with('[') ? server.find(']') : server.find(':');
    address.host = server.starts_with('[') ? server.substr(1, hostEnd - 1) : server.substr(0, hostEnd);
    // The search starts at the closing bracket, past any colons inside the host. Without a colon
    // after the host, the port of the scheme applies; "host:" has an empty port and is refused.
    const auto portColon = server.find(':', hostEnd == server.npos ? server.size() : hostEnd);
    address.port = portColon == server.npos ? known->second : server.substr(portColon + 1);
    const bool portIsNumber =
        !address.port.empty() && address.port.find_first_not_of("0123456789") == std::string::npos;
    if (address.host.empty() || !portIsNumber)
        return std::nullopt;
    return address;
}

std::string Address::ForLog(std::string_view text) {
    std::string_view shown = text.substr(0, text.find_first_of("?#"));
    const auto start = shown.find("://");
    if (start == shown.npos)
        return std::string(shown);
    // Only an @ before the path counts, so "host/@name" stays whole while "user@host/a" becomes
    // "host/a".
    const auto serverEnd = std::min(shown.find('/', start + 3), shown.size());
    const auto at = shown.substr(0, serverEnd).rfind('@');
    if (at == shown.npos || at < start)
        return std::string(shown);
    return std::string(shown.substr(0, start + 3)) + std::string(shown.substr(at + 1));
}

}
