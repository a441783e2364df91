#include "engine/core/SceneObject.h"

namespace kivo {

// Makes a row or column smaller when it has outgrown its parent.
class ShrinkToFit : public Component {
public:
    void LateUpdate() override {
        RectTransform& own = GetRect();
        const Vec2 room = own.Parent()->GetRect().GetRect().size / glm::max(own.GetRect().size, Vec2(1));
        const float scale = std::clamp(std::min(room.x, room.y), 0.1f, 1.0f);
        if (own.LocalScale().x != scale)
            own.SetLocalScale(Vec3(scale));
    }
};
KIVO_COMPONENT(ShrinkToFit)

}
