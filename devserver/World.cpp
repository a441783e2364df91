#include "devserver/World.h"

#include <cstdio>

namespace kivo::devserver {

namespace {

std::string HexDigits(std::size_t count) {
    static std::random_device device; // never the seeded generator: its numbers can be foretold
    std::string text(count, '0');
    for (char& digit : text)
        digit = "0123456789abcdef"[device() % 16];
    return text;
}

}

std::string World::NewSecret() {
    return HexDigits(40);
}

std::string World::NewId() {
    return HexDigits(8) + '-' + HexDigits(4) + '-' + HexDigits(4) + '-' + HexDigits(4) + '-' + HexDigits(12);
}

std::int64_t World::UtcTicks(double secondsFromNow) {
    constexpr std::int64_t ticksPerSecond = 10'000'000, ticksUntil1970 = 621'355'968'000'000'000;
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    return ticksUntil1970 + static_cast<std::int64_t>((now + secondsFromNow) * ticksPerSecond);
}

void World::Log(const std::string& line) {
    std::fprintf(stderr, "devserver: %s\n", line.c_str());
}

Player& World::NewPlayer(std::string name) {
    Player& player = *players.emplace_back(std::make_unique<Player>());
    player.rep.UserId = NewId();
    player.rep.Name = std::move(name);
    player.rep.PictureURL = "";
    player.rep.AvatarData = ""; // the game draws one for whoever has none
    player.rep.Coins = 25'000;
    player.rep.Level = 12;
    player.rep.CountryCode = "DE";
    player.rep.ActiveDiceId = 1;
    player.xp.CurrentLevel = 12;
    player.xp.CurrentXP = 120;
    player.xp.XPNeededToLevelUp = 600;
    return player;
}

Player* World::FindPlayer(const std::string& userId) {
    const auto found =
        std::find_if(players.begin(), players.end(), [&](const auto& player) { return player->Id() == userId; });
    return found == players.end() ? nullptr : found->get();
}

}
