#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// As large as its content wishes, but never smaller than another rectangle.
class ContentSizeFitterKivo : public ContentSizeFitter {
public:
    void Describe(Fields& f) override;
    void SetLayoutVertical() override;

protected:
    float LeastSize(Axis axis) const override;

private:
    Ref<RectTransform> minSizeAreaRect;
};

// Keeps the shape of the picture that its image shows, whichever that is.
class ImageAspectRatioFitter : public AspectRatioFitter {
public:
    void Describe(Fields& f) override { f("aspectMode", mode); }
    void OnEnable() override;
    void OnRectChanged() override;
    void Update() override;
    float aspectRatio() const { return ratio; }
    void SetAspectMode(AspectMode value);

private:
    void FollowSprite();
    std::shared_ptr<Sprite> imageSprite;
};

// Keeps a rectangle at a shape, as large as its parent has room for it.
class RectTransformAspectRatioFitter : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("rt", rt)("TargetAspectRatio", TargetAspectRatio); }
    void Update() override;
    void SetTargetSize(Vec2 size) { TargetAspectRatio = size; }
    RectTransform* ParentRt() const { return rt ? dynamic_cast<RectTransform*>(rt->Parent()) : nullptr; }
    Vec2 TargetAspectRatio{1, 1};

private:
    Ref<RectTransform> rt;
};

// Gives labels side by side one size, whatever their language makes of each.
class FontSizeKeepConsistent : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override { SetSizes(); }
    void LateUpdate() override;
    void SetSizes();

private:
    void Resize();
    std::vector<Ref<Text>> texts;
    int minimumMaxSizeToSet = 20, maximumMinSizeToSet = 200;
    bool due = false;
};

// 16:9 is 1.77, 4:3 is 1.33, 20:9 is 2.22.
class ChangeScaleBasedOnAspectRatio : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Update() override;

private:
    float scaleAtMinAspectRatio = 1, scaleAtMaxAspectRatio = 1, minAspectRatio = 1.33f, maxAspectRatio = 2.22f;
};

// Scales what was designed for one size to the size that a rectangle has.
class ModifyLocalScaleToMatchTargetRTWidth : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override { Rescale(); }
    void SetTargetSize(Vec2 size) { TargetSize = size; }
    void Rescale();
    Vec2 TargetSize{0, 0};

private:
    Ref<RectTransform> ReferenceRectTransform, targetRectTransform;
    bool preserveAspect = false;
};

// Keeps a list in the middle of its viewport as long as it fits; a longer one begins at the top.
class VerticalCenterAndThenDown : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("viewport", viewport).Required()("vertical", vertical).Required(); }
    void Start() override;
    void LateUpdate() override;

private:
    void Resize();
    Ref<RectTransform> viewport;
    Ref<VerticalLayout> vertical;
    Edges initialPadding;
    float previousHeight = -1;
};

// On a child whose height doesn't count there.
class VerticalCenterAndThenDown_IgnoreMark : public KivoBehaviour {};

// Lets an animation move something out of a rectangle by parts of that rectangle's size.
class AnimationPositionHelper : public KivoBehaviour {
public:
    enum class Direction { FromLeft, FromRight, FromBottom, FromTop };
    void Describe(Fields& f) override;
    void Start() override { startPos = GetRect().AnchoredPosition(); }
    void Update() override;

private:
    Direction direction = Direction::FromLeft;
    float offset = 0; // 0 in its place, 1 out of the rectangle
    Ref<RectTransform> relationRectTransform;
    Vec2 startPos{0, 0};
};
KIVO_ENUM_TABLE(AnimationPositionHelper::Direction, FromLeft, FromRight, FromBottom, FromTop)

// Tells the log that it has started.
class RectMaskOnlyPlayMode : public KivoBehaviour {
public:
    void Start() override;
};

}
