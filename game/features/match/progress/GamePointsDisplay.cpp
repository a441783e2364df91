/*
 * Plays the pop-up that slides in with the old total, lets the new points rise, swaps in the sum
 * and slides out again. ScheduleDisplay hands the data to the table's queue as a std::any, and
 * Show receives it back when the turn comes. Start must have run before, because it measures the
 * resting positions that the animations use. One sequence, _pointUpSeq, is shared by Show and
 * Hide, so each kills the other's movement before starting its own.
 */
#include "game/features/match/progress/GamePointsDisplay.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

static constexpr float pointsSlideSeconds = 0.2f, pointsShownSeconds = 3;

void GamePointsDisplay::Describe(Fields& f) {
    f("_panelSceneObject", _panelSceneObject).Required()("_fullPointsText", _fullPointsText).Required();
    f("_newPointsText", _newPointsText).Required()("_newPointsFade", _newPointsFade).Required();
    f("_normalPointsColor", _normalPointsColor)("_premiumPointsColor", _premiumPointsColor)("_closeButton",
                                                                                            _closeButton);
}

void GamePointsDisplay::Start() {
    if (_closeButton)
        _closeButton->OnClick(this, &GamePointsDisplay::Hide);
    const RectTransform& panel = _panelSceneObject->GetRect();
    _rectStartPos = _newPointsFade->GetRect().AnchoredPosition();
    // The layout's own position is where the panel rests when shown, and the start lies one panel
    // width to the left: a panel 300 wide at x = 0 comes from x = -300. Both are read here before
    // an animation has moved anything.
    _bgEndPos = panel.AnchoredPosition();
    _bgStartPos = _bgEndPos - Vec2(panel.GetRect().Width(), 0);
    _newPointsFade->alpha = 0;
    _panelSceneObject->Parent()->SetActive(false);
    PostStart();
}

void GamePointsDisplay::OnDestroy() {
    // A running sequence would go on to touch objects that are being destroyed.
    _pointUpSeq.Kill();
    PostDestroy();
}

void GamePointsDisplay::ScheduleDisplay(ShowData data) {
    // The time asked of the queue grows with the extra stay: 2 seconds more make 5.
    const float seconds = data.AdditonalStayShownTime + pointsShownSeconds;
    _leftShowQueue->RequestShowAsap(this, this, seconds, std::move(data));
}

float GamePointsDisplay::GetHeightForDisplay(const std::any&) const {
    if (IsAbleToShow())
        return _panelSceneObject->GetRect().GetRect().Height();
    LogUtil::LogError("You should not call GetHeightForDisplay if IsAbleToShow == false");
    return 0;
}

void GamePointsDisplay::Show(const std::any& showData) {
    // The pointer form of any_cast gives null for another type instead of throwing, so foreign
    // data is ignored.
    const auto* data = std::any_cast<ShowData>(&showData);
    if (!IsAbleToShow() || !data)
        return;
    LogUtil::Log("{0}", _panelSceneObject->Name());
    RectTransform &panel = _panelSceneObject->GetRect(), &rising = _newPointsFade->GetRect();
    _newPointsText->SetColor(data->UsePremiumColor ? _premiumPointsColor : _normalPointsColor);
    _fullPointsText->SetText((data->AddPlusSignToPoints ? "+" : "") + std::to_string(data->OldTotalPoints));
    _newPointsText->SetText("+" + std::to_string(data->OffsetPoints));
    // An earlier showing may have been cut off halfway, so fade, scale and both positions are put
    // back first.
    _newPointsFade->alpha = 0;
    rising.SetLocalScale(Vec3(1));
    rising.SetAnchoredPosition(_rectStartPos);
    panel.SetAnchoredPosition(_bgStartPos);
    // Panel and parent are both switched on, since the last showing may have hidden either of
    // them.
    _panelSceneObject->SetActive(true);
    _panelSceneObject->Parent()->SetActive(true);

    // Added in 64 bits, so that two large ints do not overflow.
    const std::int64_t total = std::int64_t(data->OldTotalPoints) + data->OffsetPoints;
    // Chosen now and captured by value, because data points into the caller's std::any, which may
    // be gone when the sequence ends.
    const Ref<SceneObject> hidden =
        data->DisableSelfInsteadOfParent ? _panelSceneObject.Get() : _panelSceneObject->Parent();
    constexpr Ease ease = Ease::OutSine;
    _pointUpSeq.Kill();
    // The sum replaces the old total after 0.2 + 0.35 + 0.5 + 1.2 = 2.25 seconds. The flag used as
    // a fade target becomes 1 or 0: with 0 the new points stay invisible, but the steps and their
    // timing remain the same.
    _pointUpSeq = Tween::Sequence()
                      .Append(Tween::AnchoredPosition(panel, _bgEndPos, pointsSlideSeconds).Ease(ease))
                      .Interval(0.35f)
                      .Append(Tween::Fade(_newPointsFade, data->PlayStandardPointsEarningAnimation, 0.5f).Ease(ease))
                      .Join(Tween::Scale(rising, 1.4f, 0.5f).Ease(ease))
                      .Join(Tween::AnchoredY(rising, _rectStartPos.y + 50, 0.5f).Ease(ease))
                      .Interval(1.2f)
                      .Call(this, [this, total] { _fullPointsText->SetText(std::to_string(total)); })
                      .Interval(std::max(0.0f, data->AdditonalStayShownTime))
                      .Append(Tween::AnchoredY(rising, _rectStartPos.y + 100, 0.8f).Ease(ease))
                      .Join(Tween::Fade(_newPointsFade, 0, 0.8f).Ease(ease))
                      .Join(Tween::Scale(rising, 1, 0.8f).Ease(ease))
                      .Interval(0.8f)
                      .Append(Tween::AnchoredPosition(panel, _bgStartPos, pointsSlideSeconds).Ease(ease))
                      .Call(this, [hidden] { hidden->SetActive(false); });
    data->RunAtStart.Run("RunAtStart");
}

void GamePointsDisplay::Hide() {
    // Stops the showing wherever it is, so the panel slides out from its present place and no
    // later step of the old sequence runs.
    _pointUpSeq.Kill();
    _pointUpSeq =
        Tween::Sequence()
            .Append(Tween::AnchoredPosition(_panelSceneObject, _bgStartPos, pointsSlideSeconds).Ease(Ease::OutSine))
            .Call(this, [this] { _panelSceneObject->Parent()->SetActive(false); });
}

}
