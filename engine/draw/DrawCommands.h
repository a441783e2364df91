#pragma once
#include "engine/draw/DrawList.h"

namespace kivo {

// One draw call: a run of triangles of the list, or a mesh that rests on the graphics card.
struct DrawList::Command {
    const Material* material = nullptr;
    std::shared_ptr<Texture> texture;
    bool clipped = false;
    Rect clip;
    const Cutout* cutout = nullptr;
    Color tint;
    const Mesh* mesh = nullptr;
    Mat4 toWorld{1};
    std::uint32_t first = 0, count = 0;
};

struct DrawableEntry {
    Drawable* drawable;
    const SceneObject* at;
    bool isCanvas;
};
std::vector<DrawableEntry>& Drawables();

}
