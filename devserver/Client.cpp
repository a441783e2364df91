/*
 * Ties one connection to its own set of services and to the player who logs in on it. Frames come
 * in through connection->onFrame and go to the session, which has Check as its hook to refuse a
 * call; what the session sends leaves through Send. The faults in the world's options act on this
 * path: they stall, drop, delay or fail on purpose. Client and player point at each other, and
 * Login and the destructor keep the two in step.
 */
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
        // Set before Handler is called, so that the service can reach its client from then on.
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
    // Another connection may have taken the player over since; its pointer must stay.
    if (player && player->client == this)
        player->client = nullptr;
    for (const auto& service : services)
        service->Closed();
}

void Client::Login(Player& newPlayer) {
    if (player && player != &newPlayer) { // who leaves as if the connection had closed
        if (player->client == this)
            player->client = nullptr;
        for (const auto& service : services)
            service->Closed();
    }
    // Must be read before the pointer is overwritten. A repeated log-in on this client gives
    // false, one that takes the player from another client true.
    isPlayerNew = newPlayer.client != this;
    player = &newPlayer;
    player->client = this;
}

void Client::Check(const wire::ServiceMessage& message) {
    // Only the services that log players in speak with strangers. A table admits by its own tokens.
    if (kind == Kind::Main && !player && !std::string_view(message.name).starts_with("Auth"))
        throw std::runtime_error("not logged in");
    if (kind == Kind::Main && world.isForgetful) // a match at a table goes on: its end can be stored later
        throw std::runtime_error("its effect could not be stored");
    if (const auto found = world.options.faults.calls.find(message.name); found != world.options.faults.calls.end()) {
        using enum Faults::Mishap;
        // DropAfter closes but doesn't throw, so the call isn't refused here and only its answer
        // gets lost.
        if (found->second == DropBefore || found->second == DropAfter)
            connection->Close();
        if (found->second == DropBefore || found->second == Error)
            throw std::runtime_error("an error on purpose");
        if (found->second == Late)
            lateAnswer = message.id;
    }
    if (message.response && world.Chance() < world.options.faults.errorShare)
        throw std::runtime_error("an error on purpose");
}

void Client::Send(wire::Bytes frame) {
    constexpr double tooLate = 25; // the game waits for ten, and for twenty where something was spent or claimed
    double delay = world.options.faults.answerDelay;
    // The first two bytes are the message id, low byte first: 2C 01 is 44 + 256 = 300.
    if (frame.size() > 1 && (frame[0] | frame[1] << 8) == lateAnswer) {
        delay += tooLate;
        lateAnswer = 0;
    }
    if (delay <= 0)
        return connection->Send(std::move(frame));
    // Holds the connection and not this client, which can be gone by then. Frames sent meanwhile
    // without a delay overtake this one.
    world.schedule.Later(delay, [connection = connection, frame = std::move(frame)] { connection->Send(frame); });
}

void Client::DropSomeTime() {
    const double mean = world.options.faults.dropEvery;
    dropping.reset();
    // The rate is 1 / mean, so with 60 the gaps vary but average 60 seconds.
    if (mean > 0)
        dropping = world.schedule.After(std::exponential_distribution<double>(1 / mean)(world.random),
                                        [this] { connection->Close(); });
}

}
