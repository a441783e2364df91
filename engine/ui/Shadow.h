/*
 * Copies of a graphic's corners are laid behind the graphic within the same mesh, so each setter,
 * field change, enabling or disabling marks the owner's Graphic dirty through MarkGraphic. Outline
 * shares the colour and this marking but has its own Modify.
 */
#pragma once
#include "engine/ui/Graphic.h"

namespace kivo {

// Draws a graphic once more behind itself, moved and in one colour.
class Shadow : public Component, public MeshEffect {
public:
    void Describe(Fields& f) override { f("shadowColor", color)("offset", offset); }
    void OnEnable() override { MarkGraphic(); }
    void OnDisable() override { MarkGraphic(); }
    void OnFieldsChanged() override { MarkGraphic(); }

    void SetColor(Color value);
    void SetOffset(Vec2 value);
    Color GetColor() const { return color; }
    Vec2 Offset() const { return offset; }

    void Modify(MeshData& mesh) override;

protected:
    void MarkGraphic();

    Color color{0, 0, 0, 0.5f};
    Vec2 offset{0, -3};
};

// The same all around.
class Outline : public Shadow {
public:
    // Doesn't call Shadow's Describe: width replaces the offset here.
    void Describe(Fields& f) override { f("outlineColor", color)("outlineWidth", width); }
    void Modify(MeshData& mesh) override;

private:
    float width = 2;
};

}
