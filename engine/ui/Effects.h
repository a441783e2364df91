#pragma once
#include "engine/ui/Graphic.h"

namespace kivo {

// Draws the graphic on the same object once more, behind itself.
class Shadow : public Component, public MeshEffect {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { MarkGraphic(); }
    void OnDisable() override { MarkGraphic(); }
    void OnFieldsChanged() override { MarkGraphic(); }
    void SetOffset(Vec2 value);
    void SetColor(Color value);
    void Modify(MeshData& mesh) override;

protected:
    void MarkGraphic() const;
    Color color{0, 0, 0, 0.5f};
    Vec2 offset{2, -3};
};

// The same all around.
class Outline : public Shadow {
public:
    void Describe(Fields& f) override;
    void Modify(MeshData& mesh) override;
    float width = 2;
};

}
