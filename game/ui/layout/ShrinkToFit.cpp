#include "engine/core/SceneObject.h"
#include "engine/ui/Layout.h"

namespace kivo {

// Makes a row, column or grid smaller when it has outgrown its parent. A grid first breaks into as many columns as keep
// its cells largest.
class ShrinkToFit : public Component {
public:
    void LateUpdate() override {
        RectTransform& own = GetRect();
        const Vec2 all = own.Parent()->GetRect().GetRect().size;
        if (const auto grid = GetComponent<GridLayout>())
            ChooseColumns(*grid, all);
        const Vec2 room = all / glm::max(own.GetRect().size, Vec2(1));
        const float scale = std::clamp(std::min(room.x, room.y), 0.1f, 1.0f);
        if (own.LocalScale().x != scale)
            own.SetLocalScale(Vec3(scale));
    }

private:
    void ChooseColumns(GridLayout& grid, Vec2 room) {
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
};
KIVO_COMPONENT(ShrinkToFit)

}
