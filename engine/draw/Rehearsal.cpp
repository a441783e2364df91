#include "engine/draw/Rehearsal.h"
#include "engine/core/Time.h"
#include "engine/draw/Renderer.h"

namespace kivo {

namespace {

class Rehearser : public Component, public Drawable {
public:
    enum class Place { Camera, Overlay, Studio };
    enum class Picture { Atlas, Own, Taken };
    struct Way {
        std::string material;
        Place place;
        Picture picture;
        bool masked = false;
    };
    std::deque<Way> ways;

    void OnEnable() override { Join(Owner()); }
    void OnDisable() override { Leave(); }
    const std::string& DrawLayer() const override { return Owner().Layer(); }

    void Update() override {
        if (ways.empty())
            return Owner().Destroy();
        if (ways.front().place != Place::Studio || !Renderer::Exists() || !Renderer::Current().drawsEveryFrame)
            return;
        const Ref<Camera> camera = Owner().GetOrAddComponent<Camera>();
        camera->SetEnabled(false);
        camera->layers = {DrawLayer()};
        camera->target = Texture::CreateTarget(side, side, true, 4);
        camera->RenderNow();
        camera->target->CopyTo(*Texture::CreateTarget(side, side));
    }

    bool IsSeenBy(const Camera* camera) const override {
        if (ways.empty() || drawnAt == Time::Frame() || !Renderer::Current().drawsEveryFrame)
            return false;
        if (camera && camera->target)
            return ways.front().place == Place::Studio && &camera->Owner() == &Owner();
        return ways.front().place == (camera ? Place::Camera : Place::Overlay);
    }

    void Draw(DrawList& list) override {
        const Way way = std::move(ways.front());
        ways.pop_front();
        drawnAt = Time::Frame();
        material = way.material.empty() ? nullptr : Material::Load(way.material);
        DrawList::State state;
        state.material = material.get();
        state.cutout = way.masked ? &mask : nullptr;
        if (way.picture == Picture::Own)
            state.texture = Texture::FromImage({side, side, std::vector<std::uint8_t>(side * side * 4)});
        if (way.picture == Picture::Taken)
            state.texture = Texture::CreateTarget(side, side);
        MeshData unseen; // a speck in the middle of the view: a driver prepares nothing for what lies outside
        const Mat4 toWorld = glm::inverse(list.GetView().viewProjection);
        unseen.AddQuad({{0, 0}, Vec2(4) / list.GetView().pixels}, {}, -1, Color(0, 0, 0, 0));
        for (Vertex& corner : unseen.vertices) {
            const Vec4 place = toWorld * Vec4(corner.position, 1);
            corner.position = Vec3(place) / place.w;
        }
        list.Draw(unseen.vertices, unseen.indices, state);
    }

private:
    static constexpr int side = 6; // of pictures: a power of two would be a way of its own
    std::shared_ptr<Material> material;
    Cutout mask;
    std::int64_t drawnAt = -1;
};

}

void Rehearsal::Begin() const {
    using Place = Rehearser::Place;
    using Picture = Rehearser::Picture;
    const Ref<SceneObject> object = SceneObject::Create("Rehearsal");
    object->SetLayer("Rehearsal");
    object->KeepAcrossScenes();
    auto& ways = object->AddComponent<Rehearser>()->ways;
    for (const Picture picture : {Picture::Atlas, Picture::Own, Picture::Taken})
        ways.insert(ways.end(),
                    {{"", Place::Overlay, picture}, {"", Place::Camera, picture}, {"", Place::Camera, picture, true}});
    for (const std::string& material : onScreens)
        ways.insert(ways.end(),
                    {{material, Place::Overlay, Picture::Atlas},
                     {material, Place::Camera, Picture::Atlas},
                     {material, Place::Camera, Picture::Own}});
    for (const std::string& material : inStudios)
        ways.insert(ways.end(), {{material, Place::Studio, Picture::Atlas}, {material, Place::Studio, Picture::Own}});
}

}
