#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/Leaderboards.h"

namespace kivo {

class FadeInOut;
class LeaderboardsRewardsDisplay;
class ScrollView;

// What the boards of players and of clubs share: they are fetched when first shown, and the own row stays at the
// window's edge while it is scrolled out of sight.
class LeaderboardList : public KivoBehaviour {
public:
    static constexpr int TopCount = 15, AroundCountHalf = 10;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void OnEnable() override;
    void LateUpdate() override;

    void Retry();
    static void FadeOver(Ref<LeaderboardList>& visible, const Ref<LeaderboardList>& next);
    const std::optional<std::int64_t>& ResetTicksUTC() const { return resetTicks; } // none until it is loaded

protected:
    using Rewards = Shared<DataMainServer::Leaderboards::LeaderboardRewards>;
    using FillRow = std::function<void(SceneObject& row)>;

    virtual void LoadLeaderboard() = 0; // ends in Loaded or Failed
    void Loaded(std::int64_t resetTicksUTC, const Rewards& newRewards);
    void Failed(const std::string& logLine);
    void AskAgainWhenShown() { wasRequested = false; }

    void AddRow(const FillRow& fill);
    void AddOwnRow(const FillRow& fill);
    Color NextBarColor() { return barColors[bgColorIndex++ % barColors.size()]; }

    Container* container = nullptr;
    bool countrySpecific = false;
    Color ownMarkColor;

private:
    Ref<SceneObject> CreateRow(Transform& parent, const FillRow& fill);
    void ShowRewards();

    Ref<ScrollView> scrollView;
    Ref<SceneObject> rowTemplate, errorPanel;
    Ref<FadeInOut> loadingPanel;
    Ref<LeaderboardsRewardsDisplay> rewardsDisplay; // may be missing
    std::vector<Color> barColors;

    std::size_t bgColorIndex = 0;
    bool wasRequested = false;
    std::optional<std::int64_t> resetTicks;
    Rewards rewards;
    Ref<RectTransform> ownRow, ownBar;
};

}
