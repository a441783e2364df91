/*
 * Fills an empty world with computer players and lets them act from time to time. Inhabit turns
 * the table into players, each with a country, coins, a face and a level that follow from its row.
 * KeepResidentsBusy then picks residents by chance for an action and puts itself on the world's
 * schedule again, so one call starts a chain that runs on.
 */
#include "devserver/Residents.h"

namespace kivo::devserver {

namespace {

// Women and men in turn.
constexpr struct {
    const char *name, *country;
    int level;
} residents[] = {
    {"Anna", "DE", 2},    {"Marco", "IT", 17},   {"Sofia", "ES", 43},  {"Jack", "US", 3},    {"Chloé", "FR", 20},
    {"Mehmet", "TR", 48}, {"Zofia", "PL", 5},    {"Nikos", "GR", 23},  {"Olivia", "GB", 54}, {"Diego", "MX", 7},
    {"Noa", "IL", 26},    {"Omar", "EG", 61},    {"Ioana", "RO", 9},   {"Ivan", "RU", 30},   {"Mei", "CN", 70},
    {"Liam", "IE", 12},   {"Emma", "CA", 34},    {"Mateo", "AR", 82},  {"Layla", "AE", 14},  {"Jonas", "AT", 38},
    {"Giulia", "IT", 3},  {"Pierre", "FR", 18},  {"Grace", "US", 44},  {"Kenji", "JP", 4},   {"Camila", "CL", 21},
    {"Lukas", "DE", 49},  {"Amara", "NG", 6},    {"Arjun", "IN", 24},  {"Freya", "NO", 55},  {"Tiago", "PT", 8},
    {"Ruby", "AU", 27},   {"Youssef", "MA", 62}, {"Elif", "TR", 10},   {"Henry", "GB", 31},  {"Valentina", "CO", 71},
    {"Felix", "DE", 13},  {"Nora", "CH", 35},    {"Walter", "US", 83}, {"Greta", "DE", 15},  {"Bruno", "BR", 39},
};

// The game's twelve faces are men and women in turn; every third resident wears one of its five pairs of glasses.
std::string AvatarOf(int place) {
    const bool isWoman = place % 2 == 0;
    // A face is 0 to 11, odd for women. Steps of 5 modulo 6 give six women in a row six different
    // faces, and place / 12 shifts the order for each further dozen. Place 2 gets face 5 * 2 + 1 =
    // 11 and glasses 2 % 5 + 1 = 3; 0 means no glasses. Both are stored one higher, so neither
    // byte is zero.
    const int face = (place / 2 * 5 + place / 12) % 6 * 2 + isWoman, glasses = place % 3 == 2 ? place % 5 + 1 : 0;
    return (isWoman ? "FDBAAA????|2" : "MAAAAA????|2") + std::string{char(face + 1), char(glasses + 1)};
}

}

void Inhabit(World& world) {
    // isResident is kept with the player, so a world read back from its data file doesn't get them
    // twice.
    if (!world.Residents().empty())
        return;
    // Must be a reference into the table: the place for AvatarOf is found by subtracting
    // addresses.
    for (const auto& resident : residents) {
        Player& player = world.NewPlayer(resident.name);
        player.isResident = true;
        player.rep.CountryCode = resident.country;
        // Level 2 gives 200 times 5 to 20, plus 2'000: between 3'000 and 6'000 coins.
        player.rep.Coins = 50 * resident.level * resident.level * world.Number(5, 20) + 2'000;
        player.rep.AvatarData = AvatarOf(static_cast<int>(&resident - residents));
        player.SetLevel(resident.level);
    }
}

void KeepResidentsBusy(World& world, double everySeconds, int atFirst, void (*action)(Player&), int minLevel) {
    // Chosen anew on each run, so a resident who has reached minLevel since then takes part.
    std::vector<Player*> able = world.Residents();
    std::erase_if(able, [minLevel](const Player* resident) { return resident->rep.Level < minLevel; });
    // Number needs a range that isn't empty, hence the check. The same resident may be drawn more
    // than once.
    for (int i = 0; i < atFirst && !able.empty(); ++i)
        action(*able[world.Number(0, static_cast<int>(able.size()) - 1)]);
    // The wait is between half and one and a half times everySeconds, so 60 means 30 to 90
    // seconds. Later runs do one action each. A quiet world gets only the first ones.
    if (!world.options.isQuiet)
        world.schedule.Later(everySeconds * (0.5 + world.Chance()),
                             [=, &world] { KeepResidentsBusy(world, everySeconds, 1, action, minLevel); });
}

}
