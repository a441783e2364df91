#include "game/features/collections/previews/RenderRoot.h"

#include "engine/draw/LatePictures.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/helpers/Layers.h"
#include "game/table/board/RoomViewPreset.h"

#include <regex>

namespace kivo {

KIVO_COMPONENT(TableRenderRoot)
KIVO_COMPONENT(TrophyRenderRoot)
KIVO_COMPONENT(TurnedMesh)

namespace {

constexpr char defaultRing[] = "Trophies/ring_default";

const std::vector<std::string>& TrophyModels() {
    static const std::vector<std::string> models = Content::List("Trophies", ".xml");
    return models;
}

// Gentle bends of the profile are smoothed, sharp ones stay edges.
std::shared_ptr<Mesh> TurnOnLathe(const std::vector<Vec2>& points, int sides) {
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
            const std::size_t neighbour = end ? segment + 1 : segment - 1;
            if (neighbour < points.size() - 1 && glm::dot(normal, normalOf(neighbour)) > 0.72f)
                normal = glm::normalize(normal + normalOf(neighbour));
            const Vec2 point = points[segment + end];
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

}

void RenderRoot::Describe(Fields& f) {
    f("cameraObj", cameraObj).Required()("spawnRoot", spawnRoot).Required();
    f("ambientSkyColor", ambient.sky)("ambientEquatorColor", ambient.equator)("ambientGroundColor", ambient.ground);
}

void RenderRoot::Place(const Ref<SceneObject>& original) {
    if (model)
        model->DestroyNow();
    model = container->Instantiate(original, spawnRoot.Get());
    model->SetLayer(Layers::TrophyRender, true);
}

void RenderRoot::RenderInstantToRT(const std::shared_ptr<Texture>& target) {
    const Ambient ofScene = std::exchange(Ambient::Current(), ambient);
    SetActive(true);
    cameraObj->target = target;
    Guard("taking a picture", [&] { cameraObj->RenderNow(); });
    SetActive(false);
    Ambient::Current() = ofScene;
}

void TableRenderRoot::Describe(Fields& f) {
    RenderRoot::Describe(f);
    f("_floorRenderer", _floorRenderer);
}

void TableRenderRoot::SetTable(const RoomViewPreset& preset) {
    Place(&preset.GetTableTemplate()->Owner());
    if (_floorRenderer)
        _floorRenderer->SetSharedMaterial(preset.GetFloorMaterial());
}

bool TrophyRenderRoot::SetTrophyId(const std::string& trophyId) {
    const std::optional<std::string> found = TrophyRenderManager::FindModel(trophyId);
    Place(Templates::Load(found.value_or(defaultRing)));
    return found.has_value();
}

void StillRenderer::Request(const std::string& name, int width, int height, std::function<Ref<RenderRoot>()> build,
                            OnRenderDoneHandler onDone) {
    Order order{Format("{0} {1}x{2}", name, width, height), width, height, std::move(build), std::move(onDone)};
    if (!taken[order.key].expired())
        Take(order);
    else if (Renderer::Exists())
        orders.push_back(std::move(order));
}

void StillRenderer::Update() {
    while (!orders.empty() && Time::Frame() >= nextFrame) {
        const Order order = std::move(orders.front());
        orders.pop_front();
        if (order.onDone.IsAlive() && Take(order))
            nextFrame = Time::Frame() + framesApart;
    }
    if (orders.empty())
        film.reset();
}

bool StillRenderer::Take(const Order& order) {
    std::shared_ptr<Texture> picture = taken[order.key].lock();
    const bool draws = !picture;
    if (draws) {
        const LatePictures late(Renderer::Current().drawsEveryFrame);
        const Ref<RenderRoot> root = order.build();
        if (!film || film->Width() != order.width || film->Height() != order.height)
            film = Texture::CreateTarget(order.width, order.height, true, 4);
        root->RenderInstantToRT(film);
        root->Owner().Destroy();
        if (late.WereMissed()) {
            orders.push_front(order); // again, once its pictures are there
            return true;
        }
        picture = Texture::CreateTarget(order.width, order.height);
        film->CopyTo(*picture);
        taken[order.key] = picture;
    }
    order.onDone(picture);
    return draws;
}

void TableRenderManager::Render(RenderTemplate kind, const std::shared_ptr<RoomViewPreset>& preset, int width,
                                int height, OnRenderDoneHandler onDone) {
    const auto build = [this, kind, preset] {
        const auto root = container->Instantiate<TableRenderRoot>(RenderRootTemplate(kind));
        root->SetTable(*preset);
        return Ref<RenderRoot>(root);
    };
    Request(preset->Name() + EnumName(kind), width, height, build, std::move(onDone));
}

void TrophyRenderManager::RenderTrophy(const std::string& trophyId, int width, int height, OnRenderDoneHandler onDone) {
    const auto build = [this, trophyId] {
        const auto root = container->Instantiate<TrophyRenderRoot>(TrophyRenderRoot::resource);
        root->SetTrophyId(trophyId);
        return Ref<RenderRoot>(root);
    };
    Request(FindModel(trophyId).value_or(defaultRing), width, height, build, std::move(onDone));
}

std::vector<std::string> TrophyRenderManager::GetAllTrophies() {
    std::vector<std::string> names;
    for (const std::string& model : TrophyModels())
        if (model != defaultRing && model.find("clubtrophy") == std::string::npos)
            names.push_back(model.substr(model.rfind('/') + 1));
    return names;
}

std::optional<std::string> TrophyRenderManager::FindModel(std::string_view trophyId) {
    std::string name(trophyId.substr(0, 100));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // A season that is younger than this version gets the cup of the first.
    static const std::regex season("^club_clash_season_\\d+_");
    for (const std::string& wanted : {name, std::regex_replace(name, season, "club_clash_season_1_")})
        for (const std::string& model : TrophyModels())
            if (model.substr(model.rfind('/') + 1) == wanted)
                return model;
    return std::nullopt;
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
        for (int step = 0; torus.y > 0 && step <= 12; ++step) {
            const float angle = glm::two_pi<float>() * static_cast<float>(step) / 12;
            points.emplace_back(torus.x - torus.y * std::cos(angle), -torus.y * std::sin(angle));
        }
        mesh = TurnOnLathe(points, sides);
    }
    GetComponent<MeshRenderer>()->mesh = mesh;
}

}
