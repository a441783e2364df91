#pragma once
#include "engine/core/SceneObject.h"
#include "engine/text/TextLayout.h"

namespace kivo {

enum class Axis { Horizontal, Vertical };

// How much room something wants along an axis; below zero it has no opinion.
struct LayoutSize {
    float minimum = -1, preferred = -1, flexible = -1;
};

// Whoever knows how large its object wants to be: texts, images, groups, LayoutElement.
// Where several stand on one object, the highest priority that has an opinion holds.
class LayoutInput {
public:
    virtual ~LayoutInput() = default;
    virtual void CalculateLayoutInputHorizontal() {} // the children have calculated theirs
    virtual void CalculateLayoutInputVertical() {}   // widths are settled
    virtual LayoutSize GetLayoutSize(Axis axis) const = 0;
    virtual int LayoutPriority() const { return 0; }
};

// Whoever sizes or places rectangles when a layout runs: first everything horizontal, then everything vertical,
// parents before children.
class LayoutController {
public:
    virtual ~LayoutController() = default;
    virtual void SetLayoutHorizontal() = 0;
    virtual void SetLayoutVertical() = 0;
    virtual bool ControlsItself() const { return false; } // its own rectangle rather than its children's
};

// A component that keeps its object out of its parent's layout.
class LayoutIgnorer {
public:
    virtual ~LayoutIgnorer() = default;
    virtual bool IgnoresLayout() const = 0;
};

class Layout {
public:
    // Lays out at the end of this frame what depends on this rectangle. A mark made while the same branch is being
    // laid out is ignored.
    static void Mark(RectTransform& rect);
    // The same at once, also for everything marked below.
    static void RebuildNow(RectTransform& rect);
    static void Settle(RectTransform& rect); // only what is marked at and below it
    static void RebuildMarked();             // what the frame's end does

    static float MinimumSize(const RectTransform& rect, Axis axis);
    static float PreferredSize(const RectTransform& rect, Axis axis);
    static float FlexibleSize(const RectTransform& rect, Axis axis);

private:
    struct Queue;
    static Queue& GetQueue();
    static void Run(RectTransform& root);
};

// Whole canvas units, as left, bottom, right, top.
struct Edges {
    int left = 0, bottom = 0, right = 0, top = 0;
    int Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : bottom + top; }
    friend bool operator==(const Edges&, const Edges&) = default;
};
void ReadField(Edges& field, const FieldSource& source); // "l b r t", or one number for all

// Base of everything that arranges its children. Inactive, dying and ignoring children take no room.
class LayoutGroup : public Component, public LayoutInput, public LayoutController {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { MarkForRebuild(); }
    void OnDisable() override { MarkForRebuild(); }
    void OnFieldsChanged() override { MarkForRebuild(); }
    void OnRectChanged() override;
    void OnChildrenChanged() override { MarkForRebuild(); }
    void OnChildRectChanged(RectTransform& child) override;

    const Edges& GetPadding() const { return padding; }
    void SetPadding(const Edges& value);
    void SetAlign(TextAlign value);
    void MarkForRebuild();

    void CalculateLayoutInputHorizontal() override;
    LayoutSize GetLayoutSize(Axis axis) const override { return sizes[static_cast<int>(axis)]; }

protected:
    const std::vector<RectTransform*>& LayoutChildren() const { return children; }
    void SetGroupSize(Axis axis, LayoutSize size) { sizes[static_cast<int>(axis)] = size; }
    // Distance from the left or the top edge to content of this length, after the group's alignment.
    float StartOffset(Axis axis, float contentWithoutPadding) const;
    float AlignmentOn(Axis axis) const; // 0 left or top, 1 right or bottom
    float OwnSize(Axis axis) const;
    // Places a child so far from the left or the top edge; a size below zero leaves it as it is.
    void PlaceChild(RectTransform& child, Axis axis, float offset, float size = -1);

    Edges padding;
    TextAlign align = TextAlign::UpperLeft;

private:
    std::vector<RectTransform*> children; // of the running layout
    std::vector<std::pair<const RectTransform*, Vec2>> placed;
    Vec2 ownSize{-1, -1}; // the size that the children were placed in
    LayoutSize sizes[2];
};

// One child after the other. Children keep their sizes unless the group controls them; then their wishes are asked,
// and those with a flexible size share what is left.
class LinearLayout : public LayoutGroup {
public:
    void Describe(Fields& f) override;
    float GetSpacing() const { return spacing; }
    void SetSpacing(float value);

    void CalculateLayoutInputHorizontal() override;
    void CalculateLayoutInputVertical() override { Calculate(Axis::Vertical); }
    void SetLayoutHorizontal() override { Arrange(Axis::Horizontal); }
    void SetLayoutVertical() override { Arrange(Axis::Vertical); }

    float spacing = 0;
    bool controlWidth = false, controlHeight = false; // children get the size they wish for
    bool expandWidth = false, expandHeight = false;   // children share the room that is left
    bool reverse = false;                             // the last child comes first

protected:
    explicit LinearLayout(Axis along)
        : along(along) {}

private:
    LayoutSize ChildSize(const RectTransform& child, Axis axis) const;
    void Calculate(Axis axis);
    void Arrange(Axis axis);
    void ArrangeAcross(Axis axis);
    Axis along;
};

class HorizontalLayout : public LinearLayout {
public:
    HorizontalLayout()
        : LinearLayout(Axis::Horizontal) {}
};
class VerticalLayout : public LinearLayout {
public:
    VerticalLayout()
        : LinearLayout(Axis::Vertical) {}
};

KIVO_ENUM(GridConstraint, Flexible, FixedColumns, FixedRows)
KIVO_ENUM(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)
KIVO_ENUM(GridOrder, Rows, Columns)

// Cells of one size, row by row or column by column.
class GridLayout : public LayoutGroup {
public:
    void Describe(Fields& f) override;
    void CalculateLayoutInputHorizontal() override;
    void CalculateLayoutInputVertical() override;
    void SetLayoutHorizontal() override;
    void SetLayoutVertical() override;

    // Call MarkForRebuild after a change of these.
    Vec2 cell{100, 100}, spacing{0, 0};
    GridConstraint constraint = GridConstraint::Flexible;
    int count = 2; // of the fixed columns or rows
    GridCorner corner = GridCorner::UpperLeft;
    GridOrder order = GridOrder::Rows;

private:
    int ColumnsThatFit(float width) const;
};

// Says by hand how much room an object wants, or that it stands outside of its parent's layout.
class LayoutElement : public Component, public LayoutInput, public LayoutIgnorer {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { MarkForRebuild(); }
    void OnDisable() override { MarkForRebuild(); }
    void OnFieldsChanged() override { MarkForRebuild(); }
    void MarkForRebuild();

    void SetPreferred(Vec2 size);
    void SetPreferredWidth(float width) { SetPreferred({width, preferredHeight}); }
    void SetPreferredHeight(float height) { SetPreferred({preferredWidth, height}); }
    void SetIgnoreLayout(bool value);

    LayoutSize GetLayoutSize(Axis axis) const override;
    int LayoutPriority() const override { return priority; }
    bool IgnoresLayout() const override { return ignoreLayout; }

    // Call MarkForRebuild after a change of these. Below zero: no opinion.
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
          flexibleHeight = -1;
    int priority = 1;
    bool ignoreLayout = false;
};

KIVO_ENUM(FitMode, Unconstrained, MinSize, PreferredSize)

// Makes its own rectangle as large as its content wishes.
class ContentSizeFitter : public Component, public LayoutController {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { MarkForRebuild(); }
    void OnFieldsChanged() override { MarkForRebuild(); }
    void OnRectChanged() override;
    void MarkForRebuild();

    void SetLayoutHorizontal() override { Fit(Axis::Horizontal, horizontal); }
    void SetLayoutVertical() override { Fit(Axis::Vertical, vertical); }
    bool ControlsItself() const override { return true; }

    FitMode horizontal = FitMode::Unconstrained, vertical = FitMode::Unconstrained;

protected:
    virtual float LeastSize(Axis) const { return 0; } // however little the content wishes

private:
    void Fit(Axis axis, FitMode mode);
    Vec2 fitted{-1, -1};
};

KIVO_ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

// Keeps its rectangle at a ratio of width to height.
class AspectRatioFitter : public Component, public LayoutController {
public:
    void Describe(Fields& f) override { f("mode", mode)("ratio", ratio); }
    void OnEnable() override { Apply(); }
    void OnFieldsChanged() override { Apply(); }
    void OnRectChanged() override { Apply(); }
    void SetRatio(float value);
    void Apply();

    void SetLayoutHorizontal() override { Apply(); }
    void SetLayoutVertical() override { Apply(); }
    bool ControlsItself() const override { return true; }

    AspectMode mode = AspectMode::FitInParent;
    float ratio = 1;
};

}
