/*
 * Turns the game counts of a profile into the texts of the statistics panel: ratios, a total, and
 * a coloured row of recent results. Set does it all in one call and keeps nothing of the profile.
 */
#include "game/features/profile/ProfileStatistics.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"

namespace kivo {

KIVO_COMPONENT(ProfileStatistics)

void ProfileStatistics::Describe(Fields& f) {
    f("winRatio", winRatio)("totalGames", totalGames)("totalKnocks", totalKnocks)("totalGins", totalGins);
    f("winsAndLoses", winsAndLoses)("winColor", winColor)("loseColor", loseColor);
}

float ProfileStatistics::CalculateWinRatio(float gamesWon, float gamesLost) {
    // Without any games the result is 0 instead of a division by zero. Three won and one lost give
    // 0.75.
    return gamesWon + gamesLost == 0 ? 0 : gamesWon / (gamesWon + gamesLost);
}

void ProfileStatistics::Set(const DataMainServer::User::GetProfileInfoRes& profile) {
    const float knocks = profile.GameRoundKnockCount, gins = profile.GameRoundGinCount;
    winRatio->SetText(Format("{0:P2}", CalculateWinRatio(profile.GameWinCount, profile.GameLoseCount)));
    // Widened before the addition, so two large counts can't overflow int.
    totalGames->SetText(std::to_string(std::int64_t(profile.GameWinCount) + profile.GameLoseCount));
    // The same formula gives each one's share of both: 30 knocks and 10 gins make 0.75 and 0.25.
    totalKnocks->SetText(Format("{0:P0}", CalculateWinRatio(knocks, gins)));
    totalGins->SetText(Format("{0:P0}", CalculateWinRatio(gins, knocks)));
    winsAndLoses->SetText(CreateUserHistory(profile.GameWinHistory));
}

std::string ProfileStatistics::CreateUserHistory(const std::vector<wire::Flag>& newestFirst) const {
    constexpr std::size_t shown = 6;
    std::string history;
    for (std::size_t i = 0; i < std::min(shown, newestFirst.size()); ++i) {
        const std::string game = "<color=" + (newestFirst[i] ? winColor + ">W" : loseColor + "> L") + "</color>";
        // Each older game is put in front of the text so far. A win, then two losses, counted from
        // the newest, read L L W.
        history.insert(0, i == 0 ? "<size=37>" + game + "</size>" : game);
    }
    return history.empty() ? "-" : history;
}

}
