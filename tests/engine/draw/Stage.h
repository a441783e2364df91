#pragma once
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"

#include <cstring>
#include <gtest/gtest.h>

namespace kivo {

// A small window in memory, and a look at its pixels.
class DrawTest : public testing::Test {
protected:
    static constexpr int width = 200, height = 100;
    World world;
    Window window{{"test", width, height, true}};

    void TearDown() override { EXPECT_EQ(glGetError(), 0u); }

    // "#RRGGBB" at a place counted from the lower left corner, in the frame drawn next.
    std::string ColorAt(int x, int y) {
        world.Step(0);
        return ColorIn(Screen::Capture(), x, y);
    }
    static std::string ColorIn(const PixelImage& image, int x, int y) {
        const std::uint8_t* pixel =
            &image.pixels[static_cast<std::size_t>((image.height - 1 - y) * image.width + x) * 4];
        char text[16];
        std::snprintf(text, sizeof(text), "#%02X%02X%02X", pixel[0], pixel[1], pixel[2]);
        return text;
    }
    static PixelImage Plain(int width, int height, Color color) {
        PixelImage image{width, height, {}};
        const std::uint32_t packed = color.Pack();
        image.pixels.resize(static_cast<std::size_t>(width * height) * 4);
        for (std::uint8_t *to = image.pixels.data(), *end = to + image.pixels.size(); to < end; to += 4)
            std::memcpy(to, &packed, 4);
        return image;
    }
};

// Draws on top of the window whatever a test wants.
class Painter : public Component, public Drawable {
public:
    std::function<void(DrawList&)> paint;
    bool isCanvas = true;
    void OnEnable() override { Join(Owner(), isCanvas ? Role::Canvas : Role::Thing); }
    void OnDisable() override { Leave(); }
    void Draw(DrawList& list) override { paint(list); }
    bool IsSeenBy(const Camera* camera) const override { return !camera; }
    const std::string& DrawLayer() const override { return Owner().Layer(); }

    static Ref<Painter> Create(std::function<void(DrawList&)> paint, Transform* parent = nullptr) {
        const Ref<Painter> painter = SceneObject::Create("Painter", parent)->AddComponent<Painter>();
        painter->paint = std::move(paint);
        return painter;
    }
};

inline void PaintRect(DrawList& list, const Rect& rect, const AtlasPiece& piece, Color color = {},
                      DrawList::State state = {}) {
    MeshData mesh;
    mesh.AddQuad(rect, piece.uv, piece.page, color);
    state.texture = piece.texture;
    list.Draw(mesh.vertices, mesh.indices, state);
}

}
