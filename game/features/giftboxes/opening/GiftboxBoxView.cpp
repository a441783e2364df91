/*
 * Moves the giftboxes on screen, in two independent kinds. The larger view keeps its current
 * movement in one field, and each new step first completes the one before, so steps build on
 * finished positions and the latest can be cut short from outside. Its steps are meant to run in
 * order: drop in, open, jump per card, leave. The plainer box sets up its hidden state once, then
 * shows itself and reports back when it stands open.
 */
#include "game/features/giftboxes/opening/GiftboxBoxView.h"

namespace kivo {

KIVO_COMPONENT(GiftboxBoxView)
KIVO_COMPONENT(GiftboxAnimator)

namespace {
// Wider and flatter, for the moments when the box hits the floor and when it gathers itself to
// leave.
const Vec3 squashed(1.2f, 0.8f, 1);
}

void GiftboxBoxView::Describe(Fields& f) {
    f("tier", tier)("giftboxTransform", giftboxTransform).Required()("floorTransform", floorTransform).Required();
    f("originPoint", originPoint)("impactPoint", impactPoint)("targetPoint", targetPoint)("fadeOutPoint", fadeOutPoint);
    f("cardOriginPoint", cardOriginPoint).Required()("boxAnimator", boxAnimator).Required();
    f("glowAnimator", glowAnimator).Required()("shadowAnimator", shadowAnimator).Required();
    f("spawnCardAnimator", spawnCardAnimator).Required();
}

TweenSequence GiftboxBoxView::Begin() {
    // Completing the old movement first matters most for the relative jumps: one cut off halfway
    // would leave the box off its place, and the next would start from there.
    tween.Complete();
    const TweenSequence sequence = Tween::Sequence().LinkTo(*this);
    tween = sequence;
    return sequence;
}

Tween GiftboxBoxView::FadeInBox() {
    SetActive(true);
    GetTransform().SetLocalScale(Vec3(0.9f));
    giftboxTransform->SetPosition(originPoint->Position());
    floorTransform->SetPosition(impactPoint->Position());
    shadowAnimator->SetBool("Opened", true);
    // After a wait of 0.3 s the box falls for 0.3 s, is flattest just as it lands, and regains its
    // shape in 0.1 s, so the returned movement takes 0.7 s.
    return Begin()
        .Interval(0.3f)
        .Append(Tween::Move(giftboxTransform, impactPoint->Position(), 0.3f).Ease(Ease::InSine))
        .Join(Tween::Scale(giftboxTransform, squashed, 0.3f).Ease(Ease::InSine))
        .Append(Tween::Scale(giftboxTransform, 1, 0.1f).Ease(Ease::OutSine));
}

Tween GiftboxBoxView::OpenBox() {
    // The glow is activated before it is told to play. The closing interval makes whoever waits
    // for this step wait 0.2 s longer than the box moves.
    glowAnimator->SetActive(true);
    glowAnimator->Play("Giftbox_glow_start");
    boxAnimator->Play("Giftbox_opening_1");
    // The view shrinks first in every step, so that the box ends exactly on its point.
    return Begin()
        .Append(Tween::Scale(&GetTransform(), 0.8f, 0.5f).Ease(Ease::InSine))
        .Join(Tween::Move(giftboxTransform, targetPoint->Position(), 0.5f).Ease(Ease::InSine))
        .Join(Tween::Move(floorTransform, targetPoint->Position(), 0.5f).Ease(Ease::InSine))
        .Interval(0.2f);
}

void GiftboxBoxView::PlayItemAnimation() {
    shadowAnimator->SetTrigger("Jump");
    spawnCardAnimator->Play("Giftbox_GetCardGlow");
    const TweenSequence jump = Begin();
    // Both rounds are relative and cancel out: from scale 1 the box goes to 0.8 wide and 1.2 high
    // in 1/6 s, 50 units up, then back to 1 and down again in 1/3 s.
    for (const float side : {1.f, -1.f}) { // out, and back in twice the time
        const float seconds = side > 0 ? 0.5f / 3 : 1.f / 3;
        jump.Append(Tween::LocalMoveY(giftboxTransform, 50 * side, seconds).Relative().Ease(Ease::InBack))
            .Join(Tween::Scale(giftboxTransform, Vec3(-0.2f, 0.2f, 0) * side, seconds).Relative().Ease(Ease::InBack));
    }
}

Tween GiftboxBoxView::FadeOutBox() {
    shadowAnimator->SetBool("Opened", false);
    // The squash takes 0.1 s, and the way out 0.3 s while the shape recovers. The object is
    // switched off at the end; FadeInBox switches it on again and puts the box back at its origin.
    return Begin()
        .Append(Tween::Scale(giftboxTransform, squashed, 0.1f).Ease(Ease::InSine))
        .Append(Tween::Move(giftboxTransform, fadeOutPoint->Position(), 0.3f).Ease(Ease::OutSine))
        .Join(Tween::Scale(giftboxTransform, 1, 0.3f).Ease(Ease::OutSine))
        .OnComplete(this, [this] { SetActive(false); });
}

void GiftboxAnimator::Describe(Fields& f) {
    f("boxTransform", boxTransform).Required()("canvasGroup", canvasGroup).Required();
    f("closedSceneObject", closedSceneObject).Required()("openedSceneObject", openedSceneObject).Required();
    // The name PlayShow is bound to UI_Show, which takes no callback.
    f("PlayShow", &GiftboxAnimator::UI_Show)("PlayGiveReward", &GiftboxAnimator::PlayGiveReward);
}

void GiftboxAnimator::Init() {
    // Start and the Play methods all come through here. If PlayShow runs before Start, the flag
    // keeps Start from hiding the box again in mid-show.
    if (std::exchange(initialized, true))
        return;
    boxTransform->SetActive(false);
    closedSceneObject->SetActive(true);
    openedSceneObject->SetActive(false);
    canvasGroup->alpha = 0;
}

void GiftboxAnimator::PlayShow(Callback<> onComplete) {
    Init();
    boxTransform->SetActive(true);
    Tween::Fade(canvasGroup, 1, 1.25f).Ease(Ease::OutSine);
    Tween::LocalMoveY(boxTransform, -700, 1.25f).FromOffset().Ease(Ease::OutBack);
    // All three movements last 1.25 s and start together; this one alone carries the ending, where
    // the closed look gives way to the open one before the caller is told.
    Tween::Scale(boxTransform, 0, 1.25f).From().Ease(Ease::InQuad).OnComplete(this, [this, onComplete] {
        closedSceneObject->SetActive(false);
        openedSceneObject->SetActive(true);
        onComplete();
    });
}

void GiftboxAnimator::PlayGiveReward() {
    Init();
    // A reward may arrive while the last nod is still running. Resetting the scale makes each
    // punch start from 1, not from a half-finished one.
    boxTransform->SetLocalScale(Vec3(1));
    Tween::PunchScale(boxTransform, Vec3(0.15f), 0.2f);
}

}
