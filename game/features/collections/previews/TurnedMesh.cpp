/*
 * Builds round meshes by swinging an outline around the vertical axis and hands them to the
 * MeshRenderer of the same object. On waking, the component turns its fields into outline points,
 * TurnOnLathe makes triangles of them, and a table shared by the instances keeps the finished
 * mesh, so equal shapes are built once.
 */
#include "engine/draw/Mesh.h"

namespace kivo {

// Gives the renderer beside it a shape as from a lathe: `profile` is radius and height of each point from below, or
// `torus` the radius of a ring and that of its wire.
class TurnedMesh : public Component {
public:
    void Describe(Fields& f) override { f("profile", profile)("torus", torus)("sides", sides); }
    void Awake() override;

private:
    // Flat pairs: {1, 0, 1, 2} is a wall of radius 1 from height 0 to 2. A last number without a
    // partner is left out.
    std::vector<float> profile;
    Vec2 torus{0, 0};
    int sides = 36;
};

KIVO_COMPONENT(TurnedMesh)

// Gentle bends of the profile are smoothed, sharp ones stay edges.
static std::shared_ptr<Mesh> TurnOnLathe(const std::vector<Vec2>& points, int sides) {
    const auto normalOf = [&](std::size_t segment) {
        const Vec2 along = glm::normalize(points[segment + 1] - points[segment]);
        return Vec2(along.y, -along.x);
    };
    MeshData data;
    const auto row = static_cast<std::uint32_t>(sides + 1);
    for (std::size_t segment = 0; segment + 1 < points.size(); ++segment) {
        const auto first = static_cast<std::uint32_t>(data.vertices.size());
        for (const std::size_t end : {0, 1}) {
            Vec2 normal = normalOf(segment);
            // For the first segment, segment - 1 wraps to a huge unsigned number, so the range
            // check below turns it down before normalOf can read it. A dot above 0.72 is a bend of
            // less than about 44 degrees.
            const std::size_t neighbour = end ? segment + 1 : segment - 1;
            if (neighbour < points.size() - 1 && glm::dot(normal, normalOf(neighbour)) > 0.72f)
                normal = glm::normalize(normal + normalOf(neighbour));
            const Vec2 point = points[segment + end];
            // The last point of a row repeats the first, so a quad can join a and a + 1 without
            // wrapping around.
            for (int side = 0; side <= sides; ++side) {
                const float angle = glm::two_pi<float>() * static_cast<float>(side) / static_cast<float>(sides);
                const Vec3 out(std::cos(angle), 0, std::sin(angle)), up(0, 1, 0);
                data.vertices.push_back(
                    {out * point.x + up * point.y, 0xFFFFFFFF, {0, 0}, -1, Vec4(out * normal.x + up * normal.y, 0)});
            }
        }
        for (std::uint32_t a = first; a + 1 < first + row; ++a)
            data.indices.insert(data.indices.end(), {a, a + row, a + row + 1, a + row + 1, a + 1, a});
    }
    return std::make_shared<Mesh>(std::move(data));
}

void TurnedMesh::Awake() {
    static std::map<std::vector<float>, std::shared_ptr<Mesh>> known;
    std::vector<float> key = profile;
    key.insert(key.end(), {torus.x, torus.y, static_cast<float>(sides)});
    std::shared_ptr<Mesh>& mesh = known[key];
    if (!mesh) {
        std::vector<Vec2> points;
        for (std::size_t i = 0; i + 1 < profile.size(); i += 2)
            points.emplace_back(profile[i], profile[i + 1]);
        // Runs from the inner edge down, out and up, which makes the normals point out of the
        // wire: {2, 0.5} starts at (1.5, 0) and passes (2, -0.5), (2.5, 0) and (2, 0.5).
        for (int step = 0; torus.y > 0 && step <= 12; ++step) {
            const float angle = glm::two_pi<float>() * static_cast<float>(step) / 12;
            points.emplace_back(torus.x - torus.y * std::cos(angle), -torus.y * std::sin(angle));
        }
        mesh = TurnOnLathe(points, sides);
    }
    GetComponent<MeshRenderer>()->mesh = mesh;
}

}
