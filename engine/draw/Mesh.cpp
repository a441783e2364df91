/*
 * Builds the standard shapes as lists of corners and triangles and hands meshes and sprites of the
 * 3D world to the DrawList. Mesh::Load makes a shape once and shares it from then on. Both
 * renderers pass on a material, a texture, a tint and the transform when drawn; a MeshRenderer
 * without a material falls back to a common lit one, which OwnMaterial copies before anybody may
 * change it. PixelsPerWorldUnit tells how sharp a picture has to be.
 */
#include "engine/draw/Mesh.h"
#include "engine/draw/Gl.h"

namespace kivo {

Mesh::Mesh(MeshData source, std::shared_ptr<Sprite> picture)
    : data(std::move(source))
    , sprite(std::move(picture)) {
    if (data.vertices.empty())
        return;
    // Starts at a real corner, since a start at zero would stretch the box to the origin. A mesh
    // without corners keeps a box of no size.
    bounds = {data.vertices.front().position, data.vertices.front().position};
    for (const Vertex& vertex : data.vertices) {
        bounds.min = glm::min(bounds.min, vertex.position);
        bounds.max = glm::max(bounds.max, vertex.position);
    }
}

Mesh::~Mesh() {
    // The names mean something only in the context that made them; in a later one they could
    // belong to other objects. A context of 0 means that nothing was uploaded.
    if (!context || context != GraphicsContext())
        return;
    glDeleteVertexArrays(1, &buffers[0]);
    glDeleteBuffers(2, &buffers[1]);
}

// A flat piece with its corners in the order of AddQuad and one normal.
static void AddFace(MeshData& data, Vec3 middle, Vec3 right, Vec3 up, Vec3 normal) {
    const auto corner = [&](float x, float y) {
        return Vertex{middle + right * (x - 0.5f) + up * (y - 0.5f), 0xFFFFFFFF, {x, y}, -1, Vec4(normal, 0)};
    };
    data.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
}

std::shared_ptr<Mesh> Mesh::Quad(Vec2 size, std::shared_ptr<Sprite> sprite) {
    MeshData data;
    AddFace(data, Vec3(0), Vec3(size.x, 0, 0), Vec3(0, size.y, 0), Vec3(0, 0, -1));
    return std::make_shared<Mesh>(std::move(data), std::move(sprite));
}

std::shared_ptr<Mesh> Mesh::Box(Vec3 size) {
    MeshData data;
    static constexpr std::pair<Vec3, Vec3> sides[] = {// normal, up; right follows
                                                      {{0, 0, -1}, {0, 1, 0}}, {{0, 0, 1}, {0, 1, 0}},
                                                      {{-1, 0, 0}, {0, 1, 0}}, {{1, 0, 0}, {0, 1, 0}},
                                                      {{0, -1, 0}, {0, 0, 1}}, {{0, 1, 0}, {0, 0, 1}}};
    // The cross product makes right point to the viewer's right of the face, as in Quad. A box of
    // (2, 4, 6) gets its front face in the middle (0, 0, -3), with right (2, 0, 0) and up (0, 4,
    // 0).
    for (const auto& [normal, up] : sides)
        AddFace(data, normal * size * 0.5f, glm::cross(up, -normal) * size, up * size, normal);
    return std::make_shared<Mesh>(std::move(data));
}

// A profile turned around the upright axis: pairs of radius and height from the top, with the normals' slope.
static std::shared_ptr<Mesh> Turned(const std::vector<Vec4>& profile, int around) {
    MeshData data;
    // A ring has one corner more than it has sides. The last lies where the first does, but with u
    // at 1 instead of 0, so that a picture doesn't run backwards across the seam.
    for (const Vec4& ring : profile)
        for (int i = 0; i <= around; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(around);
            const float angle = part * 2 * glm::pi<float>();
            const Vec3 out(std::cos(angle), 0, std::sin(angle));
            const Vec3 normal = out * ring.z + Vec3(0, ring.w, 0);
            data.vertices.push_back(
                {out * ring.x + Vec3(0, ring.y, 0), 0xFFFFFFFF, {part, ring.y + 0.5f}, -1, Vec4(normal, 0)});
        }
    const auto row = static_cast<std::uint32_t>(around + 1);
    // Joins each ring with the next by two triangles a side. Rings that share a place but not a
    // normal, as at the cylinder's rims, give strips without area and keep the edge hard.
    for (std::uint32_t ring = 0; ring + 1 < profile.size(); ++ring)
        for (std::uint32_t i = 0; i + 1 < row; ++i) {
            const std::uint32_t a = ring * row + i;
            for (const std::uint32_t corner : {a, a + 1, a + row + 1, a + row + 1, a + row, a})
                data.indices.push_back(corner);
        }
    return std::make_shared<Mesh>(std::move(data));
}

// A quad of many strips, for shaders that bend it.
static std::shared_ptr<Mesh> Cloth() {
    constexpr int strips = 40;
    MeshData data;
    for (int i = 0; i <= strips; ++i)
        for (const float y : {0.0f, 1.0f}) {
            const float x = static_cast<float>(i) / strips;
            data.vertices.push_back({Vec3(x - 0.5f, y - 0.5f, 0), 0xFFFFFFFF, {x, y}, -1, Vec4(0, 0, -1, 0)});
        }
    // Corners come in pairs, lower then upper, so corner + 2 and corner + 3 belong to the next
    // column. With 40 strips there are 82 corners, and the last strip starts at 78.
    for (std::uint32_t corner = 0; corner < 2 * strips; corner += 2)
        for (const std::uint32_t next : {0, 1, 3, 3, 2, 0})
            data.indices.push_back(corner + next);
    return std::make_shared<Mesh>(std::move(data));
}

// The shape is shared by all who name it. An unknown name gives null, which ReadField turns into a
// failure.
std::shared_ptr<Mesh> Mesh::Load(std::string_view shape) {
    static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> known;
    const auto found = known.find(shape);
    if (found != known.end())
        return found->second;
    std::shared_ptr<Mesh> mesh;
    if (shape == "Quad")
        mesh = Quad({1, 1});
    else if (shape == "Cloth")
        mesh = Cloth();
    else if (shape == "Box")
        mesh = Box({1, 1, 1});
    else if (shape == "Cylinder")
        mesh = Turned({{0, 0.5f, 0, 1},
                       {0.5f, 0.5f, 0, 1},
                       {0.5f, 0.5f, 1, 0},
                       {0.5f, -0.5f, 1, 0},
                       {0.5f, -0.5f, 0, -1},
                       {0, -0.5f, 0, -1}},
                      48);
    else if (shape == "Sphere") {
        // From the top at angle 0 to the bottom at pi. Radius and height are halved for a diameter
        // of 1, the normals keep their full length. Twice as many sides as rings make steps of 7.5
        // degrees both ways.
        constexpr int rings = 24;
        std::vector<Vec4> profile;
        for (int i = 0; i <= rings; ++i) {
            const float angle = glm::pi<float>() * static_cast<float>(i) / rings;
            profile.push_back({std::sin(angle) / 2, std::cos(angle) / 2, std::sin(angle), std::cos(angle)});
        }
        mesh = Turned(profile, 2 * rings);
    } else
        return nullptr;
    known.emplace(shape, mesh);
    return mesh;
}

void ReadField(std::shared_ptr<Mesh>& field, const FieldSource& source) {
    field = source.Text().empty() ? nullptr : Mesh::Load(source.Text());
    if (!field && !source.Text().empty())
        source.Fail("there is no mesh " + std::string(source.Text()));
}

// --- MeshRenderer

KIVO_COMPONENT(MeshRenderer)

void MeshRenderer::Describe(Fields& f) {
    f("mesh", mesh)("sprite", sprite)("material", material)("color", color)("sortingOrder", sortingOrder);
}

static const std::shared_ptr<Material>& Lit() {
    static const std::shared_ptr<Material> lit = [] {
        auto material = Material::Create("World/Lit");
        material->blend = Blend::Opaque;
        material->queue = 2000;
        material->depthWrite = true;
        return material;
    }();
    return lit;
}

void MeshRenderer::SetSharedMaterial(std::shared_ptr<Material> value) {
    material = std::move(value);
    // The next OwnMaterial must copy again, or it would change the material for everybody who
    // shares it.
    ownsMaterial = false;
}

Material& MeshRenderer::OwnMaterial() {
    if (!std::exchange(ownsMaterial, true))
        material = (material ? material : Lit())->Clone();
    return *material;
}

int MeshRenderer::DrawQueue() const {
    return (material ? material : Lit())->queue;
}

Bounds MeshRenderer::WorldBounds() const {
    const Bounds own = mesh ? mesh->GetBounds() : Bounds();
    const Mat4& toWorld = GetTransform().ToWorld();
    // The box is turned as a middle and three half edges. Taking their absolute parts keeps them
    // from cancelling out: a quad of 1 by 1 turned by 45 degrees around z reaches 0.35 + 0.35,
    // about 0.71, along x and y.
    const Vec3 half = own.Size() * 0.5f, center(toWorld * Vec4(own.Center(), 1));
    const Vec3 reach =
        glm::abs(Vec3(toWorld[0])) * half.x + glm::abs(Vec3(toWorld[1])) * half.y + glm::abs(Vec3(toWorld[2])) * half.z;
    return {center - reach, center + reach};
}
Vec3 MeshRenderer::DrawCenter() const {
    return mesh ? GetTransform().TransformPoint(mesh->GetBounds().Center()) : GetTransform().Position();
}

void MeshRenderer::Draw(DrawList& list) {
    if (!mesh)
        return;
    DrawList::State state;
    state.material = (material ? material : Lit()).get();
    // The renderer's own texture goes before the material's; with neither it stays null.
    state.texture = texture || !material ? texture : material->GetTexture("_MainTex");
    state.tint = color;
    list.Draw(*mesh, state, GetTransform().ToWorld(), sprite.get());
}

// --- SpriteRenderer

KIVO_COMPONENT(SpriteRenderer)

void SpriteRenderer::Describe(Fields& f) {
    f("sprite", sprite)("material", material)("color", color)("unitsPerPixel", unitsPerPixel)("size", size)(
        "flipX", flipX)("flipY", flipY)("sortingOrder", sortingOrder);
}

void SpriteRenderer::Draw(DrawList& list) {
    if (!sprite)
        return;
    const Mat4& toWorld = GetTransform().ToWorld();
    const Vec2 shown = size.x > 0 && size.y > 0 ? size : sprite->Size() * unitsPerPixel;
    const bool sliced = sprite->Border() != Vec4(0);
    // World units that one pixel of the picture covers. Borders keep their scale, so a sliced
    // sprite goes by unitsPerPixel; another goes by its more stretched side, so that 200 by 100
    // pixels shown as 4 by 1 give 0.02. Times the view's pixels per unit, this is the
    // magnification that the sprite is asked for.
    const float perUnit = sliced ? unitsPerPixel : std::max(shown.x / sprite->Size().x, shown.y / sprite->Size().y);
    const float scale = std::max(glm::length(Vec3(toWorld[0])), glm::length(Vec3(toWorld[1])));
    const float pixels = PixelsPerWorldUnit(list.GetView(), Vec3(toWorld[3])) * scale * perUnit;
    corners.Clear();
    const AtlasPiece& piece = sprite->Pixels(pixels);
    corners.AddSliced({shown * -0.5f, shown}, *sprite, piece, unitsPerPixel, Color());
    // Mirrors the places and not the uv, so that unequal borders change sides with the picture.
    for (Vertex& vertex : corners.vertices)
        vertex.position *= Vec3(flipX ? -1 : 1, flipY ? -1 : 1, 1);
    DrawList::State state;
    state.material = material.get();
    state.texture = piece.texture;
    state.tint = color;
    list.Draw(corners.vertices, corners.indices, state, toWorld);
}

float PixelsPerWorldUnit(const View& view, Vec3 place) {
    const Vec4 here = view.viewProjection * Vec4(place, 1), there = view.viewProjection * Vec4(place + view.up, 1);
    // At or behind the eye the division by w would give nonsense, so a plain 1 is answered.
    if (here.w <= 1e-4f || there.w <= 1e-4f)
        return 1;
    // The projected view runs from -1 to 1, hence the half: a step of 0.2 in a view 1000 pixels
    // high is 100 pixels.
    const Vec2 step = (Vec2(there) / there.w - Vec2(here) / here.w) * 0.5f * view.pixels;
    return std::max(glm::length(step), 1e-3f);
}

}
