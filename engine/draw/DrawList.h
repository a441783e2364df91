#pragma once
#include "engine/draw/Material.h"

#include <span>

namespace kivo {

class SceneObject;
class Sprite;
struct AtlasPiece;

// A corner as every shader gets it. Graphics use position, colour and uv; effects may fill extra.
struct Vertex {
    Vec3 position{0, 0, 0};
    std::uint32_t color = 0xFFFFFFFF;
    Vec2 uv{0, 0};
    float page = -1;        // of the atlas, or the texture of the draw call
    Vec4 extra{0, 0, 0, 0}; // 3D surfaces: the normal. Graphics: see MeshData::MarkPlaces.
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
    // A picture whose borders keep their size, in nine pieces; they shrink together where there is no room for them.
    void AddSliced(const Rect& rect, const Sprite& sprite, const AtlasPiece& piece, float unitsPerPixel, Color color,
                   bool withCenter = true);
    void Append(const MeshData& other);
    // Tells shaders where in the rectangle each corner lies, from 0 to 1, and how large it is: round masks and sweeps
    // of light want to know.
    void MarkPlaces(const Rect& rect);
};

class Mesh; // corners that stay as they are: Mesh.h

// A camera at work, or the window itself for overlay canvases.
struct View {
    Mat4 viewProjection{1};
    Vec3 eye{0, 0, 0}, forward{0, 0, 1}, right{1, 0, 0}, up{0, 1, 0};
    Vec2 pixels{0, 0}; // size of the picture
    Vec2 corner{0, 0}; // its lower left one on what it is drawn to
    bool overlay = false;
};

// Cuts what is drawn to the shape of a picture that lies somewhere in the world.
struct Cutout {
    Vec4 x{0}, y{0};           // lead from a point of the world to its place across the picture, from 0 to 1
    Vec4 uv{0};                // lower left corner and size on the atlas
    Vec4 border{0}, source{0}; // of sliced pictures: left, bottom, right, top as parts of the place and of the picture
    Vec4 page{-1, 0, 0, 0};    // of the atlas; below zero nothing is cut
};

// What is to be drawn for one view, in order. Neighbours with the same state become one draw call.
class DrawList {
public:
    struct State {
        const Material* material = nullptr; // none: the standard one for graphics
        std::shared_ptr<Texture> texture;   // for corners without a page
        bool clipped = false;
        Rect clip;                      // in pixels of the view
        const Cutout* cutout = nullptr; // stays as it is until the view is drawn
        Color tint; // multiplies the corners' colours; neighbours with different tints are still one call
    };
    void Draw(std::span<const Vertex> vertices, std::span<const std::uint32_t> indices, const State& state,
              const Mat4& toWorld = Mat4(1));
    void Draw(const Mesh& mesh, const State& state, const Mat4& toWorld, const Sprite* sprite = nullptr);

    // What a canvas says of the things that stand on it: its masks and its transparency hold beside their own state,
    // until it is set again.
    void SetSurroundings(const State* state) { surroundings = state; }

    const View& GetView() const { return *view; }

    DrawList();
    ~DrawList();

private:
    friend class Renderer;
    const View* view = nullptr;
    const State* surroundings = nullptr;
    struct Command;
    Command& CommandFor(const State& state, const Mesh* mesh);
    std::vector<Command> commands; // reused every frame
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
};

class Camera;

// Something visible: meshes, sprites in space, particles, canvases. Joins the frame while it is enabled.
// What stands below a canvas is drawn by that canvas, in the order of the tree; everything else by the Renderer.
class Drawable {
public:
    virtual ~Drawable();
    virtual void Draw(DrawList& list) = 0;
    virtual const std::string& DrawLayer() const = 0;
    // In the picture of this camera, or, for no camera, on top of the window as overlay canvases are.
    virtual bool IsSeenBy(const Camera* camera) const;
    virtual int DrawQueue() const { return 3000; }      // see Material::queue
    virtual int SortingOrder() const { return 0; }      // within a queue, before distance
    virtual Vec3 DrawCenter() const { return Vec3(0); } // for the distance to the eye

protected:
    enum class Role { Thing, Canvas };
    void Join(const SceneObject& at, Role role = Role::Thing); // in OnEnable
    void Leave();                                              // in OnDisable
};

}
