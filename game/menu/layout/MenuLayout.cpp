#include "game/menu/layout/MenuLayout.h"

#include "engine/core/SceneObject.h"

namespace kivo {

KIVO_COMPONENT(MainMenuLayoutElement)
KIVO_COMPONENT(MainMenuLayoutGroup)
KIVO_COMPONENT(ShrinkToFit)

void MainMenuLayoutElement::Describe(Fields& f) {
    LayoutElement::Describe(f);
    f("ItemSize", ItemSize);
}

int MainMenuLayoutElement::GetWidthCells() const {
    using enum MainMenuLayoutElementSize;
    return ItemSize == ITEM_4x1 ? 4 : ItemSize == ITEM_2x1 || ItemSize == ITEM_2x2 ? 2 : 1;
}

int MainMenuLayoutElement::GetHeightCells() const {
    using enum MainMenuLayoutElementSize;
    return ItemSize == ITEM_1x2 || ItemSize == ITEM_2x2 ? 2 : 1;
}

void MainMenuLayoutGroup::Describe(Fields& f) {
    f("cellWidth", cellWidth)("cellHeight", cellHeight)("columnCount", columnCount)("spacing", spacing);
    f("AdjustSelfHeight", AdjustSelfHeight)("AdjustSelfWidth", AdjustSelfWidth);
}

bool MainMenuLayoutGroup::IsFree(Cell corner, int width, int height) const {
    for (int y = corner.y; y < corner.y + height; ++y)
        for (int x = corner.x; x < corner.x + width; ++x)
            if (spots[static_cast<std::size_t>(x + y * columnCount)])
                return false;
    return true;
}

MainMenuLayoutGroup::Cell MainMenuLayoutGroup::Reserve(int width, int height) {
    for (int y = 0; y <= maxRows - height; ++y)
        for (int x = 0; x <= columnCount - width; ++x)
            if (IsFree({x, y}, width, height)) {
                for (int row = y; row < y + height; ++row)
                    std::fill_n(spots.begin() + x + row * columnCount, width, true);
                return {x, y};
            }
    return {0, 0};
}

void MainMenuLayoutGroup::Arrange() {
    RectTransform& own = GetRect();
    if (own.ChildCount() == 0 || columnCount < 1)
        return;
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
        rect.SetAnchoredPosition((cell * Vec2(corner.x, corner.y) + size / 2.0f) * Vec2(1, -1));
        rect.SetSizeDelta(size - spacing);
    }
    int rows = 0;
    while (rows < maxRows && !IsFree({0, rows}, columnCount, 1))
        ++rows;
    if (AdjustSelfHeight)
        own.SetHeight(cellHeight * static_cast<float>(rows));
    if (AdjustSelfWidth)
        own.SetWidth(cellWidth * static_cast<float>(columnCount));
}

void ShrinkToFit::LateUpdate() {
    RectTransform& own = GetRect();
    const Vec2 all = own.Parent()->GetRect().GetRect().size;
    if (const auto grid = GetComponent<GridLayout>())
        ChooseColumns(*grid, all);
    const Vec2 room = all / glm::max(own.GetRect().size, Vec2(1));
    const float scale = std::clamp(std::min(room.x, room.y), 0.1f, 1.0f);
    if (own.LocalScale().x != scale)
        own.SetLocalScale(Vec3(scale));
}

void ShrinkToFit::ChooseColumns(GridLayout& grid, Vec2 room) {
    const auto shown = static_cast<int>(std::ranges::count_if(
        GetRect().Children(), [](const Ref<Transform>& child) { return child && child->Owner().IsActiveSelf(); }));
    const auto scaleWith = [&](int columns) {
        const Vec2 cells(columns, (shown + columns - 1) / columns);
        const Vec2 size = cells * (grid.cell + grid.spacing) - grid.spacing;
        return std::min({1.0f, room.x / size.x, room.y / size.y});
    };
    int best = 1;
    for (int columns = 2; columns <= shown; ++columns)
        if (scaleWith(columns) > scaleWith(best))
            best = columns;
    if (std::exchange(grid.count, best) != best)
        grid.MarkForRebuild();
}

}
