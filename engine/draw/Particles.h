#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"

namespace kivo {

KIVO_ENUM(ParticleSpace, Local, World, Custom)
KIVO_ENUM(EmitterShape, Point, Circle, Sphere, Box, Cone) // a cone opens along the forward axis
KIVO_ENUM(ParticleColorMode, Color, TwoColors, Gradient, TwoGradients)

struct Particle {
    Vec3 position{0, 0, 0}, velocity{0, 0, 0}; // in the system's space
    float startLifetime = 1, remainingLifetime = 1;
    float startSize = 1, rotation = 0, spin = 0; // degrees, degrees a second
    Color startColor;
    std::uint32_t seed = 0;
    Vec4 custom{0, 0, 0, 0}; // whatever somebody keeps with it
};

// One colour, one between two, or the same with gradients.
struct ParticleColor {
    ParticleColorMode mode = ParticleColorMode::Color;
    Color color, second;
    Gradient gradient, secondGradient;
    void Describe(Fields& f) {
        f("mode", mode)("color", color)("second", second)("gradient", gradient)("secondGradient", secondGradient);
    }
    Color Evaluate(float time, float random) const;
};

struct ParticleBurst {
    float time = 0;
    int count = 10;
};
void ReadField(ParticleBurst& field, const FieldSource& source); // "0.1:12", twelve after a tenth of a second

// Small pictures that are born, fly and fade. Ranges are "least most", one value is drawn for each particle.
class ParticleSystem : public Component, public Drawable {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    // --- when and how many
    float duration = 5, startDelay = 0, rate = 10; // particles a second
    bool loop = true, playOnAwake = true, prewarm = false, emission = true, unscaledTime = false;
    int maxParticles = 1000;
    std::vector<ParticleBurst> bursts;

    // --- how they start
    Vec2 lifetime{1, 1}, speed{1, 1}, size{1, 1}, rotation{0, 0}, spin{0, 0};
    EmitterShape shape = EmitterShape::Point;
    Vec3 shapeSize{1, 1, 1}; // radius in x, or the box
    float coneAngle = 25;
    ParticleColor startColor;

    // --- how they go on
    ParticleSpace space = ParticleSpace::Local;
    Ref<Transform> customSpace;
    Vec3 gravity{0, 0, 0}; // in the space's own units
    float drag = 0;        // part of the speed that is lost in a second
    bool colorOverLifetimeOn = false, colorBySpeedOn = false;
    ParticleColor colorOverLifetime, colorBySpeed;
    Vec2 colorSpeedRange{0, 1};
    Curve sizeOverLifetime; // a factor; none: stays

    // --- how they look
    std::shared_ptr<Sprite> sprite; // none: a soft dot
    std::shared_ptr<Material> material;
    Color color; // over everything
    int sortingOrder = 0;
    bool alongVelocity = false; // turned into the direction of flight
    float stretch = 0;          // with it: longer by the way of so many seconds, like a spark
    Vec2 flip{0, 0};            // turns a second about their upright axis, like a coin that was tossed

    // These reach the systems on the objects below, too.
    void Play();
    void Pause();
    void Stop(); // what flies already flies on
    void Clear();
    bool IsAlive() const; // anything left to see or to come

    bool IsPlaying() const { return playing && !paused; }
    void Emit(int count);
    float Clock() const { return clock; } // seconds since Play, within the duration
    void Simulate(float seconds);

    // The living ones, free to read and to change at any time of the frame.
    std::vector<Particle>& Particles() { return particles; }
    Event<const Particle&>& Died() { return died; }
    Mat4 SpaceToWorld() const;

    void Draw(DrawList& list) override;
    const std::string& DrawLayer() const override { return Owner().Layer(); }
    int DrawQueue() const override { return material ? material->queue : 3000; }
    int SortingOrder() const override { return sortingOrder; }
    Vec3 DrawCenter() const override { return GetTransform().Position(); }

private:
    void ForBranch(void (ParticleSystem::*action)());
    void PlaySelf();
    void PauseSelf() { paused = true; }
    void StopSelf() { playing = false; }
    void ClearSelf() { particles.clear(); }
    void EmitDue(float from, float to);
    float Random(float from, float to);
    Color ColorOf(const Particle& particle) const;
    float FaceOf(const Particle& particle) const;

    std::vector<Particle> particles;
    MeshData corners; // reused
    Event<const Particle&> died;
    float clock = 0, delay = 0, due = 0;
    bool playing = false, paused = false;
    std::uint32_t random = 0x2545F491;
};

// A ribbon that follows its object.
class TrailRenderer : public Component, public Drawable {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override { Leave(); }
    void LateUpdate() override;

    float time = 0.5f; // until a point has faded
    float minDistance = 0.1f, width = 0.2f;
    Curve widthAlong; // a factor over 0 (newest) to 1
    Gradient colorAlong;
    Color color;
    std::shared_ptr<Material> material; // its _MainTex lies along the ribbon, the newest end at its right
    int sortingOrder = 0;
    bool emitting = true;

    struct Point {
        Vec3 position;
        float age;
    };
    std::vector<Point>& Points() { return points; } // in the world, oldest first
    void Clear() { points.clear(); }

    void Draw(DrawList& list) override;
    const std::string& DrawLayer() const override { return Owner().Layer(); }
    int DrawQueue() const override { return material ? material->queue : 3000; }
    int SortingOrder() const override { return sortingOrder; }
    Vec3 DrawCenter() const override { return GetTransform().Position(); }

private:
    std::vector<Point> points;
    MeshData corners; // reused
};

}
