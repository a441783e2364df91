#pragma once
#include "engine/core/Enum.h"

#include <string>
#include <string_view>
#include <vector>

namespace kivo {

KIVO_ENUM(ServerKind, STAGING, PRODUCTION)

// Where main servers answer.
struct Endpoints {
    // Both hosts of that kind, in a random order.
    static std::vector<std::string> Of(ServerKind kind);
    static constexpr std::string_view LocalServer = "ws://127.0.0.1:5000/websocket"; // a development server

    // An address that the game asks by itself. With a server named by --server it is that path on that server.
    static std::string Web(std::string_view path, std::string otherwise);

    // Tokens travel over these connections: they are encrypted, or never leave this machine.
    static bool IsSafe(std::string_view url);
};

}
