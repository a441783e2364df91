/*
 * Shows and hides elements by sliding, turning or scaling them. FadeIn and FadeOut of
 * ShowHideTween run Initialise, compare the request with isFadingIn and hand over to Show or Hide
 * of the subclass. SetUp reads the places and components that those need, and HideAtOnce puts the
 * element into its hidden state without a tween. Show and Hide stop the tweens that run on the
 * element before they start others, so a request may come in the middle of the opposite one.
 */
#include "game/ui/motion/ShowHide.h"

namespace kivo {

KIVO_COMPONENT(FadeAndMoveInOut)
KIVO_COMPONENT(MoveInOut)
KIVO_COMPONENT(MoveInOutOfParent)
KIVO_COMPONENT(RotateInOut)
KIVO_COMPONENT(ScaleInOut)
KIVO_COMPONENT(ScaleInOutCustomCurve)

void ShowHideTween::Initialise() {
    // A set rt marks the work as done. It is set before SetUp, which reads it, and HideAtOnce
    // comes last because it may need what SetUp finds.
    if (rt)
        return;
    rt = &GetRect();
    SetUp();
    isFadingIn = !disableByDefault;
    if (disableByDefault)
        HideAtOnce();
}

void ShowHideTween::FadeIn(float duration, Callback<> onDone, bool force) {
    Initialise();
    // A request for the state it already has ends here without calling onDone, and FadeOut does
    // the same; force gets past this.
    if (isFadingIn && !force)
        return;
    isFadingIn = true;
    Show(duration, std::move(onDone));
}

void ShowHideTween::FadeOut(float duration, Callback<> onDone, bool force) {
    Initialise();
    if (!isFadingIn && !force)
        return;
    isFadingIn = false;
    Hide(duration, std::move(onDone));
}

// Switches the object off before onDone runs, so a callback that shows it again has the last word.
void ShowHideTween::EndHiding(const Tween& tween, bool disable, Callback<> onDone) {
    tween.OnComplete(this, [this, disable, onDone = std::move(onDone)] {
        if (disable)
            SetActive(false);
        onDone();
    });
}

// --- sliding

void SlidingInOut::Describe(Fields& f) {
    ShowHideTween::Describe(f);
    f("offsetFromHiddenPosToShown", offsetFromHiddenPosToShown)("useEditorPosAsShownPos", useEditorPosAsShownPos);
    f("allowDisablingSceneObject", allowDisablingSceneObject);
}

// Must run just once, as a second run would turn the offset round again; Initialise sees to that.
// With the shown place at (0, 0) and an offset of (0, -300), hiddenPos becomes (0, -300) and the
// offset (0, 300), which leads back to (0, 0).
void SlidingInOut::SetUp() {
    hiddenPos = rt->AnchoredPosition();
    if (!useEditorPosAsShownPos)
        return;
    // Then the template's offset leads from the shown place to the hidden one.
    hiddenPos += offsetFromHiddenPosToShown;
    offsetFromHiddenPosToShown = -offsetFromHiddenPosToShown;
}

void FadeAndMoveInOut::SetUp() {
    SlidingInOut::SetUp();
    fade = GetComponent<CanvasGroup>();
}

void FadeAndMoveInOut::HideAtOnce() {
    fade->alpha = 0;
    if (allowDisablingSceneObject)
        SetActive(false);
}

// When it also slides, the fade takes half the time: at 0.4 s it is opaque after 0.2 s. So onDone
// hangs on the slide, which ends last; without a slide it hangs on the fade.
void FadeAndMoveInOut::Show(float duration, Callback<> onDone) {
    SetActive(true);
    Tween::Kill(fade);
    if (!AllowMovingPos()) {
        Tween::Fade(fade, 1, duration).Ease(Ease::InSine).OnComplete(std::move(onDone));
        return;
    }
    Tween::Kill(rt);
    Tween::Fade(fade, 1, duration / 2).Ease(Ease::InSine);
    Tween::AnchoredPosition(rt, ShownPos(), duration).Ease(Ease::InSine).OnComplete(std::move(onDone));
}

void FadeAndMoveInOut::Hide(float duration, Callback<> onDone) {
    Tween::Kill(rt);
    Tween::Kill(fade);
    if (AllowMovingPos())
        Tween::AnchoredPosition(rt, hiddenPos, duration).Ease(Ease::OutSine);
    // Without a duration, the object is hidden and onDone has run before this call returns.
    if (duration > 0)
        return EndHiding(Tween::Fade(fade, 0, duration).Ease(Ease::OutSine), allowDisablingSceneObject,
                         std::move(onDone));
    HideAtOnce();
    onDone();
}

void MoveInOut::Show(float duration, Callback<> onDone) {
    SetActive(true);
    // Only the tween is stopped, not the place reset, so after a broken-off Hide it slides on from
    // where it stands.
    Tween::Kill(rt);
    Tween::AnchoredPosition(rt, ShownPos(), duration).Ease(Ease::InSine).OnComplete(std::move(onDone));
}

void MoveInOut::Hide(float duration, Callback<> onDone) {
    Tween::Kill(rt);
    EndHiding(Tween::AnchoredPosition(rt, hiddenPos, duration).Ease(Ease::OutSine), allowDisablingSceneObject,
              std::move(onDone));
}

void MoveInOutOfParent::Describe(Fields& f) {
    MoveInOut::Describe(f);
    f("direction", direction);
}

// Replaces any offset from the template by one parent size, and must do so before MoveInOut::SetUp
// uses it. The size is read once, so a parent that is resized later isn't followed. Without a
// parent the offset is zero.
void MoveInOutOfParent::SetUp() {
    const Vec2 parent = rt->Parent() ? dynamic_cast<RectTransform&>(*rt->Parent()).GetRect().size : Vec2(0);
    // direction is the index, so its enum must keep this order. In a parent of 800 by 600 the
    // first entry is (-800, 0) and the third (0, 600).
    const Vec2 offsets[] = {{-parent.x, 0}, {parent.x, 0}, {0, parent.y}, {0, -parent.y}};
    offsetFromHiddenPosToShown = offsets[static_cast<int>(direction)];
    MoveInOut::SetUp();
}

void MoveInOutOfParent::HideAtOnce() {
    MoveInOut::HideAtOnce();
    if (allowDisablingSceneObject)
        SetActive(false);
}

// --- turning

void RotateInOut::Describe(Fields& f) {
    ShowHideTween::Describe(f);
    f("eulerHiddenAngle", eulerHiddenAngle);
}

void RotateInOut::HideAtOnce() {
    rt->SetLocalEuler(eulerHiddenAngle);
    SetActive(false);
}

// With a duration onDone comes later, from the tween; without one it runs inside this call.
void RotateInOut::Turn(Vec3 euler, float duration, Callback<> onDone) {
    Tween::Kill(rt);
    if (duration > 0) {
        Tween::LocalRotate(rt, euler, duration).Ease(Ease::OutSine).OnComplete(std::move(onDone));
        return;
    }
    rt->SetLocalEuler(euler);
    onDone();
}

void RotateInOut::Show(float duration, Callback<> onDone) {
    SetActive(true);
    Turn(Vec3(0), duration, std::move(onDone));
}

void RotateInOut::Hide(float duration, Callback<> onDone) {
    Turn(eulerHiddenAngle, duration, std::move(onDone));
}

// --- scaling

void ScaleInOut::Describe(Fields& f) {
    ShowHideTween::Describe(f);
    f("maxScale", maxScale);
}

void ScaleInOut::HideAtOnce() {
    rt->SetLocalScale(Vec3(0));
    SetActive(false);
}

// Overshoots: with a maxScale of 1.2 and 0.4 s it grows to 1.2 in 0.2 s and settles at 1 in
// another 0.2 s. The second tween starts when the first completes, and both run on rt, so a Kill
// on rt stops whichever is under way.
void ScaleInOut::Show(float duration, Callback<> onDone) {
    SetActive(true);
    Tween::Kill(rt);
    if (duration > 0) {
        Tween::Scale(rt, maxScale, duration / 2).OnComplete(this, [this, duration, onDone = std::move(onDone)] {
            Tween::Scale(rt, 1, duration / 2).OnComplete(onDone);
        });
        return;
    }
    rt->SetLocalScale(Vec3(1));
    onDone();
}

void ScaleInOut::Hide(float duration, Callback<> onDone) {
    Tween::Kill(rt);
    if (duration > 0) {
        Tween::Scale(rt, maxScale, duration / 2).OnComplete(this, [this, duration, onDone = std::move(onDone)] {
            Tween::Scale(rt, 0, duration / 2);
            onDone();
        });
        return;
    }
    rt->SetLocalScale(Vec3(0));
    onDone();
}

void ScaleInOutCustomCurve::Describe(Fields& f) {
    ShowHideTween::Describe(f);
    f("scaleCurve", scaleCurve)("allowDisablingSceneObject", allowDisablingSceneObject);
}

void ScaleInOutCustomCurve::HideAtOnce() {
    progress = 0;
    // The hidden size is what the curve gives at 0, which needn't be zero.
    rt->SetLocalScale(Vec3(scaleCurve.Evaluate(0)));
    if (allowDisablingSceneObject)
        SetActive(false);
}

// Moves progress, not the scale, and lets the curve turn it into a size. A Hide that breaks off a
// Show at 0.6 goes back from 0.6 along the same curve, without a jump, and takes the full duration
// for it. The tween is linear because the curve already gives the motion its shape.
Tween ScaleInOutCustomCurve::MoveTo(float end, float duration) {
    tween.Kill();
    tween = Tween::To([this] { return progress; },
                      [this](float value) {
                          progress = value;
                          rt->SetLocalScale(Vec3(scaleCurve.Evaluate(value)));
                      },
                      end, duration, this)
                .Ease(Ease::Linear);
    return tween;
}

void ScaleInOutCustomCurve::Show(float duration, Callback<> onDone) {
    if (allowDisablingSceneObject)
        SetActive(true);
    MoveTo(1, duration).OnComplete(std::move(onDone));
}

void ScaleInOutCustomCurve::Hide(float duration, Callback<> onDone) {
    EndHiding(MoveTo(0, duration), allowDisablingSceneObject, std::move(onDone));
}

}
