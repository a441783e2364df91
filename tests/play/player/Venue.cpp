/*
 * Runs the development server inside this process on a clock that is moved by hand. A frame moves
 * the clock and the server's timers first, then answers the network and greets a new account, and
 * then gives the guests their turn, so they see what the server did at that time. The clock
 * belongs to the file and not to a Venue: constructing another one sets it back for all.
 */
#include "tests/play/player/Venue.h"

#include "devserver/Client.h"
#include "devserver/Server.h"

#include <sstream>

namespace kivo::play {

namespace {

// A Wednesday morning, far from the end of a day or a week.
constexpr std::int64_t opening = 621'355'968'000'000'000 + 1'799'834'400 * Time::ticksPerSecond;
// UtcTicks is handed to the server's world as a plain function, which has no Venue to ask, so the
// time cannot be a member.
std::int64_t now = opening;

}

devserver::Options Venue::Quiet() {
    devserver::Options options;
    options.isQuiet = true;
    options.seed = 1;
    return options;
}

std::int64_t Venue::UtcTicks() {
    return now;
}

Venue::Venue(devserver::Options wanted)
    : options(std::move(wanted)) {
    std::string name = std::filesystem::temp_directory_path() / "kivo-journey-XXXXXX";
    folder = mkdtemp(name.data());
    now = opening;
    devserver::World::UseCalendar(UtcTicks);
    // Port 0 lets the system choose a free one. StartServer writes the choice back into the
    // options, so a restart listens at the same Address.
    options.port = 0;
    if (!options.dataFile.empty())
        options.dataFile = folder / options.dataFile;
    StartServer();
}

Venue::~Venue() {
    // The server goes first, as its data file may lie in the folder. The error code keeps
    // remove_all from throwing out of a destructor.
    server.reset();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
}

void Venue::StartServer() {
    server = std::make_unique<devserver::Server>(options);
    options.port = server->GetNetwork().Port();
    // Players that came back from a data file count as known, or Serve would greet one of them as
    // new.
    knownPlayers = Server().Players().size();
    Serve();
}

void Venue::StopServer() {
    server.reset();
}

devserver::World& Venue::Server() {
    if (!server)
        throw std::logic_error("the server is stopped");
    return server->GetWorld();
}

bool Venue::IsInTrouble(const std::string& userId) const {
    if (!server)
        return true;
    devserver::World& world = server->GetWorld();
    const devserver::Faults& faults = world.options.faults;
    const devserver::Player* player = world.FindPlayer(userId);
    return faults.dropEvery > 0 || faults.answerDelay > 0 || faults.errorShare > 0 || faults.stall ||
        !faults.calls.empty() || (player && !player->client);
}

std::string Venue::Page(const std::string& target) {
    devserver::HttpRequest request;
    request.method = "GET";
    // "/debug/faults?delay=3" gives the path "/debug/faults" and the pair delay, 3. Values are
    // taken as written, and a last name without "=" is dropped.
    std::istringstream text(target);
    std::getline(text, request.path, '?');
    for (std::string name, value; std::getline(text, name, '=') && std::getline(text, value, '&');)
        request.query[name] = value;
    const devserver::HttpReply reply = AnswerPage(Server(), request);
    if (reply.status >= 400)
        throw std::runtime_error(target + ": " + reply.body);
    return reply.body;
}

std::string Venue::NewDeviceFolder() {
    return folder / ("device" + std::to_string(++devices));
}

// The arrival is copied, but userId is kept by reference: it has to live until the account is made
// or another Expect replaces this one.
void Venue::Expect(const Arrival& arrival, std::string& userId) {
    knownPlayers = server ? Server().Players().size() : 0;
    welcome = [arrival, &userId](devserver::Player& player) {
        userId = player.Id();
        player.SetLevel(arrival.level);
        if (arrival.coins >= 0)
            player.rep.Coins = arrival.coins;
        if (!arrival.name.empty())
            player.rep.Name = arrival.name;
        if (arrival.prepare)
            arrival.prepare(player);
    };
}

void Venue::Serve() {
    while (server && server->GetNetwork().Poll())
        continue;
    // Residents are passed over without using up the welcome. It is emptied before it is called,
    // so it greets one account and no more.
    for (; server && knownPlayers < Server().Players().size(); ++knownPlayers)
        if (devserver::Player& player = *Server().Players()[knownPlayers]; welcome && !player.isResident)
            std::exchange(welcome, nullptr)(player);
}

void Venue::SkipTime(double seconds) {
    // Long leaps go in steps of at most a minute, the calendar ahead of the timers: 150 seconds
    // become 60, 60 and 30. Zero or less does nothing.
    for (double step; (step = std::min(seconds, 60.0)) > 0; seconds -= step) {
        now += static_cast<std::int64_t>(step * Time::ticksPerSecond);
        if (server)
            server->GetNetwork().Advance(step);
    }
}

void Venue::Frame(const Guest* busy) {
    SkipTime(frame);
    Serve();
    // Walks over a copy, because a guest may enter or leave during its frame.
    for (Guest* guest : std::vector(guests))
        if (guest != busy)
            guest->Frame(now);
}

void Venue::Pass(float seconds) {
    for (float gone = 0; gone < seconds; gone += frame)
        Frame();
}

bool Venue::PassUntil(const std::function<bool()>& done, float longest) {
    // The condition is asked before each frame, so one that holds already costs no time, and once
    // more after the last.
    for (float gone = 0; gone < longest; gone += frame) {
        if (done())
            return true;
        Frame();
    }
    return done();
}

}
