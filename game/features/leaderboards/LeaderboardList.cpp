/*
 * Runs the life of a board: OnEnable asks once through Retry, the derived class loads and adds
 * rows, then Loaded or Failed settles the panels. Reset time and rewards are kept, so a board
 * shown again needs no new request. Each frame LateUpdate places a copy of the own row at the
 * window's edge while the real one is scrolled away.
 */
#include "game/features/leaderboards/LeaderboardList.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/features/leaderboards/LeaderboardsRewardsDisplay.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

constexpr float boardFadeTime = 0.4f;

void LeaderboardList::Describe(Fields& f) {
    f("scrollView", scrollView)("rowTemplate", rowTemplate)("errorPanel", errorPanel)("loadingPanel", loadingPanel);
    f("rewardsDisplay", rewardsDisplay)("countrySpecific", countrySpecific)("ownMarkColor", ownMarkColor);
    f("barColors", barColors).Required()("Retry", &LeaderboardList::Retry);
}

void LeaderboardList::OnEnable() {
    // Runs on every showing, so a rewards display shared by several boards follows the visible
    // one, and is hidden while this board has no rewards yet.
    ShowRewards();
    if (!wasRequested)
        Retry();
}

void LeaderboardList::Retry() {
    // Set before loading, because a load that fails at once may clear the mark again through
    // AskAgainWhenShown.
    wasRequested = true;
    errorPanel->SetActive(false);
    loadingPanel->FadeIn(0);
    LoadLeaderboard();
}

void LeaderboardList::FadeOver(Ref<LeaderboardList>& visible, const Ref<LeaderboardList>& next) {
    // Choosing the visible board again must not restart its fade.
    if (visible == next)
        return;
    if (visible)
        visible->SetActive(false);
    visible = next;
    next->SetActive(true);
    const Ref<CanvasGroup> group = next->GetComponent<CanvasGroup>();
    // A fade still running from an earlier quick switch would fight with the new one over the same
    // group.
    Tween::Kill(group);
    Tween::Fade(group, 1, 1).From(0.0f);
}

void LeaderboardList::Loaded(std::int64_t resetTicksUTC, const Rewards& newRewards) {
    resetTicks = resetTicksUTC;
    rewards = newRewards;
    loadingPanel->FadeOut(boardFadeTime);
    // The answer may come after another board was chosen. Then the rewards are only stored, and
    // OnEnable shows them later.
    if (IsActiveAndEnabled())
        ShowRewards();
}

void LeaderboardList::Failed(const std::string& logLine) {
    LogUtil::LogError(logLine);
    loadingPanel->FadeOut(boardFadeTime);
    errorPanel->SetActive(true);
}

void LeaderboardList::ShowRewards() {
    if (rewardsDisplay)
        rewards ? rewardsDisplay->Show(*rewards) : rewardsDisplay->Hide();
}

Ref<SceneObject> LeaderboardList::CreateRow(Transform& parent, const FillRow& fill) {
    const Ref<SceneObject> row = container->Instantiate(rowTemplate, &parent);
    row->SetActive(true);
    fill(*row);
    return row;
}

void LeaderboardList::AddRow(const FillRow& fill) {
    CreateRow(*scrollView->Content(), fill);
}

void LeaderboardList::AddOwnRow(const FillRow& fill) {
    // Only the first own entry gets a bar; a further one becomes a plain row.
    if (ownRow)
        return AddRow(fill);
    ownRow = &CreateRow(*scrollView->Content(), fill)->GetRect();
    ownBar = &CreateRow(scrollView->Viewport(), fill)->GetRect();
    ownBar->Owner().SetName("userSnappingBar");
}

void LeaderboardList::LateUpdate() {
    if (!ownRow)
        return;
    // The row's place must be final before it is measured, or the bar would be put by a stale
    // layout.
    Layout::Settle(*scrollView->Content());
    const RectTransform& window = scrollView->Viewport();
    const float height = ownRow->GetRect().Height();
    // The centre of the own row measured from the centre of the window: 0 is the middle, positive
    // is above it.
    const float y = window.InverseTransformPoint(ownRow->TransformPoint(Vec3(ownRow->GetRect().Center(), 0))).y -
        window.GetRect().Center().y;
    // The farthest a row's centre can be from the middle while the row is wholly inside. A window
    // 600 high and a row 80 high give 260: at y = 200 the bar is off, at y = 300 it shows at 260.
    // The floor of 0 keeps the bounds of clamp in order when the row is taller than the window.
    const float furthest = std::max(0.0f, (window.GetRect().Height() - height) / 2);
    ownBar->SetActive(std::abs(y) > furthest + 1);
    ownBar->SetAnchors({0, 0.5f}, {1, 0.5f});
    ownBar->SetSizeDelta({0, height});
    ownBar->SetAnchoredPosition({0, std::clamp(y, -furthest, furthest)});
}

}
