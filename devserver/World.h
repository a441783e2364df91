#pragma once
#include "devserver/Schedule.h"
#include "devserver/tables/Timing.h"
#include "protocol/records/shared/User.h"
#include "protocol/records/shared/UserXPInfo.h"

#include <random>
#include <typeindex>
#include <unordered_map>

namespace kivo::devserver {

class Client;

// One value of each type, made when it is first asked for: what a service keeps for a player, for a connection or for
// the whole server.
class Parts {
public:
    template <class T> T& Get() {
        auto& part = parts[typeid(T)];
        if (!part)
            part = std::make_shared<T>();
        return *static_cast<T*>(part.get());
    }

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> parts;
};

// What goes wrong on purpose, so that the game's handling of it can be watched. May change at any time.
struct Faults {
    double dropEvery = 0;   // seconds after which a connection breaks, on the average; 0 for never
    double answerDelay = 0; // seconds before anything is sent
    double errorShare = 0;  // of the calls are answered with an error, 0 to 1
    bool stall = false;     // no message and no ping is answered any more
};

struct Options {
    unsigned short port = 5000;
    Timing timing;
    int targetPoints = 100;
    double computerAfter = 4; // seconds until a player without an opponent gets the computer; below 0 for never
    std::string minimumVersion = "1.0.0";
    std::uint32_t seed = std::random_device()();
    Faults faults;
};

struct Player : Parts {
    DataMainServer::UserRep rep;
    DataMainServer::User::UserXPInfo xp;
    Client* client = nullptr; // while logged in; the newest one

    const std::string& Id() const { return rep.UserId; }
};

// Everything the server knows. All of it is gone when the server ends.
class World : public Parts {
public:
    World(Schedule& schedule, Options options)
        : schedule(schedule)
        , options(std::move(options))
        , random(this->options.seed) {}

    Schedule& schedule;
    Options options;
    std::mt19937 random;
    std::string address; // "ws://127.0.0.1:5000"
    std::vector<Client*> clients;

    // A player nobody logs in as may be made, too: an opponent or a friend for the others.
    Player& NewPlayer(std::string name);
    Player* FindPlayer(const std::string& userId);
    const std::vector<std::unique_ptr<Player>>& Players() const { return players; }

    double Chance() { return std::uniform_real_distribution<double>()(random); }
    int Number(int from, int to) { return std::uniform_int_distribution<int>(from, to)(random); }

    static std::string NewId();     // as a GUID is written
    static std::string NewSecret(); // admits whoever holds it; never write one to the log
    static std::int64_t UtcTicks(double secondsFromNow = 0);

    static void Log(const std::string& line);

private:
    std::vector<std::unique_ptr<Player>> players;
};

}
