/*
 * Checks space in three dimensions: how cameras turn places into pixels and back, what rays hit,
 * and how particles live and die. The tests build objects in the world of DrawTest and compare
 * numbers within a tolerance, since rotations and divisions round. The camera test also draws, so
 * that the formulas and the picture can't drift apart.
 */
#include "engine/draw/Particles.h"
#include "engine/draw/Raycast.h"
#include "tests/engine/draw/Stage.h"

namespace kivo {

// A failure is reported at the line in here, not at the caller's, so the printed coordinates have
// to tell which check it was.
static void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_LT(glm::distance(a, b), 1e-2f)
        << a.x << " " << a.y << " " << a.z << " is not " << b.x << " " << b.y << " " << b.z;
}

TEST_F(DrawTest, CamerasAgreeAboutWhereThingsAre) {
    const Rect all{{0, 0}, {width, height}}, part{{90, 20}, {100, 70}};
    for (const auto& [orthographic, pixels] : {std::pair(false, all), {true, all}, {false, part}, {true, part}}) {
        const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
        camera->orthographic = orthographic;
        camera->background = {0, 0, 1, 1};
        if (pixels != all)
            camera->viewport = pixels;
        camera->GetTransform().SetPosition({1, 2, -8});
        // Turned about three axes at once, so that a wrong sign or order of rotation can't cancel
        // out.
        camera->GetTransform().SetLocalEuler({10, 20, 5});

        // Given in the camera's own space: 1.5 to the right, 0.7 up and 6 ahead. That's why
        // screen.z must be 6, a distance in world units, with either projection.
        const Vec3 place = camera->GetTransform().TransformPoint({1.5f, 0.7f, 6});
        const Vec3 screen = camera->WorldToScreen(place);
        EXPECT_NEAR(screen.z, 6, 1e-3f);
        EXPECT_GT(screen.x, pixels.Center().x) << "right is right";
        EXPECT_GT(screen.y, pixels.Center().y) << "up is up";
        ExpectNear(camera->ScreenToWorld(screen), place);
        const Ray ray = camera->ScreenToRay(Vec2(screen));
        // The dot product is how far along the ray the place lies, which holds only if the
        // direction has length 1.
        ExpectNear(ray.At(glm::dot(place - ray.origin, ray.direction)), place);
        // Viewport coordinates run from 0 to 1 within the camera's own rectangle, so they are
        // scaled by its size and moved by its corner.
        ExpectNear(camera->WorldToViewport(place) * Vec3(pixels.size, 1) + Vec3(pixels.min, 0), screen);

        // And the picture agrees with them.
        const auto thing = SceneObject::Create("Thing");
        thing->GetTransform().SetPosition(place);
        // Turned like the camera, the quad faces it and covers the pixel that was computed.
        thing->GetTransform().SetRotation(camera->GetTransform().Rotation());
        const auto renderer = thing->AddComponent<MeshRenderer>();
        renderer->mesh = Mesh::Quad({0.5f, 0.5f});
        renderer->SetSharedMaterial(Material::Create("World/Unlit"));
        renderer->color = {0, 1, 0, 1};
        EXPECT_EQ(ColorAt(static_cast<int>(screen.x), static_cast<int>(screen.y)), "#00FF00");
        // This pixel lies inside both rectangles but off the quad, so it shows the camera's
        // background.
        EXPECT_EQ(ColorAt(95, 25), "#0000FF");
        EXPECT_EQ(ColorAt(5, 5), pixels == all ? "#0000FF" : "#000000") << "the rest isn't its own";
        // Gone at once, so that the next round draws neither this quad nor this camera.
        thing->DestroyNow();
        camera->Owner().DestroyNow();
    }
}

TEST_F(DrawTest, RaysFindTheNearestBoxHoweverItIsTurned) {
    const auto add = [](const char* layer, Vec3 position, Vec3 euler, Vec3 scale) {
        const auto object = SceneObject::Create(layer);
        object->SetLayer(layer);
        object->GetTransform().SetPosition(position);
        object->GetTransform().SetLocalEuler(euler);
        object->GetTransform().SetLocalScale(scale);
        return object->AddComponent<Collider>();
    };
    const auto near = add("Near", {0, 0, 5}, {0, 45, 0}, {2, 2, 2});
    const auto far = add("Far", {0, 0, 9}, {0, 0, 0}, {1, 1, 1});
    const Ray ahead{{0, 0, 0}, {0, 0, 1}};
    EXPECT_EQ(Raycast(ahead).collider, near);
    // The box has a side of 2 and is turned by 45 degrees, so an edge points at the ray: half the
    // diagonal is √2, and the hit is at about 3.59. The limit of 3 below falls short of that.
    EXPECT_NEAR(Raycast(ahead).distance, 5 - std::sqrt(2.0f), 1e-3f);
    const std::string layers[] = {"Far"};
    EXPECT_EQ(Raycast(ahead, 100, layers).collider, far);
    EXPECT_FALSE(Raycast(ahead, 3).collider);
    EXPECT_FALSE(Raycast({{0, 0, 0}, {0, 0, -1}}).collider) << "nothing behind";
    near->Owner().SetActive(false);
    EXPECT_EQ(Raycast(ahead).collider, far);

    // The ray falls as fast as it moves to the right, so from height 5 it lands at x = 5.
    ExpectNear(*HitPlane({{0, 5, 0}, glm::normalize(Vec3(1, -1, 0))}, Vec3(0), {0, 1, 0}), {5, 0, 0});
    EXPECT_FALSE(HitPlane({{0, 5, 0}, {0, 1, 0}}, Vec3(0), {0, 1, 0})) << "flies away from it";
    EXPECT_FALSE(HitPlane({{0, 5, 0}, {1, 0, 0}}, Vec3(0), {0, 1, 0}));
}

TEST_F(DrawTest, ParticlesComeFlyAndGo) {
    // Created outside the world, so the settings are complete before Enter sets the system going.
    const auto object = SceneObject::CreateDetached("Burst", false);
    const auto system = object->AddComponent<ParticleSystem>();
    system->loop = false;
    system->duration = 1;
    system->rate = 10;
    system->speed = {0, 0};
    system->lifetime = {0.5f, 0.5f};
    system->bursts = {{0, 5}, {0.5f, 3}};
    int died = 0;
    system->Died().Subscribe(system.Raw(), [&] { ++died; });
    object->Enter(nullptr);

    // A power of two, so the steps add up without rounding: 16 of them are 0.25 s, and a speed of
    // 2 covers 0.5.
    const float step = 1.0f / 64;
    world.Step(step);
    ASSERT_EQ(system->Particles().size(), 5u);
    system->Particles()[2].velocity = {2, 0, 0}; // whoever leads them changes them in place
    system->Particles()[2].custom.x = 7;
    for (int i = 0; i < 16; ++i)
        world.Step(step);
    EXPECT_NEAR(system->Particles()[2].position.x, 0.5f, 1e-3f);
    EXPECT_EQ(system->Particles()[2].custom.x, 7);
    // Brings the time to 117 / 64, about 1.83 s, past the last possible death at 1 + 0.5 s.
    for (int i = 0; i < 100; ++i)
        world.Step(step);
    EXPECT_FALSE(system->IsAlive());
    // Two bursts of 5 and 3, and 10 from the rate over one second.
    EXPECT_EQ(died, 5 + 3 + 10);
    system->Play();
    world.Step(step);
    EXPECT_EQ(system->Particles().size(), 5u) << "plays again";
}

}
