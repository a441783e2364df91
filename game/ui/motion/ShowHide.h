#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Shows and hides a part of a screen; which movement that is, only its template knows.
//
//   <FadeAndMoveInOut offsetFromHiddenPosToShown="0 200"/>
//   marker->FadeIn(0.25f);
//
// A call turns a running movement round where it stands. One that asks for what is so already does nothing and calls
// nobody back, unless it is forced.
class FadeInOutBase : public KivoBehaviour {
public:
    virtual void FadeIn(float duration, Callback<> onDone = {}, bool force = false) = 0;
    virtual void FadeOut(float duration, Callback<> onDone = {}, bool force = false) = 0;
};

class ShowHideTween : public FadeInOutBase {
public:
    void Describe(Fields& f) override { f("disableByDefault", disableByDefault); }
    void Awake() override { Initialise(); }
    void FadeIn(float duration, Callback<> onDone = {}, bool force = false) override;
    void FadeOut(float duration, Callback<> onDone = {}, bool force = false) override;

protected:
    virtual void SetUp() {}        // once, before anything is moved
    virtual void HideAtOnce() = 0; // the state in which it waits
    virtual void Show(float duration, Callback<> onDone) = 0;
    virtual void Hide(float duration, Callback<> onDone) = 0;
    // Calls back at the end, after switching the object off.
    void EndHiding(const Tween& tween, bool disable, Callback<> onDone);

    Ref<RectTransform> rt;

private:
    void Initialise();
    bool isFadingIn = false, disableByDefault = true;
};

// Slides between a hidden and a shown place. The object stands in one of them in its template.
class SlidingInOut : public ShowHideTween {
public:
    void Describe(Fields& f) override;
    Vec2 Offset() const { return offsetFromHiddenPosToShown; }
    Vec2 ShownPos() const { return hiddenPos + offsetFromHiddenPosToShown; }
    void OverrideHiddenPos(Vec2 position) { hiddenPos = position; } // the shown place moves along

protected:
    explicit SlidingInOut(bool standsInItsShownPlace)
        : useEditorPosAsShownPos(standsInItsShownPlace) {}
    void SetUp() override;

    Vec2 offsetFromHiddenPosToShown{0, 0}, hiddenPos{0, 0};
    bool useEditorPosAsShownPos, allowDisablingSceneObject = true;
};

class FadeAndMoveInOut : public SlidingInOut {
public:
    FadeAndMoveInOut()
        : SlidingInOut(false) {}
    bool AllowMovingPos() const { return glm::length(Offset()) > 1; }

protected:
    void SetUp() override;
    void HideAtOnce() override;
    void Show(float duration, Callback<> onDone) override;
    void Hide(float duration, Callback<> onDone) override;

private:
    Ref<CanvasGroup> fade;
};

class MoveInOut : public SlidingInOut {
public:
    MoveInOut()
        : SlidingInOut(true) {}

protected:
    void HideAtOnce() override { rt->SetAnchoredPosition(hiddenPos); }
    void Show(float duration, Callback<> onDone) override;
    void Hide(float duration, Callback<> onDone) override;
};

// Slides out by the whole size of its parent.
class MoveInOutOfParent : public MoveInOut {
public:
    enum class Direction { Left, Right, Up, Down };
    void Describe(Fields& f) override;

protected:
    void SetUp() override;
    void HideAtOnce() override;

private:
    Direction direction = Direction::Left;
};
KIVO_ENUM_TABLE(MoveInOutOfParent::Direction, Left, Right, Up, Down)

class RotateInOut : public ShowHideTween {
public:
    void Describe(Fields& f) override;

protected:
    void HideAtOnce() override;
    void Show(float duration, Callback<> onDone) override;
    void Hide(float duration, Callback<> onDone) override;

private:
    void Turn(Vec3 euler, float duration, Callback<> onDone);
    Vec3 eulerHiddenAngle{0, 90, 20};
};

// Pops up a little larger than it stays. Hiding calls back half-way, when it begins to shrink.
class ScaleInOut : public ShowHideTween {
public:
    void Describe(Fields& f) override;

protected:
    void HideAtOnce() override;
    void Show(float duration, Callback<> onDone) override;
    void Hide(float duration, Callback<> onDone) override;

private:
    float maxScale = 1.2f;
};

class ScaleInOutCustomCurve : public ShowHideTween {
public:
    void Describe(Fields& f) override;

protected:
    void SetUp() override { progress = 1; }
    void HideAtOnce() override;
    void Show(float duration, Callback<> onDone) override;
    void Hide(float duration, Callback<> onDone) override;

private:
    Tween MoveTo(float end, float duration);
    Curve scaleCurve = Curve::Linear(0, 0, 1, 1);
    bool allowDisablingSceneObject = true;
    float progress = 0;
    Tween tween;
};

}
