/*
 * Fits the sizes, shapes, scales and places of interface objects to measurements that can change
 * while a screen is up. Several of the components poll: they measure again in Update or LateUpdate
 * and write only when the outcome differs, so a settled layout is left alone. Others store a base
 * value in Start, such as a padding or a position, and work out later results from it rather than
 * from the last result, so repeated runs don't drift. Common font sizes take two steps: a request
 * that raises the limits, and a LateUpdate that measures and evens out.
 */
#include "game/ui/layout/Fitters.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(ContentSizeFitterKivo)
KIVO_COMPONENT(ImageAspectRatioFitter)
KIVO_COMPONENT(RectTransformAspectRatioFitter)
KIVO_COMPONENT(FontSizeKeepConsistent)
KIVO_COMPONENT(ChangeScaleBasedOnAspectRatio)
KIVO_COMPONENT(ModifyLocalScaleToMatchTargetRTWidth)
KIVO_COMPONENT(VerticalCenterAndThenDown)
KIVO_COMPONENT(VerticalCenterAndThenDown_IgnoreMark)
KIVO_COMPONENT(AnimationPositionHelper)
KIVO_COMPONENT(RectMaskOnlyPlayMode)

// --- content

void ContentSizeFitterKivo::Describe(Fields& f) {
    ContentSizeFitter::Describe(f);
    f("minSizeAreaRect", minSizeAreaRect);
}

// The axis doubles as the index into the size, 0 for the width and 1 for the height. Without a
// rectangle the least size is 0.
float ContentSizeFitterKivo::LeastSize(Axis axis) const {
    return minSizeAreaRect ? minSizeAreaRect->GetRect().size[static_cast<int>(axis)] : 0;
}

// The base does the fitting. What follows only measures the wish again for the log, beside the
// least height if there is a rectangle for it.
void ContentSizeFitterKivo::SetLayoutVertical() {
    ContentSizeFitter::SetLayoutVertical();
    if (vertical == FitMode::Unconstrained)
        return;
    const float wish = vertical == FitMode::MinSize ? Layout::MinimumSize(GetRect(), Axis::Vertical)
                                                    : Layout::PreferredSize(GetRect(), Axis::Vertical);
    LogUtil::Log("SetLayoutVertical: {0} - {1}", wish,
                 minSizeAreaRect ? std::optional(LeastSize(Axis::Vertical)) : std::nullopt);
}

// --- shapes

void ImageAspectRatioFitter::OnEnable() {
    FollowSprite();
}

// Without a picture it keeps the shape that it was last given.
void ImageAspectRatioFitter::OnRectChanged() {
    const Vec2 size = GetRect().GetRect().size;
    // The tolerance is a thousandth of the ratio itself. At ratio 2, a rectangle of 200.1 by 100
    // still counts as the same shape, while one of 300 by 100 is another, and without a sprite its
    // 3 becomes the new ratio.
    const bool isOther = size.x > 0 && size.y > 0 && std::abs(size.x / size.y - ratio) > 0.001f * ratio;
    if (!imageSprite && isOther)
        FollowSprite();
    else
        Apply();
}

// Compares sprites on each update, since an image can get another picture without any change of
// its rectangle.
void ImageAspectRatioFitter::Update() {
    if (const Ref<Image> image = GetComponent<Image>(); image && image->GetSprite() != imageSprite)
        FollowSprite();
}

// A sprite of 300 by 200 gives 1.5. Without one, the present rectangle sets the ratio, and a size
// with a zero side leaves the ratio as it was.
void ImageAspectRatioFitter::FollowSprite() {
    const Ref<Image> image = GetComponent<Image>();
    imageSprite = image ? image->GetSprite() : nullptr;
    const Vec2 size = imageSprite ? imageSprite->Size() : GetRect().GetRect().size;
    if (size.x > 0 && size.y > 0)
        SetRatio(std::clamp(size.x / size.y, 0.001f, 1000.0f));
}

void ImageAspectRatioFitter::SetAspectMode(AspectMode value) {
    if (std::exchange(mode, value) != value)
        Apply();
}

void RectTransformAspectRatioFitter::Update() {
    const RectTransform* parent = ParentRt();
    if (!parent || TargetAspectRatio.x == 0 || TargetAspectRatio.y == 0)
        return;
    TargetAspectRatio.y = std::max(TargetAspectRatio.y, 1.0f);
    const Vec2 room = parent->GetRect().size;
    const float parentRatio = room.x / std::max(room.y, 1.0f), ratio = TargetAspectRatio.x / TargetAspectRatio.y;
    if (parentRatio <= 0)
        return;
    // In a parent of 1000 by 500, a target of 4:3 is narrower than the room, so part is 0.667 and
    // the size 667 by 500; a target of 3:1 is wider, so part is 1.5 and the size 1000 by 333. The
    // clamp keeps the shortened side at a tenth of the room or more, even if the exact shape is
    // lost.
    const float part = std::clamp(ratio / parentRatio, 0.1f, 10.0f);
    const Vec2 size = ratio < parentRatio ? Vec2(room.x * part, room.y) : Vec2(room.x, room.y / part);
    if (size != rt->GetRect().size)
        rt->SetSize(size);
}

// --- type

void FontSizeKeepConsistent::Describe(Fields& f) {
    f("texts", texts)("minimumMaxSizeToSet", minimumMaxSizeToSet)("maximumMinSizeToSet", maximumMinSizeToSet);
}

// Raises the upper limit so that each text can show which size it would choose by itself. The
// result is evened out in the next LateUpdate, so several calls before it cost one pass.
void FontSizeKeepConsistent::SetSizes() {
    if (texts.empty())
        return;
    constexpr float unlimited = 1000;
    for (const Ref<Text>& text : texts)
        text->SetBestFit(true, text->GetStyle().minSize, unlimited);
    due = true;
}

// When everybody has written their texts, but before anything of them is seen.
void FontSizeKeepConsistent::LateUpdate() {
    if (!std::exchange(due, false))
        return;
    // The new limits must have gone through a layout before Resize reads the chosen sizes, or it
    // would work with those of the old limits.
    Canvas::UpdateAll();
    Resize();
}

void FontSizeKeepConsistent::Resize() {
    // std::clamp is undefined when its lower bound is above its upper one.
    if (minimumMaxSizeToSet > maximumMinSizeToSet)
        throw std::invalid_argument("the smallest common size is above the largest one");
    // The smallest choice wins: 42.7, 31.2 and 55 give 31, which then has to lie between the two
    // configured sizes.
    float common = 1000;
    for (const Ref<Text>& text : texts)
        common = std::min(common, std::floor(text->GetLayout().ChosenSize()));
    common = std::clamp(common, static_cast<float>(minimumMaxSizeToSet), static_cast<float>(maximumMinSizeToSet));
    for (const Ref<Text>& text : texts) {
        if (common < text->GetStyle().size)
            text->SetFontSize(common);
        // The lower limit must not pass the upper one. If the common size was lifted to 20, a text
        // with a least size of 10 may still shrink below 20 to fit.
        text->SetBestFit(true, std::min(text->GetStyle().minSize, common), common);
    }
}

// --- scales

void ChangeScaleBasedOnAspectRatio::Describe(Fields& f) {
    f("scaleAtMinAspectRatio", scaleAtMinAspectRatio)("scaleAtMaxAspectRatio", scaleAtMaxAspectRatio);
    f("minAspectRatio", minAspectRatio)("maxAspectRatio", maxAspectRatio);
}

void ChangeScaleBasedOnAspectRatio::Update() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    const float range = maxAspectRatio - minAspectRatio;
    // With limits of 1.33 and 2.22, an aspect of 1.775 lies halfway, so scales of 1 and 0.8 give
    // 0.9. Where the limits leave no range, the division is avoided and the scale jumps from one
    // to the other at the minimum.
    const float part = range > 0            ? std::clamp((camera->Aspect() - minAspectRatio) / range, 0.0f, 1.0f)
        : camera->Aspect() > minAspectRatio ? 1
                                            : 0;
    const Vec3 scale(std::lerp(scaleAtMinAspectRatio, scaleAtMaxAspectRatio, part));
    if (GetTransform().LocalScale() != scale)
        GetTransform().SetLocalScale(scale);
}

void ModifyLocalScaleToMatchTargetRTWidth::Describe(Fields& f) {
    f("ReferenceRectTransform", ReferenceRectTransform)("targetRectTransform", targetRectTransform);
    f("TargetSize", TargetSize)("preserveAspect", preserveAspect);
}

void ModifyLocalScaleToMatchTargetRTWidth::Start() {
    if (!ReferenceRectTransform)
        ReferenceRectTransform = &GetRect();
    if (!targetRectTransform)
        targetRectTransform = &GetRect();
    // Without a usable design size, the present size of the reference becomes it, so the scale
    // begins at 1 and follows later changes.
    if (TargetSize.x < 1 || TargetSize.y < 1)
        TargetSize = ReferenceRectTransform->GetRect().size;
}

void ModifyLocalScaleToMatchTargetRTWidth::Rescale() {
    if (!ReferenceRectTransform || !targetRectTransform || TargetSize.x <= 0 || TargetSize.y <= 0)
        return;
    // A reference of 1200 by 600 against a design of 1000 by 400 gives 1.2 and 1.5; with
    // preserveAspect both become 1.2, so nothing outgrows the reference.
    Vec2 scale = ReferenceRectTransform->GetRect().size / TargetSize;
    if (preserveAspect)
        scale = Vec2(std::min(scale.x, scale.y));
    if (targetRectTransform->LocalScale() != Vec3(scale, 1))
        targetRectTransform->SetLocalScale(Vec3(scale, 1));
}

// --- places

void VerticalCenterAndThenDown::Start() {
    initialPadding = vertical->GetPadding();
}

void VerticalCenterAndThenDown::LateUpdate() {
    const float height = vertical->GetRect().GetRect().Height();
    // The initial -1 is at least 1 away from any real height, so the first pass always gets
    // through.
    if (std::abs(height - previousHeight) < 1)
        return;
    previousHeight = height;
    Resize();
}

// A viewport of 1000 with paddings of 20 and 30, a spacing of 10 and three children of 100 gives a
// desired height of 380. Half of the remaining 620 goes on top, which makes 330. Without room the
// initial padding returns, and the list begins at the top.
void VerticalCenterAndThenDown::Resize() {
    const float spacing = vertical->GetSpacing();
    float desired = static_cast<float>(initialPadding.top + initialPadding.bottom);
    for (const Ref<Transform>& child : vertical->GetTransform().Children()) {
        const auto* rect = dynamic_cast<const RectTransform*>(child.Get());
        const Ref<LayoutElement> element = rect ? rect->GetComponent<LayoutElement>() : nullptr;
        if (!rect || (element && element->ignoreLayout))
            continue;
        if (rect->GetComponent<VerticalCenterAndThenDown_IgnoreMark>())
            desired += spacing;
        else if (rect->Owner().IsActive())
            desired += rect->GetRect().Height() + spacing;
    }
    const float room = viewport->GetRect().Height() - desired;
    Edges padding = initialPadding;
    if (room >= 0)
        padding.top = static_cast<int>(static_cast<float>(initialPadding.top) + room / 2);
    vertical->SetPadding(padding);
}

void AnimationPositionHelper::Describe(Fields& f) {
    f("direction", direction)("offset", offset)("relationRectTransform", relationRectTransform).Required();
}

void AnimationPositionHelper::Update() {
    const Vec2 size = relationRectTransform->GetRect().size;
    const bool sideways = direction == Direction::FromLeft || direction == Direction::FromRight;
    const bool backwards = direction == Direction::FromLeft || direction == Direction::FromBottom;
    const int axis = sideways ? 0 : 1;
    Vec2 position = GetRect().AnchoredPosition();
    // With FromLeft, a width of 400 and an offset of 0.25, x ends 100 left of its start. The other
    // coordinate keeps its present value.
    position[axis] = startPos[axis] + (backwards ? -1.0f : 1.0f) * size[axis] * offset;
    GetRect().SetAnchoredPosition(position);
}

void RectMaskOnlyPlayMode::Start() {
    LogUtil::Log("Started");
}

}
