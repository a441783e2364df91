#pragma once
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_ENUM(MainMenuLayoutElementSize, ITEM_1x1, ITEM_2x1, ITEM_1x2, ITEM_2x2, ITEM_4x1)

// A tile of the grid below, so many cells wide and high.
class MainMenuLayoutElement : public LayoutElement {
public:
    void Describe(Fields& f) override;
    int GetWidthCells() const;
    int GetHeightCells() const;
    MainMenuLayoutElementSize ItemSize = MainMenuLayoutElementSize::ITEM_2x2;
};

// Packs tiles of different sizes: each takes the first free place, row by row, so small ones fill the gaps.
class MainMenuLayoutGroup : public LayoutGroup {
public:
    static constexpr int maxRows = 500;

    void Describe(Fields& f) override;
    void CalculateLayoutInputHorizontal() override { Arrange(); }
    void CalculateLayoutInputVertical() override { Arrange(); }
    void SetLayoutHorizontal() override {}
    void SetLayoutVertical() override {}

private:
    struct Cell {
        int x, y;
    };
    void Arrange();
    Cell Reserve(int width, int height);
    bool IsFree(Cell corner, int width, int height) const;

    float cellWidth = 2, cellHeight = 2, spacing = 0.1f;
    int columnCount = 4;
    bool AdjustSelfHeight = true, AdjustSelfWidth = true;
    std::vector<bool> spots;
};

// Makes a row, column or grid smaller when it has outgrown its parent. A grid first breaks into as many columns as keep
// its cells largest.
class ShrinkToFit : public Component {
public:
    void LateUpdate() override;

private:
    void ChooseColumns(GridLayout& grid, Vec2 room);
};

}
