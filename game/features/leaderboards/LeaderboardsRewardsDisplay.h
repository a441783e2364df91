#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/Leaderboards.h"

namespace kivo {

class FadeInOut;
class Text;
class TrophyPreviewButton;

// What the best places of the board that is shown win.
class LeaderboardsRewardsDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Show(const DataMainServer::Leaderboards::LeaderboardRewards& rewards);
    void Hide();

private:
    Ref<FadeInOut> fade;
    std::vector<Ref<Text>> coins; // the first three places, then the two ranges
    std::vector<Ref<Text>> ranges;
    std::vector<Ref<TrophyPreviewButton>> trophies; // of the first three
};

}
