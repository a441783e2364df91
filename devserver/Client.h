#pragma once
#include "devserver/Network.h"
#include "devserver/Service.h"

namespace kivo::devserver {

// A game's connection, to the main server or to a table, with its instance of every service.
class Client : public Parts {
public:
    enum class Kind { Main, Game };
    Client(World& world, Kind kind, std::shared_ptr<Connection> connection);
    ~Client();

    World& world;
    const Kind kind;
    Player* player = nullptr; // once logged in
    bool isPlayerNew = false; // the last log-in brought them here; else they were here already

    void Login(Player& newPlayer);
    template <class S> S* Find() const {
        for (const auto& service : services)
            if (S* found = dynamic_cast<S*>(service.get()))
                return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<ServicePart>>& Services() const { return services; }

    void Drop() { connection->Close(); }
    void Stall() { connection->Stall(); }
    void DropSomeTime(); // as the faults say now

private:
    void Send(wire::Bytes frame);
    void Check(const wire::ServiceMessage& message);

    std::shared_ptr<Connection> connection;
    std::vector<std::unique_ptr<ServicePart>> services;
    ServerSession session;
    Timer dropping;
    int lateAnswer = 0; // to the call with this message id
};

// The service of a player who is logged in now, to push an event through.
template <class S> S* Online(const Player* player) {
    return player && player->client ? player->client->Find<S>() : nullptr;
}

}
