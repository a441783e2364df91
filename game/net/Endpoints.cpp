#include "game/net/Endpoints.h"

#include "engine/core/Random.h"
#include "engine/net/Address.h"

namespace kivo {

namespace {

// By kind. The addresses keep "ms1" and "ms2": testers choose between them by these parts.
constexpr const char* hosts[][2] = {
    {"staging-ms1.kivo.example", "staging-ms2.kivo.example"},
    {"ms1.kivo.example", "ms2.kivo.example"},
};

}

std::vector<std::string> Endpoints::Of(ServerKind kind) {
    std::vector<std::string> urls;
    for (const char* host : hosts[static_cast<int>(kind)])
        urls.push_back("wss://" + std::string(host) + "/websocketMS");
    if (Random::Shared().Below(2))
        std::swap(urls[0], urls[1]);
    return urls;
}

bool Endpoints::IsSafe(std::string_view url) {
    const auto address = Address::Parse(url);
    if (!address)
        return false;
    const bool isLoopback = address->host == "127.0.0.1" || address->host == "::1" || address->host == "localhost";
    return address->scheme == "wss" || (address->scheme == "ws" && isLoopback);
}

}
