/*
 * Arranges the children of a group in a row, a column or a grid. A run begins with the horizontal
 * calculation, which collects the children that take part; the later steps of both axes work on
 * that list, so it has to come first. Each axis then turns the children's wishes into the group's
 * own wish, and once the group has its size, hands out places through PlaceChild. What PlaceChild
 * remembers lets the group tell its own changes from foreign ones, which call for a new layout.
 */
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(HorizontalLayout)
KIVO_COMPONENT(VerticalLayout)
KIVO_COMPONENT(GridLayout)

static glm::length_t Index(Axis axis) {
    // Horizontal is 0 and picks x, Vertical is 1 and picks y; the order of the values in Axis must
    // stay so.
    return static_cast<glm::length_t>(axis);
}

void ReadField(Edges& field, const FieldSource& source) {
    const auto words = source.Items();
    if (words.size() != 1 && words.size() != 4)
        source.Fail("edges are one number or four: left bottom right top");
    int values[4];
    for (std::size_t i = 0; i < 4; ++i)
        ReadField(values[i], *words[words.size() == 1 ? 0 : i]);
    // The order of the words is that of the members of Edges, which this fills by position.
    field = {values[0], values[1], values[2], values[3]};
}

// --- what all groups share

void LayoutGroup::Describe(Fields& f) {
    f("padding", padding)("align", align);
}

void LayoutGroup::MarkForRebuild() {
    // Asks whether the object is active, not whether the component is, so a group that is being
    // disabled on an active object still gets its mark through.
    if (Owner().IsActive())
        Layout::Mark(GetRect());
}

void LayoutGroup::OnRectChanged() {
    // Only a size other than the one the children were last placed in matters; a group that merely
    // moves keeps its layout.
    if (GetRect().GetRect().size != ownSize)
        MarkForRebuild();
}

// Compares with the size the child had when this group last placed it, so the group's own placing
// does not mark it again. Moved children, and those that were not placed, change nothing here.
void LayoutGroup::OnChildRectChanged(RectTransform& child) {
    for (const auto& [known, size] : placed)
        if (known == &child && size != child.GetRect().size)
            return MarkForRebuild();
}

void LayoutGroup::SetPadding(const Edges& value) {
    padding = value;
    MarkForRebuild();
}
void LayoutGroup::SetAlign(TextAlign value) {
    align = value;
    MarkForRebuild();
}

// Derived groups call this before they calculate anything. The old placements go along with the
// old list, so children that have left the group no longer count in OnChildRectChanged.
void LayoutGroup::CalculateLayoutInputHorizontal() {
    children.clear();
    placed.clear();
    for (const Ref<Transform>& below : GetTransform().Children()) {
        auto* child = below && below->Owner().IsActive() ? dynamic_cast<RectTransform*>(below.Raw()) : nullptr;
        if (!child)
            continue;
        bool ignored = false;
        // One enabled component that ignores the layout is enough to keep the child out, whatever
        // the others say.
        for (const Ref<Component>& component : child->Owner().Components())
            if (const auto* ignorer = dynamic_cast<LayoutIgnorer*>(component.Raw()))
                ignored |= component && component->IsEnabled() && ignorer->IgnoresLayout();
        if (!ignored)
            children.push_back(child);
    }
}

float LayoutGroup::OwnSize(Axis axis) const {
    return GetRect().GetRect().size[Index(axis)];
}

// Relies on the alignments being numbered row by row from the top, three to a row: value 5 gives 5
// % 3 = 2 and so 1 for the right edge, and 5 / 3 = 1 and so 0.5 for the middle.
float LayoutGroup::AlignmentOn(Axis axis) const {
    const int place = static_cast<int>(align);
    return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) * 0.5f;
}

// In a width of 200 with padding 10 on the left and 30 on the right, content of 100 leaves a
// surplus of 60; centred, it starts at 10 + 30 = 40. The surplus is negative when the content is
// too long, and centred content then sticks out on both sides.
float LayoutGroup::StartOffset(Axis axis, float content) const {
    const float surplus = OwnSize(axis) - content - static_cast<float>(padding.Along(axis));
    const int start = axis == Axis::Horizontal ? padding.left : padding.top;
    return static_cast<float>(start) + surplus * AlignmentOn(axis);
}

void LayoutGroup::PlaceChild(RectTransform& child, Axis axis, float offset, float size) {
    const auto i = Index(axis);
    // Read before the anchors change, so a child that was stretched between its anchors keeps the
    // size it had.
    if (size < 0)
        size = child.GetRect().size[i];
    // Both anchors go to the left or the top edge. With no distance between them the size delta is
    // the size itself, and the position counts from that edge.
    const float anchor = axis == Axis::Horizontal ? 0.0f : 1.0f;
    if (child.AnchorMin()[i] != anchor || child.AnchorMax()[i] != anchor) {
        Vec2 min = child.AnchorMin(), max = child.AnchorMax();
        min[i] = max[i] = anchor;
        child.SetAnchors(min, max);
    }
    Vec2 delta = child.SizeDelta(), position = child.AnchoredPosition();
    delta[i] = size;
    // The position is that of the pivot, and y points upwards while offsets run downwards. With
    // offset 10, size 40 and the pivot in the middle, x becomes 10 + 20 = 30 and y becomes -10 -
    // 20 = -30.
    position[i] = axis == Axis::Horizontal ? offset + size * child.Pivot().x : -offset - size * (1 - child.Pivot().y);
    child.SetSizeDelta(delta);
    child.SetAnchoredPosition(position);

    // Remembered for OnRectChanged and OnChildRectChanged. Each child has one entry, which the
    // vertical placing overwrites, so the sizes after both axes are what remains.
    ownSize = GetRect().GetRect().size;
    const auto known = std::find_if(placed.begin(), placed.end(), [&](const auto& p) { return p.first == &child; });
    (known == placed.end() ? placed.emplace_back(&child, Vec2()) : *known).second = child.GetRect().size;
}

// --- one after the other

void LinearLayout::Describe(Fields& f) {
    LayoutGroup::Describe(f);
    f("spacing", spacing)("controlWidth", controlWidth)("controlHeight", controlHeight);
    f("expandWidth", expandWidth)("expandHeight", expandHeight)("reverse", reverse);
}

void LinearLayout::SetSpacing(float value) {
    spacing = value;
    MarkForRebuild();
}

void LinearLayout::CalculateLayoutInputHorizontal() {
    LayoutGroup::CalculateLayoutInputHorizontal();
    Calculate(Axis::Horizontal);
}

// A child whose size is not controlled counts as it stands: minimum and preferred are its present
// size, so it cannot shrink. Expanding raises the flexible share to at least 1, which gives such a
// child more room around it but no other size.
LayoutSize LinearLayout::ChildSize(const RectTransform& child, Axis axis) const {
    const bool horizontal = axis == Axis::Horizontal;
    LayoutSize size;
    if (horizontal ? controlWidth : controlHeight)
        size = {Layout::MinimumSize(child, axis), Layout::PreferredSize(child, axis),
                Layout::FlexibleSize(child, axis)};
    else
        size = {child.GetRect().size[Index(axis)], child.GetRect().size[Index(axis)], 0};
    if (horizontal ? expandWidth : expandHeight)
        size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

// Along the axis the wishes add up, across it the largest holds. Preferred sizes of 40 and 60 with
// spacing 10 and padding 5 on both sides make 50 + 70 = 120, less the one spacing too many 110,
// plus the edges 120.
void LinearLayout::Calculate(Axis axis) {
    const auto edges = static_cast<float>(padding.Along(axis));
    LayoutSize total{0, 0, 0};
    for (const RectTransform* child : LayoutChildren()) {
        const LayoutSize size = ChildSize(*child, axis);
        if (axis == along) {
            total.minimum += size.minimum + spacing;
            total.preferred += size.preferred + spacing;
            total.flexible += size.flexible;
        } else {
            total.minimum = std::max(total.minimum, size.minimum);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    if (axis == along && !LayoutChildren().empty()) {
        total.minimum -= spacing;
        total.preferred -= spacing;
    }
    total.minimum += edges;
    total.preferred = std::max(total.minimum, total.preferred + edges);
    SetGroupSize(axis, total);
}

void LinearLayout::ArrangeAcross(Axis axis) {
    const float inner = OwnSize(axis) - static_cast<float>(padding.Along(axis));
    const bool control = axis == Axis::Horizontal ? controlWidth : controlHeight;
    for (RectTransform* child : LayoutChildren()) {
        const LayoutSize size = ChildSize(*child, axis);
        // With 200 inside, a child of minimum 50 and preferred 120 gets 120, or all 200 if it is
        // flexible; with only 30 inside it keeps its 50 and sticks out. The upper bound is never
        // below the minimum, as std::clamp demands.
        const float most = size.flexible > 0 ? std::max(inner, size.minimum) : std::max(size.preferred, size.minimum);
        const float room = std::clamp(inner, size.minimum, most);
        const float own = control ? room : child->GetRect().size[Index(axis)];
        PlaceChild(*child, axis, StartOffset(axis, own), control ? room : -1);
    }
}

void LinearLayout::Arrange(Axis axis) {
    if (axis != along)
        return ArrangeAcross(axis);

    // The sums from Calculate for this axis, padding included, which is why they compare directly
    // with the full size of the group.
    const LayoutSize total = GetLayoutSize(axis);
    const float size = OwnSize(axis), surplus = size - total.preferred;
    float place = static_cast<float>(axis == Axis::Horizontal ? padding.left : padding.top), perFlexible = 0;
    // Room left over goes to flexible children: 300 against a preferred 200 with a flexible sum of
    // 2 gives 50 for each unit. If none is flexible, the whole row moves by the alignment instead;
    // StartOffset adds the padding itself, so it is taken off the content here.
    if (surplus > 0 && total.flexible > 0)
        perFlexible = surplus / total.flexible;
    else if (surplus > 0)
        place = StartOffset(axis, total.preferred - static_cast<float>(padding.Along(axis)));
    // Short of room, everybody gives up the same part of what lies between minimum and preferred.
    const float contentment = total.preferred > total.minimum
        ? std::clamp((size - total.minimum) / (total.preferred - total.minimum), 0.0f, 1.0f)
        : 0.0f;

    const bool control = axis == Axis::Horizontal ? controlWidth : controlHeight;
    const auto& children = LayoutChildren();
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Reversing changes only the order of placing; the list itself stays in the order of the
        // children.
        RectTransform& child = *children[reverse ? children.size() - 1 - i : i];
        const LayoutSize wish = ChildSize(child, axis);
        // With a total minimum of 100, a preferred 200 and a size of 150, contentment is 0.5, so a
        // child between 20 and 60 gets 40.
        const float room = wish.minimum + (wish.preferred - wish.minimum) * contentment + wish.flexible * perFlexible;
        // A controlled child fills its room. Another keeps its size and is aligned within the
        // room: 40 in a room of 100, centred, moves on by 30.
        if (control)
            PlaceChild(child, axis, place, room);
        else
            PlaceChild(child, axis, place + (room - child.GetRect().size[Index(axis)]) * AlignmentOn(axis));
        place += room + spacing;
    }
}

// --- cells

void GridLayout::Describe(Fields& f) {
    LayoutGroup::Describe(f);
    f("cell", cell)("spacing", spacing)("constraint", constraint)("count", count)("corner", corner)("order", order);
}

// Columns have one gap fewer than cells, so one spacing is added to the room: a width of 320 with
// cells of 100 and spacing 10 gives 330 / 110 = 3. The small addition keeps an exact fit from
// losing a column to rounding. A step of zero or less cannot be divided by and gives one column.
int GridLayout::ColumnsThatFit(float width) const {
    const float room = width - static_cast<float>(padding.Along(Axis::Horizontal)) + spacing.x + 0.001f;
    return cell.x + spacing.x <= 0 ? 1 : std::max(1, static_cast<int>(room / (cell.x + spacing.x)));
}

// Rounds up, so that a line begun counts in full: 7 items at 3 per line make 9 / 3 = 3 lines.
static int Lines(int items, int perLine) {
    return (items + perLine - 1) / std::max(1, perLine);
}

void GridLayout::CalculateLayoutInputHorizontal() {
    LayoutGroup::CalculateLayoutInputHorizontal();
    const int items = static_cast<int>(LayoutChildren().size());
    // Without a fixed count the grid can do with one column but wishes to be about square: 10
    // items have a root of 3.16 and ask for 4 columns.
    int least = 1, wished = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(items))));
    if (constraint == GridConstraint::FixedColumns)
        least = wished = count;
    else if (constraint == GridConstraint::FixedRows)
        least = wished = Lines(items, count);
    const auto width = [&](int columns) {
        return static_cast<float>(padding.Along(Axis::Horizontal)) +
            static_cast<float>(columns) * (cell.x + spacing.x) - spacing.x;
    };
    SetGroupSize(Axis::Horizontal, {width(least), width(std::max(least, wished)), 0});
}

void GridLayout::CalculateLayoutInputVertical() {
    const int items = static_cast<int>(LayoutChildren().size());
    // The width is settled by now, so the rows follow from the columns that really fit and not
    // from those wished for.
    const int rows = constraint == GridConstraint::FixedRows
        ? count
        : Lines(items, constraint == GridConstraint::FixedColumns ? count : ColumnsThatFit(OwnSize(Axis::Horizontal)));
    const float height = static_cast<float>(padding.Along(Axis::Vertical)) +
        static_cast<float>(rows) * (cell.y + spacing.y) - (rows > 0 ? spacing.y : 0);
    SetGroupSize(Axis::Vertical, {height, height, 0});
}

void GridLayout::SetLayoutHorizontal() {
    // Gives the cells their width, which the layouts inside them need before they calculate
    // heights. The offset of 0 is provisional: the column may depend on the height, so
    // SetLayoutVertical sets the final place on both axes.
    for (RectTransform* child : LayoutChildren())
        PlaceChild(*child, Axis::Horizontal, 0, cell.x);
}

void GridLayout::SetLayoutVertical() {
    const auto& children = LayoutChildren();
    const int items = static_cast<int>(children.size());
    if (items == 0)
        return;
    const float roomY = OwnSize(Axis::Vertical) - static_cast<float>(padding.Along(Axis::Vertical));
    int columns = ColumnsThatFit(OwnSize(Axis::Horizontal));
    int rows = cell.y + spacing.y <= 0
        ? items
        : std::max(1, static_cast<int>((roomY + spacing.y + 0.001f) / (cell.y + spacing.y)));
    if (constraint == GridConstraint::FixedColumns) {
        columns = std::max(1, count);
        rows = Lines(items, columns);
    } else if (constraint == GridConstraint::FixedRows) {
        rows = std::max(1, count);
        columns = Lines(items, rows);
    }
    const bool byRows = order == GridOrder::Rows;
    const int perLine = byRows ? columns : rows;
    // The block to be aligned counts only columns that hold something: 2 items where 5 columns
    // fit, row by row, make it 2 wide, and it is centred as such.
    const int usedColumns = byRows ? std::min(columns, items) : std::min(columns, Lines(items, perLine));
    const int usedRows =
        byRows ? std::min(std::max(rows, Lines(items, perLine)), Lines(items, perLine)) : std::min(rows, items);
    const Vec2 used = Vec2(usedColumns, usedRows) * (cell + spacing) - spacing;
    const Vec2 start(StartOffset(Axis::Horizontal, used.x), StartOffset(Axis::Vertical, used.y));
    const bool fromRight = corner == GridCorner::UpperRight || corner == GridCorner::LowerRight;
    const bool fromBottom = corner == GridCorner::LowerLeft || corner == GridCorner::LowerRight;
    for (int i = 0; i < items; ++i) {
        // With 3 per line, item 5 stands at column 2 in row 1 when filling rows, and at column 1
        // in row 2 when filling columns, both counted from 0.
        int x = byRows ? i % perLine : i / perLine, y = byRows ? i / perLine : i % perLine;
        // Starting from another corner mirrors the cell within the used block: of 3 columns, 0
        // becomes 2. The block stays where the alignment put it, and an unfinished line has its
        // gap on the opposite side.
        if (fromRight)
            x = usedColumns - 1 - x;
        if (fromBottom)
            y = usedRows - 1 - y;
        const Vec2 place = start + Vec2(x, y) * (cell + spacing);
        PlaceChild(*children[static_cast<std::size_t>(i)], Axis::Horizontal, place.x, cell.x);
        PlaceChild(*children[static_cast<std::size_t>(i)], Axis::Vertical, place.y, cell.y);
    }
}

}
