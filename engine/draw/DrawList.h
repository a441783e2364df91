#pragma once
#include "engine/draw/Material.h"

#include <span>

namespace kivo {

// A corner as every shader gets it. Graphics use position, colour and uv; effects may fill extra.
struct Vertex {
    Vec3 position{0, 0, 0};
    std::uint32_t color = 0xFFFFFFFF;
    Vec2 uv{0, 0};
    float page = -1;        // of the atlas, or the texture of the draw call
    Vec4 extra{0, 0, 0, 0}; // 3D surfaces keep their normal here
};

// Corners and triangles that are built in code.
class MeshData {
public:
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    bool IsEmpty() const { return indices.empty(); }
    void AddQuad(const Rect& rect, const Rect& uv, float page, Color color);
    void AddQuad(const std::array<Vertex, 4>& corners); // bottom left, top left, top right, bottom right
    void Append(const MeshData& other);
};

class Mesh; // corners on the graphics card: Mesh.h

// A camera at work, or the window itself for overlay canvases.
struct View {
    Mat4 viewProjection{1};
    Vec3 eye{0, 0, 0}, forward{0, 0, 1};
    Vec2 pixels{0, 0}; // size of the picture
    bool overlay = false;
};

// What is to be drawn for one view, in order. Neighbours with the same state become one draw call.
class DrawList {
public:
    struct State {
        const Material* material = nullptr; // none: the standard one for graphics
        std::shared_ptr<Texture> texture;   // for corners without a page
        bool clipped = false;
        Rect clip; // in pixels of the view
    };
    void Draw(std::span<const Vertex> vertices, std::span<const std::uint32_t> indices, const State& state,
              const Mat4& toWorld = Mat4(1));
    void Draw(const Mesh& mesh, const State& state, const Mat4& toWorld);

    const View& GetView() const { return *view; }

private:
    friend class Renderer;
    const View* view = nullptr;
    struct Command;
    std::vector<Command> commands; // reused every frame
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
};

// Something visible: meshes, sprites in space, particles, canvases. Registers with the Renderer while it is enabled.
// What stands below a canvas is drawn by that canvas, in the order of the tree; everything else by the Renderer.
class Drawable {
public:
    virtual ~Drawable() = default;
    virtual void Draw(DrawList& list) = 0;
    virtual const std::string& DrawLayer() const = 0;
    virtual int DrawQueue() const { return 3000; }      // see Material::queue
    virtual int SortingOrder() const { return 0; }      // within a queue, before distance
    virtual Vec3 DrawCenter() const { return Vec3(0); } // for the distance to the eye
};

}
