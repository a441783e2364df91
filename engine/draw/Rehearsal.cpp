/*
 * Goes through given ways of drawing and then through given templates, in small steps spread over
 * many frames. Begin fills two queues on an object that outlives scenes. At most one way is drawn
 * a frame: the renderer asks IsSeenBy and calls Draw, or, for a studio, Update renders with a
 * camera of its own, which leads to the same two methods. Once the ways are used up, Update reads
 * templates, and at last the object destroys itself.
 */
#include "engine/draw/Rehearsal.h"
#include "engine/core/Templates.h"
#include "engine/core/Time.h"
#include "engine/draw/Renderer.h"

#include <cstring>
#include <future>

namespace kivo {

namespace {

// A page of memory costs time when it is first written to, and a screen that opens wants thousands. Another thread
// writes to some; given up, they serve what is allocated later, as the program keeps what it frees (app/App.cpp).
class TouchedMemory {
public:
    // Four parts of 8 MiB, left unset here so that the first writing happens on the other thread.
    // That thread holds this object's address, so the object must stay where it was made.
    TouchedMemory() {
        for (auto& memory : parts)
            memory.reset(new char[part]);
        touched = std::async(std::launch::async, [this] {
            for (const auto& memory : parts)
                std::memset(memory.get(), 0, part);
        });
    }
    bool IsDone() const { return touched.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

private:
    static constexpr int part = 8 << 20;
    std::array<std::unique_ptr<char[]>, 4> parts;
    std::future<void> touched; // last: it waits for the thread
};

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
    std::deque<std::string> templates;

    void OnEnable() override { Join(Owner()); }
    void OnDisable() override { Leave(); }
    const std::string& DrawLayer() const override { return Owner().Layer(); }

    void Update() override {
        if (RehearsalBreak::IsOn())
            return;
        if (ways.empty())
            return ReadTemplates();
        // Ways for the window are left to the renderer's own frame; only a studio is drawn from
        // here. RenderNow takes the way off the queue, through Draw.
        if (ways.front().place != Place::Studio || !Renderer::Exists() || !Renderer::Current().drawsEveryFrame)
            return;
        const Ref<Camera> camera = Owner().GetOrAddComponent<Camera>();
        camera->SetEnabled(false);
        camera->layers = {DrawLayer()};
        camera->target = Texture::CreateTarget(side, side, true, 4);
        camera->RenderNow();
        camera->target->CopyTo(*Texture::CreateTarget(side, side));
    }

    // Ways go strictly in order: one for a camera waits until a camera draws to the window, and
    // holds up those behind it. After a draw, drawnAt keeps the other views of the same frame from
    // taking the next way.
    bool IsSeenBy(const Camera* camera) const override {
        if (ways.empty() || RehearsalBreak::IsOn() || drawnAt == Time::Frame() || !Renderer::Current().drawsEveryFrame)
            return false;
        if (camera && camera->target)
            return ways.front().place == Place::Studio && &camera->Owner() == &Owner();
        return ways.front().place == (camera ? Place::Camera : Place::Overlay);
    }

    void Draw(DrawList& list) override {
        const Way way = std::move(ways.front());
        ways.pop_front();
        drawnAt = Time::Frame();
        // Kept in a member, as the state has only a bare pointer and the list is issued after Draw
        // has returned.
        material = way.material.empty() ? nullptr : Material::Load(way.material);
        DrawList::State state;
        state.material = material.get();
        state.cutout = way.masked ? &mask : nullptr;
        if (way.picture == Picture::Own)
            state.texture = Texture::FromImage({side, side, std::vector<std::uint8_t>(side * side * 4)});
        if (way.picture == Picture::Taken)
            state.texture = Texture::CreateTarget(side, side);
        MeshData unseen; // a speck in the middle of the view: a driver prepares nothing for what lies outside
        // The list takes corners in the world, so the speck is carried back from the view's range
        // of -1 to 1. In a view 1920 wide, 4 / 1920 of these units are 2 pixels.
        const Mat4 toWorld = glm::inverse(list.GetView().viewProjection);
        unseen.AddQuad({{0, 0}, Vec2(4) / list.GetView().pixels}, {}, -1, Color(0, 0, 0, 0));
        for (Vertex& corner : unseen.vertices) {
            const Vec4 place = toWorld * Vec4(corner.position, 1);
            corner.position = Vec3(place) / place.w;
        }
        list.Draw(unseen.vertices, unseen.indices, state);
    }

private:
    // As many as fit into a small part of a frame.
    void ReadTemplates() {
        // The time is looked at only between templates, so one that is slow to read overruns it.
        constexpr std::chrono::milliseconds share(2);
        if (!memory && Renderer::Exists() && Renderer::Current().drawsEveryFrame)
            memory.emplace();
        const auto start = std::chrono::steady_clock::now();
        while (!templates.empty() && Renderer::Exists() && Renderer::Current().drawsEveryFrame &&
               std::chrono::steady_clock::now() - start < share) {
            Templates::ReadAhead(templates.front());
            templates.pop_front();
        }
        // Giving up the memory before its thread is done would hold up this frame until it is.
        if (templates.empty() && (!memory || memory->IsDone()))
            Owner().Destroy();
    }

    static constexpr int side = 6; // of pictures: a power of two would be a way of its own
    std::shared_ptr<Material> material;
    Cutout mask;
    std::int64_t drawnAt = -1;
    std::optional<TouchedMemory> memory;
};

}

void Rehearsal::Begin() const {
    using Place = Rehearser::Place;
    using Picture = Rehearser::Picture;
    const Ref<SceneObject> object = SceneObject::Create("Rehearsal");
    object->SetLayer("Rehearsal");
    object->KeepAcrossScenes();
    const auto rehearser = object->AddComponent<Rehearser>();
    for (const std::string& folder : screens)
        std::ranges::copy(Content::List(folder, ".xml", true), std::back_inserter(rehearser->templates));
    auto& ways = rehearser->ways;
    // Nine ways for the standard material, then three for each material on screens and two for
    // each in studios: with two and one of them, 9 + 6 + 2 = 17 ways, and at least as many frames.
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
