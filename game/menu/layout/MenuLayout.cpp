/*
 * Lays out menu tiles on a grid with a fixed number of columns. Both layout input passes run the
 * whole of Arrange, which places the tiles and sizes the group itself, so the two SetLayout
 * methods have nothing to do. Arrange asks Reserve for a corner per tile, and Reserve tests places
 * with IsFree against a shared map of taken cells. The order of the children decides who gets the
 * earlier place.
 */
#include "engine/core/SceneObject.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_ENUM(MainMenuLayoutElementSize, ITEM_1x1, ITEM_2x1, ITEM_1x2, ITEM_2x2, ITEM_4x1)

// A tile of the grid below, so many cells wide and high.
class MainMenuLayoutElement : public LayoutElement {
public:
    void Describe(Fields& f) override {
        LayoutElement::Describe(f);
        f("ItemSize", ItemSize);
    }
    int GetWidthCells() const {
        using enum MainMenuLayoutElementSize;
        // The name gives width before height, so ITEM_1x2 is one cell wide and two high.
        return ItemSize == ITEM_4x1 ? 4 : ItemSize == ITEM_2x1 || ItemSize == ITEM_2x2 ? 2 : 1;
    }
    int GetHeightCells() const {
        using enum MainMenuLayoutElementSize;
        return ItemSize == ITEM_1x2 || ItemSize == ITEM_2x2 ? 2 : 1;
    }

    MainMenuLayoutElementSize ItemSize = MainMenuLayoutElementSize::ITEM_2x2;
};
KIVO_COMPONENT(MainMenuLayoutElement)

// Packs tiles of different sizes: each takes the first free place, row by row, so small ones fill the gaps.
class MainMenuLayoutGroup : public LayoutGroup {
public:
    static constexpr int maxRows = 500;

    void Describe(Fields& f) override {
        f("cellWidth", cellWidth)("cellHeight", cellHeight)("columnCount", columnCount)("spacing", spacing);
        f("AdjustSelfHeight", AdjustSelfHeight)("AdjustSelfWidth", AdjustSelfWidth);
    }
    void CalculateLayoutInputHorizontal() override { Arrange(); }
    void CalculateLayoutInputVertical() override { Arrange(); }
    void SetLayoutHorizontal() override {}
    void SetLayoutVertical() override {}

private:
    struct Cell {
        int x, y;
    };

    // Doesn't check bounds: the callers keep the rectangle inside columnCount and maxRows.
    bool IsFree(Cell corner, int width, int height) const {
        for (int y = corner.y; y < corner.y + height; ++y)
            for (int x = corner.x; x < corner.x + width; ++x)
                if (spots[static_cast<std::size_t>(x + y * columnCount)])
                    return false;
        return true;
    }

    // With 4 columns, a 2x2 takes (0,0), a 1x1 then (2,0), a 4x1 (0,2), and another 1x1 goes back
    // up to (3,0).
    Cell Reserve(int width, int height) {
        for (int y = 0; y <= maxRows - height; ++y)
            for (int x = 0; x <= columnCount - width; ++x)
                if (IsFree({x, y}, width, height)) {
                    for (int row = y; row < y + height; ++row)
                        std::fill_n(spots.begin() + x + row * columnCount, width, true);
                    return {x, y};
                }
        // Reached when no place fits, as for a 4x1 in 3 columns; no cells are marked then.
        return {0, 0};
    }

    void Arrange() {
        RectTransform& own = GetRect();
        if (own.ChildCount() == 0 || columnCount < 1)
            return;
        // Starts from an empty map each time, so the second pass of a layout gives the same places
        // as the first.
        spots.assign(static_cast<std::size_t>(columnCount * maxRows), false);
        const Vec2 cell{cellWidth, cellHeight};
        for (const Ref<Transform>& child : own.Children()) {
            const auto tile =
                child && child->Owner().IsActiveSelf() ? child->GetComponent<MainMenuLayoutElement>() : nullptr;
            if (!tile)
                continue;
            const Cell corner = Reserve(tile->GetWidthCells(), tile->GetHeightCells());
            const Vec2 size = cell * Vec2(tile->GetWidthCells(), tile->GetHeightCells());
            RectTransform& rect = tile->GetRect();
            rect.SetAnchors({0, 1}, {0, 1});
            rect.SetPivot({0.5f, 0.5f});
            // The pivot is the tile's centre and y points up, hence the half size and the -1. With
            // 2 by 2 cells, a 2x2 tile at corner (2,0) is 4 by 4 and lands at (6,-2).
            rect.SetAnchoredPosition((cell * Vec2(corner.x, corner.y) + size / 2.0f) * Vec2(1, -1));
            rect.SetSizeDelta(size - spacing);
        }
        // The first wholly free row is also the number of rows used, because a tile would have
        // taken an empty row before going below it. If no child is an active tile, this gives 0.
        int rows = 0;
        while (rows < maxRows && !IsFree({0, rows}, columnCount, 1))
            ++rows;
        if (AdjustSelfHeight)
            own.SetHeight(cellHeight * static_cast<float>(rows));
        if (AdjustSelfWidth)
            own.SetWidth(cellWidth * static_cast<float>(columnCount));
    }

    float cellWidth = 2, cellHeight = 2, spacing = 0.1f;
    int columnCount = 4;
    bool AdjustSelfHeight = true, AdjustSelfWidth = true;
    std::vector<bool> spots;
};
KIVO_COMPONENT(MainMenuLayoutGroup)

}
