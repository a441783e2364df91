/*
 * Reports size wishes to the layout and sets rectangles from such wishes or from a shape.
 * LayoutElement holds numbers and marks itself and its parent when they change. ContentSizeFitter
 * asks Layout for the wish of its own rectangle and writes it back, remembering the size it left.
 * AspectRatioFitter writes its rectangle directly and marks nothing.
 */
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(LayoutElement)
KIVO_COMPONENT(ContentSizeFitter)
KIVO_COMPONENT(AspectRatioFitter)

void LayoutElement::Describe(Fields& f) {
    f("minWidth", minWidth)("minHeight", minHeight)("preferredWidth", preferredWidth)("preferredHeight",
                                                                                      preferredHeight);
    f("flexibleWidth", flexibleWidth)("flexibleHeight", flexibleHeight)("priority", priority);
    f("ignoreLayout", ignoreLayout);
}

void LayoutElement::MarkForRebuild() {
    if (!Owner().IsActive())
        return;
    Layout::Mark(GetRect());
    // Whether it takes part at all may have changed, so the parent is asked itself.
    if (auto* above = dynamic_cast<RectTransform*>(GetTransform().Parent()))
        Layout::Mark(*above);
}

void LayoutElement::SetPreferred(Vec2 size) {
    if (size == Vec2(preferredWidth, preferredHeight))
        return;
    preferredWidth = size.x;
    preferredHeight = size.y;
    MarkForRebuild();
}

void LayoutElement::SetIgnoreLayout(bool value) {
    if (std::exchange(ignoreLayout, value) != value)
        MarkForRebuild();
}

LayoutSize LayoutElement::GetLayoutSize(Axis axis) const {
    return axis == Axis::Horizontal ? LayoutSize{minWidth, preferredWidth, flexibleWidth}
                                    : LayoutSize{minHeight, preferredHeight, flexibleHeight};
}

void ContentSizeFitter::Describe(Fields& f) {
    f("horizontal", horizontal)("vertical", vertical);
}

void ContentSizeFitter::MarkForRebuild() {
    if (IsActiveAndEnabled())
        Layout::Mark(GetRect());
}

void ContentSizeFitter::OnRectChanged() {
    // Fit leaves its result in `fitted`, so a report of that same size is not answered with
    // another rebuild.
    if (GetRect().GetRect().size != fitted)
        MarkForRebuild();
}

void ContentSizeFitter::Fit(Axis axis, FitMode mode) {
    RectTransform& rect = GetRect();
    if (mode != FitMode::Unconstrained) {
        const float wish =
            mode == FitMode::MinSize ? Layout::MinimumSize(rect, axis) : Layout::PreferredSize(rect, axis);
        const float size = std::max(wish, LeastSize(axis));
        if (axis == Axis::Horizontal)
            rect.SetWidth(size);
        else
            rect.SetHeight(size);
    }
    fitted = rect.GetRect().size;
}

void AspectRatioFitter::SetRatio(float value) {
    ratio = value;
    Apply();
}

void AspectRatioFitter::Apply() {
    if (!IsActiveAndEnabled() || mode == AspectMode::None)
        return;
    RectTransform& rect = GetRect();
    // Keeps the divisions below finite: a ratio of 0 counts as 0.001.
    const float shape = std::clamp(ratio, 0.001f, 1000.0f);
    if (mode == AspectMode::WidthControlsHeight)
        return rect.SetHeight(rect.GetRect().Width() / shape);
    if (mode == AspectMode::HeightControlsWidth)
        return rect.SetWidth(rect.GetRect().Height() * shape);

    const auto* above = dynamic_cast<const RectTransform*>(rect.Parent());
    const Vec2 room = above ? above->GetRect().size : Vec2(0);
    // In a room of 200 by 100 with shape 1, FitInParent lets the height decide and gives 100 by
    // 100; otherwise the width decides and 200 by 200 covers the room.
    const bool widthDecides = (room.y * shape < room.x) != (mode == AspectMode::FitInParent);
    if (rect.AnchorMin() != Vec2(0) || rect.AnchorMax() != Vec2(1))
        rect.SetAnchors(Vec2(0), Vec2(1));
    rect.SetAnchoredPosition(Vec2(0));
    // With the anchors on the parent's corners the size delta is added to the room, so the same
    // example gets (-100, 0) when fitted and (0, 100) when covering.
    rect.SetSizeDelta(widthDecides ? Vec2(0, room.x / shape - room.y) : Vec2(room.y * shape - room.x, 0));
}

}
