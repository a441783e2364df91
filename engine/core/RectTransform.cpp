/*
 * Turns anchors, pivot, position and size into a rectangle and a local position, and reads them
 * from template shorthands. Setters store the new values and call MarkChanged, which drops the
 * cached rectangle; GetRect works it out again when next asked, from the parent's rectangle.
 * Offsets and the shown size are not stored: they are converted to and from anchoredPosition and
 * sizeDelta.
 */
#include "engine/core/World.h"

namespace kivo {

KIVO_COMPONENT(RectTransform)

void RectTransform::Describe(Fields& f) {
    f("anchorMin", anchorMin)("anchorMax", anchorMax)("pivot", pivot)("position", anchoredPosition)("size",
                                                                                                    sizeDelta)("z", z);
    f("rotation", localRotation)("scale", localScale)("SetActive", &RectTransform::SetActive);
}

// False tells the caller that the name is none of these shorthands.
bool RectTransform::ReadShorthand(std::string_view name, const FieldSource& source) {
    if (name == "at") {
        ReadField(anchoredPosition, source);
        return true;
    }
    if (name == "edges") { // distances from the anchors' edges, inwards
        Vec4 edges;
        ReadField(edges, source);
        // The right and top distances turn negative because offsets count rightwards and upwards.
        // "10 20 30 40" gives low (10, 20), high (-30, -40) and a sizeDelta of (-40, -60); with
        // the pivot in the middle the position is (-10, -10). The pivot must be set before, as it
        // enters the result.
        const Vec2 low(edges.x, edges.y), high(-edges.z, -edges.w);
        sizeDelta = high - low;
        anchoredPosition = low + sizeDelta * pivot;
        return true;
    }
    if (name != "anchor")
        return false;

    // "stretch", or a place for each axis: the pivot goes to the same place.
    const std::string_view text = source.Text();
    const auto has = [&](std::string_view word) { return text.find(word) != std::string_view::npos; };
    Vec2 low(0.5f), high(0.5f);
    if (has("left"))
        low.x = high.x = 0;
    if (has("right"))
        low.x = high.x = 1;
    if (has("bottom"))
        low.y = high.y = 0;
    if (has("top"))
        low.y = high.y = 1;
    // A lone "stretch" fills both axes. Next to "top", "bottom" or "middle" it fills x, otherwise
    // y: "stretch-top" gives the anchors (0, 1) and (1, 1) and so the pivot (0.5, 1).
    if (text == "stretch")
        low = Vec2(0), high = Vec2(1);
    else if (has("stretch"))
        (has("top") || has("bottom") || has("middle") ? (low.x = 0, high.x = 1) : (low.y = 0, high.y = 1));
    else if (low == Vec2(0.5f) && text != "center")
        source.Fail("there is no anchor '" + std::string(text) + "'");
    anchorMin = low;
    anchorMax = high;
    pivot = (low + high) * 0.5f;
    if (has("stretch")) { // a stretched axis starts without a margin
        if (low.x != high.x)
            sizeDelta.x = 0;
        if (low.y != high.y)
            sizeDelta.y = 0;
    }
    return true;
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin = min;
    anchorMax = max;
    MarkChanged();
}
void RectTransform::SetPivot(Vec2 value) {
    if (std::exchange(pivot, value) != value)
        reportedSize = Vec2(-1); // the corners move in the own space, as for another size
    MarkChanged();
}
void RectTransform::SetAnchoredPosition(Vec2 position) {
    if (position == anchoredPosition)
        return;
    anchoredPosition = position;
    MarkChanged();
}
void RectTransform::SetSizeDelta(Vec2 size) {
    if (size == sizeDelta)
        return;
    sizeDelta = size;
    MarkChanged();
}
void RectTransform::SetOffsetMin(Vec2 offset) {
    const Vec2 high = OffsetMax();
    // The opposite corner is read before anything changes, so it stays put. With high at 50 and a
    // pivot of 0.5, an offset of 10 gives a size of 40 and a position of 30.
    sizeDelta = high - offset;
    anchoredPosition = offset + sizeDelta * pivot;
    MarkChanged();
}
void RectTransform::SetOffsetMax(Vec2 offset) {
    const Vec2 low = OffsetMin();
    sizeDelta = offset - low;
    anchoredPosition = low + sizeDelta * pivot;
    MarkChanged();
}
void RectTransform::FillParent() {
    anchorMin = Vec2(0);
    anchorMax = Vec2(1);
    anchoredPosition = sizeDelta = Vec2(0);
    MarkChanged();
}
void RectTransform::SetSize(Vec2 size) {
    // The anchors' share of the parent is taken off: to show 150 in a parent 200 wide, anchors
    // from 0 to 1 need a delta of -50.
    SetSizeDelta(size - ParentRect().size * (anchorMax - anchorMin));
}

Rect RectTransform::ParentRect() const {
    const auto* above = dynamic_cast<const RectTransform*>(Parent());
    return above ? above->GetRect() : Rect{};
}

const Rect& RectTransform::GetRect() const {
    if (!rectKnown) {
        rect.size = ParentRect().size * (anchorMax - anchorMin) + sizeDelta;
        // Puts the pivot at the origin: a width of 100 with a pivot of 0.25 starts at -25.
        rect.min = -rect.size * pivot;
        rectKnown = true;
    }
    return rect;
}

Vec2 RectTransform::AnchorPoint() const {
    const Rect above = ParentRect();
    // The pivot's share of the way between the anchors: for anchors 0 and 1 and a pivot of 0.5
    // that is the parent's middle.
    return above.min + above.size * (anchorMin + (anchorMax - anchorMin) * pivot);
}

Vec3 RectTransform::LocalPosition() const {
    return Vec3(AnchorPoint() + anchoredPosition, z);
}

void RectTransform::SetLocalPosition(Vec3 position) {
    z = position.z;
    anchoredPosition = Vec2(position) - AnchorPoint();
    MarkChanged();
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    const Rect& r = GetRect();
    const Vec2 high = r.Max();
    return {TransformPoint({r.min.x, r.min.y, 0}), TransformPoint({r.min.x, high.y, 0}),
            TransformPoint({high.x, high.y, 0}), TransformPoint({high.x, r.min.y, 0})};
}

void RectTransform::MarkChanged() {
    // The flag keeps a rectangle that changes several times from being queued again.
    if (!queued && World::Exists() && IsActiveAndEnabled())
        World::Current().Queue(*this);
    Transform::MarkChanged();
    rectKnown = false;
}

}
