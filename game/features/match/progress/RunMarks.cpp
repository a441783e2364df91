/*
 * Draws the marks of a run and animates what the last game changed. Both rows work alike: Show
 * sets the state before the game at once and then plays the win or the loss as a sequence, and a
 * second method takes the loss back later and calls onDone at the end. That second method first
 * completes the running sequence, so it starts from the finished picture. In both rows the marks
 * count from 0, so the number of points or wins before the game is also the index of the mark that
 * this game can earn.
 */
#include "game/features/match/progress/RunMarks.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(RankPointsRow)
KIVO_COMPONENT(ArenaCheckboxView)
KIVO_COMPONENT(ArenaMarksRow)

static constexpr int mostPointBoxes = 12;
static constexpr float hugeMark = 4;

// Runs linearly between the two sizes: from 4 to 1, half of the way gives 4 + (1 - 4) * 0.5 = 2.5.
static Tween ScaleMark(const Ref<CanvasGroup>& mark, float from, float to, float seconds) {
    const auto scale = [mark, from, to](float part) {
        mark->GetTransform().SetLocalScale(Vec3(from + (to - from) * part));
    };
    return Tween::Progress(scale, seconds, mark);
}

void RankPointsRow::Describe(Fields& f) {
    f("pointTemplate", pointTemplate).Required()("pointWinEffect", pointWinEffect).Required();
    f("boxAnimSound", boxAnimSound).Required()("pointSound", pointSound).Required();
    f("wonFromScale", wonFromScale)("wonSeconds", wonSeconds);
    f("lostToScale", lostToScale)("lostSeconds", lostSeconds);
}

Ref<CanvasGroup> RankPointsRow::MarkOf(int index) const {
    return pointViews[static_cast<std::size_t>(index)]->GetComponentInChildren<CanvasGroup>(true);
}

void RankPointsRow::Show(int requiredPoints, int pointsBefore, bool won) {
    sequence.Kill();
    // The exchange empties the list before the new boxes are added, so MarkOf finds only boxes of
    // this showing.
    for (const Ref<SceneObject>& old : std::exchange(pointViews, {}))
        old->Destroy();
    sequence = Tween::Sequence().LinkTo(this).Interval(0.25f);
    // At least one box is made and at most twelve, so the indexes below have a box to point at
    // even when the requirement is 0 or very large.
    const int count = std::clamp(requiredPoints, 1, mostPointBoxes);
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> box =
            pointViews.emplace_back(container->Instantiate(pointTemplate, pointTemplate->GetTransform().Parent()));
        box->SetActive(true);
        box->GetTransform().SetLocalScale(Vec3(0));
        // The comparison becomes 1 or 0: with 2 points, boxes 0 and 1 start filled and the rest
        // empty.
        MarkOf(i)->alpha = i < pointsBefore;
        sequence.Append(Tween::Scale(box, 1, 0.25f)).Call(this, [this] { boxAnimSound->Play(); });
    }
    if (won) {
        // With 5 boxes and 2 points before, a win fills box 2, while a loss below empties box 1,
        // the last one held. A loss with no points leaves the boxes as they are.
        AppendWin(std::clamp(pointsBefore, 0, count - 1));
    } else if (pointsBefore >= 1) {
        const Ref<CanvasGroup> lost = MarkOf(std::min(pointsBefore, count) - 1);
        sequence.Append(Tween::Fade(lost, 0, 1).Ease(Ease::OutSine))
            .Join(ScaleMark(lost, 1, lostToScale, lostSeconds).Ease(Ease::InBack));
    }
}

// Adds to the sequence as it stands, so the caller must have created one. The effect is placed
// when the mark has landed, not when the step is planned.
void RankPointsRow::AppendWin(int index) {
    const Ref<CanvasGroup> mark = MarkOf(index);
    sequence.Append(Tween::Fade(mark, 1, 0.25f).Ease(Ease::OutSine))
        .Join(ScaleMark(mark, wonFromScale, 1, wonSeconds).Ease(Ease::InBack))
        .Call(this, [this, mark] {
            pointSound->Play();
            pointWinEffect->GetTransform().SetPosition(mark->GetTransform().Position());
            pointWinEffect->SetActive(true);
        });
}

void RankPointsRow::RestorePoint(int index, Callback<> onDone) {
    // Jumps to the end of the loss, so that its fade and the returning mark do not pull at the
    // same object.
    sequence.Complete();
    sequence = Tween::Sequence().LinkTo(this);
    const int count = static_cast<int>(pointViews.size());
    // Show must have made the boxes before. A wrong index is logged and then moved to the nearest
    // box, so that onDone is still called and the caller does not wait for it in vain.
    if (index < 0 || index >= count)
        LogUtil::LogError("AnimateResume too {0}: _pointViews.Count = {1}, _lastGameIndex = {2}",
                          index < 0 ? "low" : "high", count, index + 1);
    AppendWin(std::clamp(index, 0, count - 1));
    sequence.Interval(1).Call(std::move(onDone));
}

void ArenaCheckboxView::Describe(Fields& f) {
    f("checkmark", checkmark).Required()("xMark", xMark).Required();
    f("SetCheckmark", &ArenaCheckboxView::SetCheckmark)("SetXMark", &ArenaCheckboxView::SetXMark);
    f("SetEmpty", &ArenaCheckboxView::SetEmpty);
}

void ArenaCheckboxView::Show(bool won, bool lost) {
    checkmark->SetActive(won);
    xMark->SetActive(lost);
}

void ArenaMarksRow::Describe(Fields& f) {
    f("games", games).Required();
}

// Fills the games won before, empties the rest and then marks this game: with 1 win before and a
// loss, the row reads check, cross, empty.
void ArenaMarksRow::Show(int winsBefore, bool won) {
    for (int i = 0; i < std::ssize(games); ++i)
        i < winsBefore ? games[i]->SetCheckmark() : games[i]->SetEmpty();
    // Without a box for this game the row stays as set above, with no animation.
    if (winsBefore < 0 || winsBefore >= std::ssize(games))
        return;
    ArenaCheckboxView& last = *games[winsBefore];
    won ? last.SetCheckmark() : last.SetXMark();
    const Ref<CanvasGroup>& mark = won ? last.checkmark : last.xMark;
    // Hidden at once, or the mark would be seen at full strength during the 0.3 seconds before its
    // fade.
    mark->alpha = 0;
    sequence = Tween::Sequence()
                   .LinkTo(this)
                   .Interval(0.3f)
                   .Append(Tween::Fade(mark, 1, 0.25f).Ease(Ease::OutSine))
                   .Join(ScaleMark(mark, hugeMark, 1, 1.5f).Ease(Ease::OutBounce));
}

void ArenaMarksRow::TakeCrossBack(int index, Callback<> onDone) {
    // The index is that of the lost game and is moved into the row when outside it; the row must
    // have at least one box.
    const Ref<CanvasGroup>& cross = games[std::clamp(index, 0, static_cast<int>(games.size()) - 1)]->xMark;
    sequence.Complete();
    sequence = Tween::Sequence()
                   .LinkTo(this)
                   .Interval(0.3f)
                   .Append(Tween::Fade(cross, 0, 1.1f).Ease(Ease::OutSine))
                   .Join(ScaleMark(cross, 1, hugeMark, 1.5f).Ease(Ease::OutSine))
                   .Call(std::move(onDone));
}

}
