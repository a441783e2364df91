#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"

namespace kivo {

struct Bounds {
    Vec3 min{0, 0, 0}, max{0, 0, 0};
    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 Size() const { return max - min; }
};

// Corners that stay as they are, shared by everybody who shows them. Small ones are drawn together with their
// neighbours, large ones rest on the graphics card.
class Mesh {
public:
    explicit Mesh(MeshData data, std::shared_ptr<Sprite> sprite = nullptr);
    ~Mesh();
    Mesh(const Mesh&) = delete;

    static std::shared_ptr<Mesh> Quad(Vec2 size, std::shared_ptr<Sprite> sprite = nullptr); // faces -z, as sprites do
    static std::shared_ptr<Mesh> Box(Vec3 size);
    static std::shared_ptr<Mesh> Load(std::string_view shape); // "Quad", "Cloth", "Box", "Cylinder", "Sphere"

    const MeshData& Data() const { return data; }
    const Bounds& GetBounds() const { return bounds; }
    // Where given, the corners' uv from 0 to 1 lie within this picture.
    const std::shared_ptr<Sprite>& GetSprite() const { return sprite; }
    bool IsSmall() const { return data.vertices.size() <= 256; }

private:
    friend class Renderer;
    MeshData data;
    Bounds bounds;
    std::shared_ptr<Sprite> sprite;
    mutable unsigned buffers[3] = {0, 0, 0}; // vertex array, corners, triangles
    mutable int context = 0;
};
void ReadField(std::shared_ptr<Mesh>& field, const FieldSource& source);

// A thing of the 3D world.
class MeshRenderer : public Component, public Drawable {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { Join(Owner()); }
    void OnDisable() override { Leave(); }

    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Sprite> sprite; // instead of the mesh's own
    std::shared_ptr<Texture> texture;
    Color color;
    int sortingOrder = 0;

    const std::shared_ptr<Material>& SharedMaterial() const { return material; }
    void SetSharedMaterial(std::shared_ptr<Material> value);
    Material& OwnMaterial(); // a copy for this thing alone, made when first asked for
    Bounds WorldBounds() const;

    void Draw(DrawList& list) override;
    const std::string& DrawLayer() const override { return Owner().Layer(); }
    int DrawQueue() const override;
    int SortingOrder() const override { return sortingOrder; }
    Vec3 DrawCenter() const override;

private:
    std::shared_ptr<Material> material;
    bool ownsMaterial = false;
};

// A picture standing in the 3D world, in units of the world.
class SpriteRenderer : public Component, public Drawable {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { Join(Owner()); }
    void OnDisable() override { Leave(); }

    std::shared_ptr<Sprite> sprite;
    std::shared_ptr<Material> material;
    Color color;
    float unitsPerPixel = 0.01f; // of the picture's natural size
    Vec2 size{0, 0};             // in world units; none: the natural size. Borders keep theirs.
    bool flipX = false, flipY = false;
    int sortingOrder = 0;

    void Draw(DrawList& list) override;
    const std::string& DrawLayer() const override { return Owner().Layer(); }
    int DrawQueue() const override { return material ? material->queue : 3000; }
    int SortingOrder() const override { return sortingOrder; }
    Vec3 DrawCenter() const override { return GetTransform().Position(); }

private:
    MeshData corners; // reused
};

// How many pixels a length of one at this place takes up in the view.
float PixelsPerWorldUnit(const View& view, Vec3 place);

}
