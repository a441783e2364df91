/*
 * Counts the coins won by club members and closes the weeks and months. CountWinnings first lets
 * CloseClubWeekIfOver finish a period that has run out, so a win falls into the new one. CloseWeek
 * then turns the counts into last week's results and clears them.
 */
#include "devserver/Pages.h"
#include "devserver/clubs/Clubs.h"
#include "devserver/tables/Tables.h"

// The coins that members win are counted by weeks, which begin on Monday; the best three clubs get a trophy.
namespace kivo::devserver {

namespace {

// A month here is 28 days, not a calendar month.
constexpr std::int64_t day = ticksOfDay, week = 7 * day, month = 4 * week;

void CloseWeek(World& world) {
    constexpr const char* trophies[] = {"CLUBTROPHY_1STPLACE", "CLUBTROPHY_2NDPLACE", "CLUBTROPHY_3RDPLACE"};
    int place = 0;
    for (Club* club : ClubsByCoins(world, false)) {
        club->lastWeekCoins = club->WeekCoins();
        // Places count from 0, and clubs without coins get none: 500, 200 and 0 coins give 0, 1
        // and -1.
        club->lastWeekRank = club->lastWeekCoins > 0 ? place++ : -1;
        if (club->lastWeekRank >= 0 && club->lastWeekRank < std::ssize(trophies))
            club->trophies.push_back(trophies[club->lastWeekRank]);
        for (Membership& member : club->members)
            member.weekCoins = 0;
        TellMembers(world, *club);
    }
}

void CountWinnings(World& world, const MatchReport& match) {
    const Player* winner = match.Winner();
    Club* club = winner ? ClubOf(*winner) : nullptr;
    if (!club || match.request.areFriends)
        return;
    CloseClubWeekIfOver(world);
    Membership& member = *club->Find(winner->Id());
    member.weekCoins += match.request.bet;
    member.monthCoins += match.request.bet;
}

const AfterMatch clubsCount(CountWinnings);
const Page endWeek("/debug/clubs/end-week", "ends the clubs' week",
                   [](World& world, const HttpRequest&) { CloseWeek(world); });

}

// Clubs with equal coins keep the register's order. The pointers lead into the register.
std::vector<Club*> ClubsByCoins(World& world, bool lastWeek) {
    std::vector<Club*> ranked;
    for (auto& [id, club] : world.Get<ClubRegister>().clubs)
        ranked.push_back(&club);
    std::ranges::stable_sort(ranked, std::greater(),
                             [lastWeek](Club* c) { return lastWeek ? c->lastWeekCoins : c->WeekCoins(); });
    return ranked;
}

std::int64_t ClubWeekEnd() {
    return World::EndOfCurrent(week);
}

void CloseClubWeekIfOver(World& world) {
    auto& all = world.Get<ClubRegister>();
    // A count of 0 means that nothing was stored yet, so the first call only notes the number.
    // Going from 10 to 11 closes the period; from 11 to 10 just stores 10.
    const auto turned = [](int& counted, std::int64_t length) {
        const int before = std::exchange(counted, static_cast<int>(World::UtcTicks() / length));
        return before != 0 && before < counted; // not when the machine's clock is set back
    };
    if (turned(all.week, week))
        CloseWeek(world);
    if (turned(all.month, month))
        for (auto& [id, club] : all.clubs)
            for (Membership& member : club.members)
                member.monthCoins = 0;
}

}
