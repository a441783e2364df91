#pragma once
#include "devserver/Kept.h"
#include "devserver/Schedule.h"
#include "devserver/tables/Timing.h"
#include "protocol/records/shared/User.h"
#include "protocol/records/shared/UserXPInfo.h"

#include <random>
#include <typeindex>
#include <unordered_map>

namespace kivo::devserver {

constexpr std::int64_t ticksOfDay = 864'000'000'000;

class Client;
class World;

// One value of each type, made when it is first asked for: what a service keeps for a player, for a connection or for
// the whole server. A type that is KIVO_KEPT begins as it was when the server last ended.
class Parts {
public:
    template <class T> T& Get() {
        Part& part = parts[typeid(T)];
        if (!part.value) {
            const auto value = std::make_shared<T>();
            if constexpr (kept::Struct<T>)
                Keep(
                    part, T::keptName, [value = value.get()] { return kept::Pack(*value); },
                    [&](std::string_view stored) { kept::Unpack(stored, *value); });
            part.value = value;
        }
        return *static_cast<T*>(part.value.get());
    }

    void Remember(const std::string& name, std::string stored) { remembered[name] = std::move(stored); }
    void ForEachKept(const std::function<void(std::string_view name, std::string value)>& visit) const;

private:
    struct Part {
        std::shared_ptr<void> value;
        std::string_view name;
        std::function<std::string()> pack;
    };
    void Keep(Part& part, std::string_view name, std::function<std::string()> pack,
              const std::function<void(std::string_view)>& unpack);

    std::unordered_map<std::type_index, Part> parts;
    std::map<std::string, std::string, std::less<>> remembered; // until somebody asks for it
};

// What goes wrong on purpose, so that the game's handling of it can be watched. May change at any time.
struct Faults {
    double dropEvery = 0;   // seconds after which a connection breaks, on the average; 0 for never
    double answerDelay = 0; // seconds before anything is sent
    double errorShare = 0;  // of the calls are answered with an error, 0 to 1
    bool stall = false;     // no message and no ping is answered any more

    // What happens to single calls, by names like "QuestsService.ClaimQuest".
    // An error; the connection breaks before the call has its effect, or after; the answer comes when nobody waits for
    // it.
    enum class Mishap { Error, DropBefore, DropAfter, Late };
    std::map<std::string, Mishap, std::less<>> calls;
};

struct Options {
    unsigned short port = 5000;
    Timing timing;
    int targetPoints = 100;
    double computerAfter = 4; // seconds until a player without an opponent gets the computer; below 0 for never
    std::string minimumVersion = "1.0.0";
    std::uint32_t seed = std::random_device()();
    Faults faults;
    std::string dataFile; // where the world is remembered; without one it ends with the server
    bool isQuiet = false; // nothing happens by itself: no events on the calendar, no gifts or messages unasked
};

struct Player : Parts {
    explicit Player(World& world)
        : world(world) {}

    World& world;
    DataMainServer::UserRep rep;
    DataMainServer::User::UserXPInfo xp;
    Client* client = nullptr; // while logged in; the newest one
    bool isResident = false;  // played by the computer
    KIVO_KEPT(Player, rep, xp, isResident)

    const std::string& Id() const { return rep.UserId; }
    void SetLevel(int level); // at its beginning, and without telling anybody
};

// Everything the server knows.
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

    // Stores what has changed at once, before somebody is told of what must never be lost. Throws when it can't.
    std::function<void()> save = [] {};
    bool isForgetful = false; // the last attempt to store it has failed: whatever is promised now may be lost

    std::string WebAddress(std::string_view path) const { return "http" + address.substr(2) + std::string(path); }

    // A player nobody logs in as may be made, too: an opponent or a friend for the others.
    Player& NewPlayer(std::string name);
    Player* FindPlayer(const std::string& userId);
    const std::vector<std::unique_ptr<Player>>& Players() const { return players; }
    std::vector<Player*> Residents() const;

    double Chance() { return std::uniform_real_distribution<double>()(random); }
    int Number(int from, int to) { return std::uniform_int_distribution<int>(from, to)(random); }

    static std::string NewId();     // as a GUID is written
    static std::string NewSecret(); // admits whoever holds it; never write one to the log
    static std::int64_t UtcTicks(double secondsFromNow = 0);
    static std::int64_t Today() { return UtcTicks() / ticksOfDay; } // the day's number; all days are those of UTC
    static std::int64_t EndOfCurrent(std::int64_t period) { return (UtcTicks() / period + 1) * period; } // in ticks
    // Brings a stored moment within its longest wait, in seconds: the machine's clock may have been ahead back then.
    // True if it was.
    static bool BringWithin(double longestWait, std::int64_t& moment);
    static void UseCalendar(std::int64_t (*utcTicks)()); // tests: theirs; none for the machine's

    static void Log(const std::string& line);

private:
    std::vector<std::unique_ptr<Player>> players;
};

// Runs once the world is loaded and inhabited, before anybody connects:  const AtStart found([](World& world) { … });
struct AtStart {
    explicit AtStart(void (*action)(World&)) { All().push_back(action); }
    static std::vector<void (*)(World&)>& All();
};

}
