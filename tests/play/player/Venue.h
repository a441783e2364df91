#pragma once
#include "devserver/World.h"

namespace kivo::devserver {
class Server;
}

namespace kivo::play {

// How somebody comes to the game.
struct Arrival {
    int level = 1;
    std::int64_t coins = -1;                              // below 0: as every guest
    std::string name = {};                                // none: as every guest
    std::function<void(devserver::Player&)> prepare = {}; // more of the new account, before its first log-in

    bool isNewcomer = false;   // meets the consent and the lessons, and the journey begins at the first frame
    bool closesDialogs = true; // else the journey begins as the menu appears, with all that its opening shows
    std::vector<std::string> arguments = {}; // of the program: {"--platform", "ios"}
};

// The development server and the one clock that it shares with all players. Time passes only while somebody waits, as
// fast as the machine can, and nothing is ever late because the machine is busy.
class Venue {
public:
    static constexpr float frame = 1 / 30.0f;
    static devserver::Options Quiet(); // nothing happens by itself

    explicit Venue(devserver::Options options = Quiet());
    ~Venue();

    devserver::World& Server(); // may be read and changed at any time
    devserver::Faults& Faults() { return Server().options.faults; }
    bool IsInTrouble(const std::string& userId) const; // the server is away or at fault, or this player's line is cut
    std::string Page(const std::string& target);       // "/debug/faults?delay=3"; throws when it is refused

    // The server ends without a word; one with a data file finds its world again.
    void StopServer();
    bool IsOpen() const { return server != nullptr; }
    void StartServer();

    void Pass(float seconds);
    bool PassUntil(const std::function<bool()>& done, float longest = 20);
    void SkipTime(double seconds); // the calendar and the server's timers leap, the games see a single frame

    // --- for players
    struct Guest {
        virtual ~Guest() = default;
        virtual void Frame(std::int64_t utcTicks) = 0;
    };
    void Frame(const Guest* busy = nullptr); // of the server and of all others
    void Enter(Guest& guest) { guests.push_back(&guest); }
    void Leave(Guest& guest) { std::erase(guests, &guest); }
    void Expect(const Arrival& arrival, std::string& userId); // the next new account is this one's
    std::string NewDeviceFolder();
    std::string Address() const { return "ws://127.0.0.1:" + std::to_string(options.port) + "/websocket"; }
    static std::int64_t UtcTicks();

private:
    void Serve();

    devserver::Options options;
    std::unique_ptr<devserver::Server> server;
    std::vector<Guest*> guests;
    std::function<void(devserver::Player&)> welcome;
    std::size_t knownPlayers = 0;
    std::filesystem::path folder;
    int devices = 0;
};

}
