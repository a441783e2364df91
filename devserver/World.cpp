/*
 * Holds the state behind the world: the parts kept by name, the players, the ids and the time. A
 * stored value waits in Parts until its type is first asked for and is unpacked then. Time and ids
 * both depend on the calendar, which tests can replace to make them repeatable.
 */
#include "devserver/World.h"

#include <cstdio>

namespace kivo::devserver {

namespace {

// One for the whole process, not for each world; null means the machine's clock.
std::int64_t (*calendar)() = nullptr;

std::string HexDigits(std::size_t count) {
    static std::random_device device; // never the world's generator: its numbers can be foretold
    static std::mt19937 ofTests;      // but on a test's calendar every run has the same ids, and so their same order
    std::string text(count, '0');
    for (char& digit : text)
        digit = "0123456789abcdef"[(calendar ? ofTests() : device()) % 16];
    return text;
}

}

// Get calls this before it sets part.value. If it throws, the part stays without value and pack,
// so the next Get tries again and ForEachKept passes it over. Names must differ because they are
// the keys under which values are stored.
void Parts::Keep(Part& part, std::string_view name, std::function<std::string()> pack,
                 const std::function<void(std::string_view)>& unpack) {
    for (const auto& [type, other] : parts)
        if (other.name == name)
            throw std::logic_error("two kept structs are called " + std::string(name));
    if (const auto found = remembered.find(name); found != remembered.end()) {
        unpack(found->second); // a damaged value throws, and stays as it is stored
        remembered.erase(found);
    }
    part.name = name;
    part.pack = std::move(pack);
}

void Parts::ForEachKept(const std::function<void(std::string_view, std::string)>& visit) const {
    // Parts of types that aren't kept have no pack and are left out.
    for (const auto& [type, part] : parts)
        if (part.pack)
            visit(part.name, part.pack());
}

void Player::SetLevel(int level) {
    rep.Level = xp.CurrentLevel = level;
    xp.CurrentXP = 0;
    // Level 3 needs 150 points, for example.
    xp.XPNeededToLevelUp = 50 * level;
}

std::vector<void (*)(World&)>& AtStart::All() {
    static std::vector<void (*)(World&)> all;
    return all;
}

std::vector<Player*> World::Residents() const {
    std::vector<Player*> residents;
    for (const auto& player : players)
        if (player->isResident)
            residents.push_back(player.get());
    return residents;
}

void World::UseCalendar(std::int64_t (*utcTicks)()) {
    calendar = utcTicks;
}

std::string World::NewSecret() {
    return HexDigits(40);
}

std::string World::NewId() {
    return HexDigits(8) + '-' + HexDigits(4) + '-' + HexDigits(4) + '-' + HexDigits(4) + '-' + HexDigits(12);
}

std::int64_t World::UtcTicks(double secondsFromNow) {
    // Ticks are 100 nanoseconds, counted from the beginning of year 1; 719'162 days lie between
    // that and 1970.
    constexpr std::int64_t ticksPerSecond = 10'000'000, ticksUntil1970 = 621'355'968'000'000'000;
    if (calendar)
        return calendar() + static_cast<std::int64_t>(secondsFromNow * ticksPerSecond);
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    // The part before 1970 is added as an integer, because a double of that size could only hold
    // steps of 128 ticks.
    return ticksUntil1970 + static_cast<std::int64_t>((now + secondsFromNow) * ticksPerSecond);
}

// Only moments too far ahead are changed, never past ones. With a longest wait of 900 seconds, a
// moment 950 seconds ahead stays, and one 1'000 seconds ahead is brought back to 900.
bool World::BringWithin(double longestWait, std::int64_t& moment) {
    constexpr double grace = 60; // clocks are set right by moments all the time
    if (moment <= UtcTicks(longestWait + grace))
        return false;
    moment = UtcTicks(longestWait);
    return true;
}

void World::Log(const std::string& line) {
    std::fprintf(stderr, "devserver: %s\n", line.c_str());
}

Player& World::NewPlayer(std::string name) {
    // Each player has its own allocation, so references and pointers to it stay valid when the
    // vector grows.
    Player& player = *players.emplace_back(std::make_unique<Player>(*this));
    player.rep.UserId = NewId();
    player.rep.Name = std::move(name);
    player.rep.Coins = 2'000;
    player.rep.CountryCode = "DE";
    player.SetLevel(1);
    return player;
}

Player* World::FindPlayer(const std::string& userId) {
    const auto found =
        std::find_if(players.begin(), players.end(), [&](const auto& player) { return player->Id() == userId; });
    return found == players.end() ? nullptr : found->get();
}

}
