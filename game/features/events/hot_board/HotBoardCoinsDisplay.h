#pragma once
#include "game/features/lobby/hot_board/HotBoard.h"
#include "game/features/match/progress/GamePointsDisplay.h"

namespace kivo {

class BattlePassHelper;
class Text;

// At the table: how long the run is now, and what the win has paid.
class HotBoardCoinsDisplay : public GamePointsDisplay {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

private:
    void PostStart() override;
    void Display(const ClaimWinRes& claim);
    Routine FlyRewards(bool passRuns);

    HotBoardRewardClaimer* claimer = nullptr;
    BattlePassHelper* pass = nullptr;
    Ref<Text> _coinsText, _seasonPassPoints;
    Ref<RectTransform> _coinsAnimSource, _bpPointItem;
};

}
