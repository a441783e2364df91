#pragma once
#include "devserver/Client.h"
#include "devserver/Memory.h"
#include "devserver/Pages.h"

namespace kivo::devserver {

// The whole development server: main server and game server on one loopback port.
class Server {
public:
    explicit Server(Options options); // throws when the port is taken
    ~Server();

    std::string Address() const { return world.address; } // "ws://127.0.0.1:5000"
    void Run() { network.Run(); }                         // until Stop
    void Stop() { network.Stop(); }                       // from any thread
    void StopOnSignals() { network.StopOnSignals(); }
    // Runs the action on the server's thread.
    void Post(std::function<void(World&)> action) {
        network.Post([this, action = std::move(action)] { action(world); });
    }
    World& GetWorld() { return world; } // while it doesn't run
    Network& GetNetwork() { return network; }

private:
    void Connect(const std::string& path, std::shared_ptr<Connection> connection);

    Network network;
    World world;
    std::optional<Memory> memory;
    std::unordered_map<const Connection*, std::unique_ptr<Client>> clients;
};

}
