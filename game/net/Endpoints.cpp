/*
 * Supplies the main server's addresses, derives web addresses from a server given as an argument,
 * and decides which addresses may be used for connections that carry tokens.
 */
#include "game/net/Endpoints.h"

#include "engine/app/Arguments.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/net/Address.h"
#include "game/foundation/configuration/Constants.h"

namespace kivo {

std::vector<std::string> Endpoints::Of(ServerKind kind) {
    const Deployment& all = Deployment::Current();
    std::vector<std::string> urls = {all.MAINSERVER_PRODUCTION_WSS_1, all.MAINSERVER_PRODUCTION_WSS_2};
    if (kind == ServerKind::STAGING)
        urls = {all.MAINSERVER_STAGING_WSS_1, all.MAINSERVER_STAGING_WSS_2};
    // Both lists hold exactly two addresses, so one optional swap covers both possible orders.
    if (Random::Shared().Below(2))
        std::swap(urls[0], urls[1]);
    return urls;
}

std::string Endpoints::Web(std::string_view path, std::string otherwise) {
    const Arguments* arguments = Scenes::Project().TryGet<Arguments>();
    const std::string server = arguments ? arguments->Get("server") : "";
    if (!IsSafe(server))
        return otherwise;
    const std::string origin = server.substr(0, server.find('/', server.find("//") + 2));
    return "http" + origin.substr(2) + std::string(path);
}

bool Endpoints::IsSafe(std::string_view url) {
    const auto address = Address::Parse(url);
    if (!address)
        return false;
    const bool isLoopback = address->host == "127.0.0.1" || address->host == "::1" || address->host == "localhost";
    return address->scheme == "wss" || (address->scheme == "ws" && isLoopback);
}

}
