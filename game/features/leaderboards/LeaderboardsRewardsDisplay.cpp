/*
 * Shows the prizes of one board, fading in as Show fills the texts and trophies and fading out on
 * Hide.
 */
#include "game/features/leaderboards/LeaderboardsRewardsDisplay.h"
#include "engine/ui/Text.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

KIVO_COMPONENT(LeaderboardsRewardsDisplay)

constexpr float rewardsFadeTime = 0.2f;

void LeaderboardsRewardsDisplay::Describe(Fields& f) {
    f("fade", fade)("coins", coins)("ranges", ranges)("trophies", trophies);
}

void LeaderboardsRewardsDisplay::Show(const DataMainServer::Leaderboards::LeaderboardRewards& rewards) {
    fade->FadeIn(rewardsFadeTime);
    // The order must match that of the coins texts; at() throws if there are fewer than five.
    const std::int64_t amounts[] = {rewards.CoinsForRank1, rewards.CoinsForRank2, rewards.CoinsForRank3,
                                    rewards.CoinsForRange1, rewards.CoinsForRange2};
    for (std::size_t i = 0; i < std::size(amounts); ++i)
        coins.at(i)->SetText(CoinFormats::ComaSeparated(amounts[i]));
    // The plus widens a byte-sized number to int, so that it is printed as a number and not as a
    // character: 4 and 10 give "4-10".
    ranges.at(0)->SetText(Format("{0}-{1}", +rewards.Range1Start, +rewards.Range1End));
    ranges.at(1)->SetText(Format("{0}-{1}", +rewards.Range2Start, +rewards.Range2End));
    const std::string ids[] = {rewards.TrophyIdForRank1, rewards.TrophyIdForRank2, rewards.TrophyIdForRank3};
    for (std::size_t i = 0; i < std::size(ids); ++i) {
        // A place without a trophy hides its button, and SetTrophy is never given an empty id. A
        // button used before for another board is switched on again here.
        trophies.at(i)->SetActive(!ids[i].empty());
        if (!ids[i].empty())
            trophies[i]->SetTrophy(ids[i], 1);
    }
}

void LeaderboardsRewardsDisplay::Hide() {
    fade->FadeOut(rewardsFadeTime);
}

}
