/*
 * Builds corners and triangles in code and gathers what a view shows into draw calls. Draw copies
 * corners into shared arrays, already tinted and in world space, while CommandFor lengthens the
 * last command or begins another. A large mesh without a sprite is not copied but gets a command
 * with its matrix and tint. Commands keep the order of the calls. The list of Drawables at the end
 * is separate: Join and Leave keep it.
 */
#include "engine/draw/DrawList.h"
#include "engine/core/SceneObject.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawCommands.h"
#include "engine/draw/Mesh.h"

namespace kivo {

void MeshData::AddQuad(const Rect& rect, const Rect& uv, float page, Color color) {
    const std::uint32_t packed = color.Pack();
    const Vec2 end = rect.Max(), uvEnd = uv.Max();
    AddQuad({Vertex{Vec3(rect.min, 0), packed, uv.min, page},
             {Vec3(rect.min.x, end.y, 0), packed, {uv.min.x, uvEnd.y}, page},
             {Vec3(end, 0), packed, uvEnd, page},
             {Vec3(end.x, rect.min.y, 0), packed, {uvEnd.x, uv.min.y}, page}});
}

void MeshData::AddQuad(const std::array<Vertex, 4>& corners) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // Both triangles share the diagonal from bottom left to top right. For a second quad first is
    // 4, which gives 4, 5, 6 and 6, 7, 4.
    for (const std::uint32_t corner : {0, 1, 2, 2, 3, 0})
        indices.push_back(first + corner);
}

void MeshData::AddSliced(const Rect& rect, const Sprite& sprite, const AtlasPiece& piece, float unitsPerPixel,
                         Color color, bool withCenter) {
    const Vec4 border = sprite.Border();
    if (border == Vec4(0))
        return AddQuad(rect, piece.uv, piece.page, color);
    Vec4 place[2], source[2]; // the lines that bound the pieces along each axis, on the rectangle and on the atlas
    for (int axis = 0; axis < 2; ++axis) {
        // The border holds left, bottom, right, top, so an axis finds its low side at its own
        // index and its high side two further on.
        const float low = border[axis], high = border[axis + 2], natural = sprite.Size()[axis];
        // Borders of 10 and 10 pixels at one unit each need 20 units; on a rectangle 15 wide the
        // scale becomes 0.75 and each takes 7.5. Each axis shrinks by itself. Without borders
        // along an axis the division yields infinity, which the minimum turns into 1.
        const float scale = unitsPerPixel * std::min(rect.size[axis] / ((low + high) * unitsPerPixel), 1.0f);
        const float begin = rect.min[axis], end = begin + rect.size[axis];
        place[axis] = Vec4(begin, begin + low * scale, end - high * scale, end);
        // Borders become parts of the sprite's own size, so they fit a piece of whatever
        // resolution: 10 of 40 pixels is a quarter of its uv size.
        source[axis] = piece.uv.min[axis] + piece.uv.size[axis] * Vec4(0, low / natural, 1 - high / natural, 1);
    }
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            const Vec2 from(place[0][x], place[1][y]), to(place[0][x + 1], place[1][y + 1]);
            const Vec2 uv(source[0][x], source[1][y]), uvEnd(source[0][x + 1], source[1][y + 1]);
            // Strips without an area are skipped, such as the middle when the borders fill the
            // whole rectangle.
            if (to.x > from.x && to.y > from.y && (withCenter || x != 1 || y != 1))
                AddQuad({from, to - from}, {uv, uvEnd - uv}, piece.page, color);
        }
}

// The other data must not be this object itself, because it is read while these arrays grow.
void MeshData::Append(const MeshData& other) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    for (const std::uint32_t index : other.indices)
        indices.push_back(first + index);
}

void MeshData::MarkPlaces(const Rect& rect) {
    // The lower bound keeps a flat rectangle from dividing by zero.
    const Vec2 size = glm::max(rect.size, Vec2(1e-6f));
    for (Vertex& vertex : vertices)
        vertex.extra = Vec4((Vec2(vertex.position) - rect.min) / size, size);
}

// Defined here because Command, which the vector holds, is only complete in this file.
DrawList::DrawList() = default;
DrawList::~DrawList() = default;

// Only the last command may be lengthened: joining an earlier one would draw things before others
// they should cover. The tint is not compared, as Draw has it multiplied into the corners. The
// reference holds until the next command is added.
DrawList::Command& DrawList::CommandFor(const State& state, const Mesh* mesh) {
    if (!commands.empty() && !mesh && !commands.back().mesh) {
        Command& last = commands.back();
        const bool sameClip = last.clipped == state.clipped && (!state.clipped || last.clip == state.clip);
        // A picture of its own fits in with those of the atlas.
        const bool fittingTexture = !last.texture || !state.texture || last.texture == state.texture;
        if (last.material == state.material && sameClip && fittingTexture && last.cutout == state.cutout) {
            // A command that used the atlas alone takes on the first texture that comes along.
            // Atlas, texture A, atlas make one call; a texture B after them begins another.
            if (!last.texture)
                last.texture = state.texture;
            return last;
        }
    }
    Command& added = commands.emplace_back();
    added.material = state.material;
    added.texture = state.texture;
    added.clipped = state.clipped;
    added.clip = state.clip;
    added.cutout = state.cutout;
    added.tint = state.tint;
    added.mesh = mesh;
    added.first = static_cast<std::uint32_t>(indices.size());
    return added;
}

static std::uint32_t Multiply(std::uint32_t color, const std::array<std::uint32_t, 4>& tint) {
    std::uint32_t result = 0;
    // Division by 255 leaves a colour unchanged under a full tint; 128 times 128 gives 64, rounded
    // down.
    for (int channel = 0; channel < 4; ++channel)
        result |= (((color >> (channel * 8)) & 0xFF) * tint[channel] / 255) << (channel * 8);
    return result;
}

// Clip and cutout of the surroundings replace the thing's own, while the tints multiply. Material
// and texture stay the thing's.
static DrawList::State Within(const DrawList::State& surroundings, DrawList::State state) {
    state.clipped = surroundings.clipped;
    state.clip = surroundings.clip;
    state.cutout = surroundings.cutout;
    state.tint = state.tint * surroundings.tint;
    return state;
}

void DrawList::Draw(std::span<const Vertex> newVertices, std::span<const std::uint32_t> newIndices, const State& state,
                    const Mat4& toWorld) {
    if (newIndices.empty())
        return;
    // The surroundings are taken away during the inner call, which would otherwise apply them
    // again without end, and put back afterwards.
    if (const State* around = std::exchange(surroundings, nullptr)) {
        Draw(newVertices, newIndices, Within(*around, state), toWorld);
        surroundings = around;
        return;
    }
    // Must come before the indices are added, since a new command notes their present number as
    // its start.
    Command& command = CommandFor(state, nullptr);
    const auto base = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), newVertices.begin(), newVertices.end());
    for (const std::uint32_t index : newIndices)
        indices.push_back(base + index);
    command.count += static_cast<std::uint32_t>(newIndices.size());

    const bool tinted = state.tint != Color();
    const std::uint32_t packed = state.tint.Pack();
    const std::array<std::uint32_t, 4> tint = {packed & 0xFF, (packed >> 8) & 0xFF, (packed >> 16) & 0xFF,
                                               packed >> 24};
    const Vec3 x(toWorld[0]), y(toWorld[1]), z(toWorld[2]), origin(toWorld[3]);
    for (std::size_t i = base; i < vertices.size(); ++i) {
        Vertex& vertex = vertices[i];
        vertex.position = x * vertex.position.x + y * vertex.position.y + z * vertex.position.z + origin;
        if (tinted)
            vertex.color = Multiply(vertex.color, tint);
        // Plain corners are pointed at the white piece of the atlas, so that they share a call
        // with pictures. With a texture in the state the page stays below zero, which selects that
        // texture.
        if (vertex.page < 0 && !state.texture) {
            const AtlasPiece white = Atlas::White();
            vertex.page = white.page;
            vertex.uv = white.uv.min;
        }
    }
}

void DrawList::Draw(const Mesh& mesh, const State& state, const Mat4& toWorld, const Sprite* sprite) {
    const MeshData& data = mesh.Data();
    if (!sprite)
        sprite = mesh.GetSprite().get();
    if (!mesh.IsSmall() && !sprite) {
        // This path bypasses the other Draw, so the surroundings are mixed in here. The command
        // keeps only the mesh's address: the mesh has to live until the view is drawn.
        Command& command = CommandFor(surroundings ? Within(*surroundings, state) : state, &mesh);
        command.toWorld = toWorld;
        command.count = static_cast<std::uint32_t>(data.indices.size());
        return;
    }
    const std::size_t base = vertices.size();
    if (!sprite)
        Draw(data.vertices, data.indices, state, toWorld);
    else {
        // Needs the view to be set, because the sprite's resolution depends on how large the mesh
        // appears.
        const float scale = PixelsPerWorldUnit(*view, Vec3(toWorld * Vec4(mesh.GetBounds().Center(), 1)));
        const Vec2 size(mesh.GetBounds().Size() *
                        Vec3(glm::length(Vec3(toWorld[0])), glm::length(Vec3(toWorld[1])), 1));
        // The more stretched axis decides. A sprite of 100 by 50 on a mesh of 2 by 2 units, at 100
        // pixels per unit, gives the larger of 2 and 4.
        const float pixels = std::max(size.x / sprite->Size().x, size.y / sprite->Size().y) * scale;
        const AtlasPiece& piece = sprite->PixelsInMotion(pixels);
        State withPicture = state;
        withPicture.texture = piece.texture;
        Draw(data.vertices, data.indices, withPicture, toWorld);
        for (std::size_t i = base; i < vertices.size(); ++i) {
            // Reads the mesh's own uv, not the copied one, which Draw may have replaced by that of
            // the white piece.
            vertices[i].uv = piece.uv.min + data.vertices[i - base].uv * piece.uv.size;
            vertices[i].page = piece.page;
        }
    }
    const glm::mat3 turn(toWorld);
    // Normals turn with the mesh but do not move, hence the matrix without its translation.
    for (std::size_t i = base; i < vertices.size(); ++i)
        vertices[i].extra = Vec4(turn * Vec3(vertices[i].extra), vertices[i].extra.w);
}

// --- everything visible, in the order of joining

std::vector<DrawableEntry>& Drawables() {
    static std::vector<DrawableEntry> all;
    return all;
}

Drawable::~Drawable() {
    // Something destroyed while still enabled leaves no dangling pointer in the list.
    Leave();
}

void Drawable::Join(const SceneObject& at, Role role) {
    // Joining twice leaves one entry, now at the end. The entry keeps the address of the scene
    // object, which must outlive it.
    Leave();
    Drawables().push_back({this, &at, role == Role::Canvas});
}

void Drawable::Leave() {
    std::erase_if(Drawables(), [this](const DrawableEntry& entry) { return entry.drawable == this; });
}

bool Drawable::IsSeenBy(const Camera* camera) const {
    // Without a camera the answer is no, so whatever belongs on top of the window has to override
    // this.
    return camera && camera->Sees(DrawLayer());
}

}
