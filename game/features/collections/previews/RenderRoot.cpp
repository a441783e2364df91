/*
 * Takes pictures of 3D models in small studios and hands them to views as textures. A manager's
 * Render call wraps the building of a studio in a function and passes it to Request, which answers
 * at once from a picture that is still in use or else queues an order. Update works through the
 * queue, and Take builds the studio, renders into the shared film, copies the result and destroys
 * the studio. The map of taken pictures holds them weakly, so a picture lives only as long as
 * someone outside keeps it.
 */
#include "game/features/collections/previews/RenderRoot.h"

#include "engine/draw/LatePictures.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/helpers/Layers.h"
#include "game/table/board/RoomViewPreset.h"

#include <regex>

namespace kivo {

KIVO_COMPONENT(TableRenderRoot)
KIVO_COMPONENT(TrophyRenderRoot)

namespace {

constexpr char defaultRing[] = "Trophies/ring_default";

const std::vector<std::string>& TrophyModels() {
    static const std::vector<std::string> models = Content::List("Trophies", ".xml");
    return models;
}

}

void RenderRoot::Describe(Fields& f) {
    f("cameraObj", cameraObj).Required()("spawnRoot", spawnRoot).Required();
    f("ambientSkyColor", ambient.sky)("ambientEquatorColor", ambient.equator)("ambientGroundColor", ambient.ground);
}

// The old model goes at once, not later, since a picture may be taken in this same frame and would
// show both.
void RenderRoot::Place(const Ref<SceneObject>& original) {
    if (model)
        model->DestroyNow();
    model = container->Instantiate(original, spawnRoot.Get());
    model->SetLayer(Layers::TrophyRender, true);
}

void RenderRoot::RenderInstantToRT(const std::shared_ptr<Texture>& target) {
    // The ambient light is shared by the whole scene, so it is swapped for the studio's own during
    // the one rendering and put back afterwards.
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

// Something is placed in either case, so the studio can be filmed whatever the result.
bool TrophyRenderRoot::SetTrophyId(const std::string& trophyId) {
    const std::optional<std::string> found = TrophyRenderManager::FindModel(trophyId);
    Place(Templates::Load(found.value_or(defaultRing)));
    return found.has_value();
}

// If the picture still exists, onDone runs before this returns. Without a renderer the order is
// dropped and onDone is not called.
void StillRenderer::Request(const std::string& name, int width, int height, std::function<Ref<RenderRoot>()> build,
                            OnRenderDoneHandler onDone) {
    Order order{Format("{0} {1}x{2}", name, width, height), width, height, std::move(build), std::move(onDone)};
    if (!taken[order.key].expired())
        Take(order);
    else if (Renderer::Exists())
        orders.push_back(std::move(order));
}

void StillRenderer::Update() {
    // Only orders that drew something start the wait. With framesApart 3, a drawing in frame 10
    // holds the queue until frame 13, while orders met by an existing picture are answered one
    // after another in the same frame. Orders whose receiver is gone are dropped undrawn.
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
        // The film is reused while the size stays the same, which is why each finished picture is
        // copied off it below.
        if (!film || film->Width() != order.width || film->Height() != order.height)
            film = Texture::CreateTarget(order.width, order.height, true, 4);
        root->RenderInstantToRT(film);
        root->Owner().Destroy();
        if (late.WereMissed()) {
            orders.push_front(order); // again, once its pictures are there
            // Counts as drawn, so that Update waits before the next try; with false it would take
            // the same order again in this very frame.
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
    // The key is the model and not the id, so ids without a model share one picture of the plain
    // ring.
    Request(FindModel(trophyId).value_or(defaultRing), width, height, build, std::move(onDone));
}

// Gives bare names such as "arena_cup" for "Trophies/arena_cup", leaving out the plain ring and
// the club trophies.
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
    // The exact name is tried first. "Club_Clash_Season_12_Gold" is looked up as
    // "club_clash_season_12_gold" and then as "club_clash_season_1_gold"; an id of another kind is
    // unchanged by the replacement and simply fails twice.
    for (const std::string& wanted : {name, std::regex_replace(name, season, "club_clash_season_1_")})
        for (const std::string& model : TrophyModels())
            if (model.substr(model.rfind('/') + 1) == wanted)
                return model;
    return std::nullopt;
}

}
