#include "devserver/Client.h"

namespace kivo::devserver {

std::vector<ServiceFactory>& MainServices() {
    static std::vector<ServiceFactory> all;
    return all;
}

std::vector<ServiceFactory>& GameServices() {
    static std::vector<ServiceFactory> all;
    return all;
}

World& ServicePart::GetWorld() const {
    return client->world;
}

Player& ServicePart::GetPlayer() const {
    if (!client->player)
        throw std::runtime_error("not logged in");
    return *client->player;
}

Client::Client(World& world, Kind kind, std::shared_ptr<Connection> newConnection)
    : world(world)
    , kind(kind)
    , connection(std::move(newConnection))
    , session([this](wire::Bytes frame) { Send(std::move(frame)); }) {
    for (const ServiceFactory make : kind == Kind::Main ? MainServices() : GameServices()) {
        ServicePart& service = *services.emplace_back(make());
        service.client = this;
        session.Add(service.Handler());
    }
    session.check = [this](const wire::ServiceMessage& message) { Check(message); };
    session.log = [](const std::string& line) { World::Log(line); };
    connection->onFrame = [this](wire::ByteView frame) {
        if (this->world.options.faults.stall)
            return Stall();
        session.Receive(frame);
    };
    world.clients.push_back(this);
    DropSomeTime();
}

Client::~Client() {
    std::erase(world.clients, this);
    if (player && player->client == this)
        player->client = nullptr;
    for (const auto& service : services)
        service->Closed();
}

void Client::Login(Player& newPlayer) {
    if (player && player->client == this)
        player->client = nullptr;
    player = &newPlayer;
    player->client = this;
}

void Client::Check(const wire::ServiceMessage& message) const {
    // Only the services that log players in speak with strangers. A table admits by its own tokens.
    if (kind == Kind::Main && !player && !std::string_view(message.name).starts_with("Auth"))
        throw std::runtime_error("not logged in");
    if (const auto found = world.options.faults.calls.find(message.name); found != world.options.faults.calls.end()) {
        if (found->second != Faults::Mishap::Error)
            connection->Close();
        if (found->second != Faults::Mishap::DropAfter)
            throw std::runtime_error("an error on purpose");
    }
    if (message.response && world.Chance() < world.options.faults.errorShare)
        throw std::runtime_error("an error on purpose");
}

void Client::Send(wire::Bytes frame) {
    const double delay = world.options.faults.answerDelay;
    if (delay <= 0)
        return connection->Send(std::move(frame));
    world.schedule.Later(delay, [connection = connection, frame = std::move(frame)] { connection->Send(frame); });
}

void Client::DropSomeTime() {
    const double mean = world.options.faults.dropEvery;
    dropping.reset();
    if (mean > 0)
        dropping = world.schedule.After(std::exponential_distribution<double>(1 / mean)(world.random),
                                        [this] { connection->Close(); });
}

}
