#pragma once
#include "devserver/clubs/Clubs.h"

namespace kivo::devserver {

// The clash: seasons of battles between pairs of clubs, with a pause before each.
struct ClashBattle {
    ClashWire::ClashBattleState state;
    ClubWire::BasicClubInfo club1, club2; // as they were at the start; a club may end before its battle
    std::vector<ClashWire::ClubClashBattleContributionLog> log;
    KIVO_KEPT(ClashBattle, state, club1, club2, log)
};

struct ClashSeason {
    static constexpr int battlesOfSeason = 10, knockoutLead = 500, highestRank = 15;
    static constexpr int leastMembers = 1, qualifyingWins = 1, pointsForReward = 1;
    static constexpr double battleSeconds = 2 * 3600, pauseSeconds = 10 * 60;

    int number = 1, phase = 0;
    bool isFighting = false;
    std::int64_t phaseStart = 0, phaseEnd = 0;
    std::vector<ClashBattle> battles;
    KIVO_KEPT(ClashSeason, number, phase, isFighting, phaseStart, phaseEnd, battles)

    ClashBattle* BattleOf(const std::string& clubId);
    std::int64_t End() const;
};

ClashSeason& CurrentSeason(World& world);
ClashWire::ClubClashGeneralFeatureInfo ClashRules(World& world);
ClashWire::ClubClashStateOfClub_MediumInfo ClashStateOf(World& world, const Club* club);

// Points for the member's club, if it is in a battle. The answer is what the member's game is told after a match.
ClashWire::ClashBattleContributionEvt Contribute(Player& member, int points);

void RunClashByItself(World& world); // battles begin and end on time, and residents fight
bool IsLedByResident(World& world, const Club& club);

}
