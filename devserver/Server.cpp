/*
 * Joins one network port to one world: HTTP requests go to AnswerPage, and each WebSocket
 * connection gets a Client that lives until the connection closes.
 */
#include "devserver/Server.h"

#include "devserver/Residents.h"

namespace kivo::devserver {

// The network is declared before the world, so the port is read before options is moved away.
Server::Server(Options options)
    : network(options.port)
    , world(network, std::move(options)) {
    world.address = "ws://127.0.0.1:" + std::to_string(network.Port());
    network.hasPath = [](const std::string& path) {
        return path == "/websocket" || path == "/websocketMS" || path == "/game";
    };
    network.onConnected = [this](const std::string& path, std::shared_ptr<Connection> connection) {
        Connect(path, std::move(connection));
    };
    network.onHttp = [this](const HttpRequest& request) { return AnswerPage(world, request); };

    // The stored world comes first, because Inhabit adds residents only where there are none, and
    // the AtStart actions expect both.
    if (!world.options.dataFile.empty())
        memory.emplace(world, world.options.dataFile);
    Inhabit(world);
    for (const auto action : AtStart::All())
        action(world);
}

Server::~Server() = default;

void Server::Connect(const std::string& path, std::shared_ptr<Connection> connection) {
    // A plain pointer, since a shared one inside the connection's own callback would keep the
    // connection alive forever.
    const Connection* key = connection.get();
    connection->onClosed = [this, key] { clients.erase(key); };
    clients[key] =
        std::make_unique<Client>(world, path == "/game" ? Client::Kind::Game : Client::Kind::Main, connection);
}

}
