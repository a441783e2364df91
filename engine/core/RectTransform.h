#pragma once
#include "engine/core/Transform.h"

namespace kivo {

// The transform of everything on a screen: a rectangle held by its parent's.
// The anchors name two points of the parent's rectangle, each from 0 to 1; offsets tell how far the own corners lie
// from them.
class RectTransform : public Transform {
public:
    void Describe(Fields& f) override;

    // Shorthands of the templates: anchor="top-left|…|stretch|stretch-top|…", at="x y", size="w h", edges="left bottom
    // right top".
    bool ReadShorthand(std::string_view name, const FieldSource& source);

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 value);
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vec2 position);
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vec2 size);
    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; } // lower left corner from its anchor
    void SetOffsetMin(Vec2 offset);
    Vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2(1) - pivot); }
    void SetOffsetMax(Vec2 offset);

    // The rectangle in the own space, where the pivot is (0, 0).
    const Rect& GetRect() const;
    void SetSize(Vec2 size); // the size as it shows, whatever the anchors
    void SetWidth(float width) { SetSize({width, GetRect().Height()}); }
    void SetHeight(float height) { SetSize({GetRect().Width(), height}); }
    void FillParent();
    std::array<Vec3, 4> WorldCorners() const; // bottom left, top left, top right, bottom right

    Vec3 LocalPosition() const override;
    void SetLocalPosition(Vec3 position) override;

protected:
    void MarkChanged() override;
    bool IsRectKnown() const override { return rectKnown; }

private:
    friend class World;
    Rect ParentRect() const;
    Vec2 AnchorPoint() const; // of the parent, in the parent's space, where the pivot belongs

    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, anchoredPosition{0, 0}, sizeDelta{100, 100};
    float z = 0;
    mutable Rect rect;
    mutable bool rectKnown = false;
    Vec2 reportedSize{-1, -1};
    bool queued = false; // for the World's look at changed sizes
};

}
