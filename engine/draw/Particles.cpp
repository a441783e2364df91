/*
 * Simulates particles on the processor and draws them, and the trails of moving objects, as flat
 * pieces turned to the camera. Update drives Simulate, which moves the emitter's clock, lets
 * EmitDue bring forth what fell due, and then ages and moves the particles. Play, Pause, Stop and
 * Clear act on a whole branch of systems through ForBranch, while the methods ending in Self act
 * on one. Draw turns the state into quads without changing the particles, so their varied looks
 * are derived from a stored seed. Trails gather points in LateUpdate and become a ribbon in Draw.
 */
#include "engine/draw/Particles.h"
#include "engine/core/Time.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Pictures.h"

namespace kivo {

KIVO_COMPONENT(ParticleSystem)

void ReadField(ParticleBurst& field, const FieldSource& source) {
    const std::string text(source.Text());
    // Catches whatever follows the count. "0.1:12" fills two fields and passes, "0.1:12x" fills
    // three and "0.1" one, and both fail.
    char rest = 0;
    if (std::sscanf(text.c_str(), "%f:%d%c", &field.time, &field.count, &rest) != 2)
        source.Fail("bursts look like 0.1:12, a time and a number");
}

Color ParticleColor::Evaluate(float time, float random) const {
    switch (mode) {
    case ParticleColorMode::TwoColors:
        return Lerp(color, second, random);
    case ParticleColorMode::Gradient:
        return gradient.Evaluate(time);
    case ParticleColorMode::TwoGradients:
        return Lerp(gradient.Evaluate(time), secondGradient.Evaluate(time), random);
    default:
        return color;
    }
}

// A number from 0 to 1 that belongs to the particle; each use has one of its own.
static float OwnRandom(std::uint32_t seed, std::uint32_t use) {
    // Mixes seed and use without any stored state, so a particle gets the same number in every
    // frame. The upper 24 bits fit a float exactly, which keeps the result below 1.
    std::uint32_t x = seed + use * 0x9E3779B9u;
    x = (x ^ (x >> 16)) * 0x85EBCA6Bu;
    x = (x ^ (x >> 13)) * 0xC2B2AE35u;
    return static_cast<float>((x ^ (x >> 16)) >> 8) / static_cast<float>(1 << 24);
}

static const std::shared_ptr<Sprite>& SoftDot() {
    static const std::shared_ptr<Sprite> dot = [] {
        constexpr int size = 64;
        PixelImage image{size, size, std::vector<std::uint8_t>(size * size * 4, 255)};
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                // Distance from the middle, where 1 is the nearest edge; the corners lie beyond it
                // and become clear. Alpha falls with the square: halfway out the strength is 0.5
                // and alpha 63.
                const float away = glm::length(Vec2(x + 0.5f, y + 0.5f) / (size * 0.5f) - 1.0f);
                const float strength = glm::clamp(1 - away, 0.0f, 1.0f);
                image.pixels[static_cast<std::size_t>(y * size + x) * 4 + 3] =
                    static_cast<std::uint8_t>(255 * strength * strength);
            }
        return Sprite::FromImage(image);
    }();
    return dot;
}

void ParticleSystem::Describe(Fields& f) {
    f("duration", duration)("startDelay", startDelay)("rate", rate)("loop", loop)("playOnAwake", playOnAwake)(
        "prewarm", prewarm)("emission", emission)("unscaledTime", unscaledTime)("maxParticles", maxParticles)("bursts",
                                                                                                              bursts);
    f("lifetime", lifetime)("speed", speed)("size", size)("rotation", rotation)("spin", spin)("shape", shape)(
        "shapeSize", shapeSize)("coneAngle", coneAngle)("startColor", startColor);
    f("space", space)("customSpace", customSpace)("gravity", gravity)("drag", drag)("colorOverLifetimeOn",
                                                                                    colorOverLifetimeOn)(
        "colorOverLifetime", colorOverLifetime)("colorBySpeedOn", colorBySpeedOn)("colorBySpeed", colorBySpeed)(
        "colorSpeedRange", colorSpeedRange)("sizeOverLifetime", sizeOverLifetime);
    f("sprite", sprite)("material", material)("color", color)("sortingOrder", sortingOrder)("alongVelocity",
                                                                                            alongVelocity);
    f("stretch", stretch)("flip", flip);
    f("Play", &ParticleSystem::Play)("Pause", &ParticleSystem::Pause)("Stop", &ParticleSystem::Stop)(
        "Clear", &ParticleSystem::Clear)("Emit", &ParticleSystem::Emit);
}

void ParticleSystem::OnEnable() {
    Join(Owner());
    // Starts this system alone, since those below it have an OnEnable and a playOnAwake of their
    // own.
    if (playOnAwake)
        PlaySelf();
}
void ParticleSystem::OnDisable() {
    Leave();
    playing = false;
    // Dropped without raising died, which is kept for particles whose lifetime ran out.
    particles.clear();
}

void ParticleSystem::ForBranch(void (ParticleSystem::*action)()) {
    for (const Ref<ParticleSystem>& system : GetComponentsInChildren<ParticleSystem>())
        ((*system).*action)();
}
void ParticleSystem::Play() {
    ForBranch(&ParticleSystem::PlaySelf);
}
void ParticleSystem::Pause() {
    ForBranch(&ParticleSystem::PauseSelf);
}
void ParticleSystem::Stop() {
    ForBranch(&ParticleSystem::StopSelf);
}
void ParticleSystem::Clear() {
    ForBranch(&ParticleSystem::ClearSelf);
}
bool ParticleSystem::IsAlive() const {
    for (const Ref<ParticleSystem>& system : GetComponentsInChildren<ParticleSystem>())
        if (system->playing || !system->particles.empty())
            return true;
    return false;
}

void ParticleSystem::PlaySelf() {
    paused = false;
    // Playing again while it runs ends a pause but doesn't set the clock back.
    if (playing)
        return;
    playing = true;
    clock = due = 0;
    delay = startDelay;
    static std::uint32_t plays = 0; // no two look alike
    random ^= ++plays * 0x9E3779B9u;
    // Lives through one duration at once, in steps of a thirtieth of a second, so a loop looks as
    // if it had long been running. It needs playing to be set already, or Simulate would emit
    // nothing. A start delay is used up in here, too.
    if (prewarm && loop)
        for (float warmed = 0; warmed < duration; warmed += 1.0f / 30)
            Simulate(1.0f / 30);
}

float ParticleSystem::Random(float from, float to) {
    // A linear congruential sequence that wraps at 32 bits. The lowest bits of such a sequence
    // repeat soon, so the upper 24 are used.
    random = random * 1664525u + 1013904223u;
    return from + (to - from) * static_cast<float>(random >> 8) / static_cast<float>(1 << 24);
}

// Where the particles' positions are measured from. A custom space without a transform counts as
// the world.
Mat4 ParticleSystem::SpaceToWorld() const {
    if (space == ParticleSpace::Local)
        return GetTransform().ToWorld();
    return space == ParticleSpace::Custom && customSpace ? customSpace->ToWorld() : Mat4(1);
}

void ParticleSystem::Emit(int count) {
    // Places and directions are made along the emitter's own axes and then carried to the space
    // where the particles live. In local space that is the same, and the particles follow the
    // emitter later through SpaceToWorld.
    const Mat4 toSpace =
        space == ParticleSpace::Local ? Mat4(1) : glm::inverse(SpaceToWorld()) * GetTransform().ToWorld();
    // What exceeds maxParticles is dropped, not put off.
    for (int i = 0; i < count && static_cast<int>(particles.size()) < maxParticles; ++i) {
        // Evenly over all directions: those of the plane, or of a sphere.
        const bool inPlane = shape == EmitterShape::Circle || shape == EmitterShape::Point;
        // An even choice of the height along the axis gives an even spread over a sphere. The rest
        // of the unit length goes to the plane: a forward of 0.6 leaves 0.8.
        const float turn = Random(0, 2 * glm::pi<float>()), forward = inPlane ? 0 : Random(-1, 1);
        Vec3 direction(std::sqrt(1 - forward * forward) * Vec2(std::cos(turn), std::sin(turn)), forward), place(0);
        // The root spreads places evenly over a disc's area: a quarter of them lie within half the
        // radius, as that holds a quarter of the area.
        if (shape == EmitterShape::Circle || shape == EmitterShape::Sphere)
            place = direction * shapeSize.x * std::sqrt(Random(0, 1));
        else if (shape == EmitterShape::Box) {
            place = Vec3(Random(-0.5f, 0.5f), Random(-0.5f, 0.5f), Random(-0.5f, 0.5f)) * shapeSize;
            direction = Vec3(0, 1, 0);
        } else if (shape == EmitterShape::Cone) {
            // The same distance from the middle sets place and tilt, so particles fly straight
            // ahead in the middle and at the full coneAngle on the rim. With 45 degrees, one
            // halfway out tilts by about 27. The limit of 89 keeps the tangent finite.
            const float around = Random(0, 2 * glm::pi<float>()), out = std::sqrt(Random(0, 1));
            const Vec3 aside(std::cos(around), std::sin(around), 0);
            place = aside * out * shapeSize.x;
            direction =
                glm::normalize(Vec3(0, 0, 1) + aside * out * std::tan(glm::radians(std::min(coneAngle, 89.0f))));
        }
        Particle& particle = particles.emplace_back();
        // The generator's present state serves as the seed from which OwnRandom draws for color
        // and flip.
        particle.seed = random;
        particle.position = Vec3(toSpace * Vec4(place, 1));
        // With a w of 0 the emitter's position has no part in the direction, but its scale does
        // change the speed.
        particle.velocity = Vec3(toSpace * Vec4(direction, 0)) * Random(speed.x, speed.y);
        // Kept above zero because ColorOf and Draw divide by it.
        particle.startLifetime = particle.remainingLifetime = std::max(Random(lifetime.x, lifetime.y), 1e-3f);
        particle.startSize = Random(size.x, size.y);
        particle.rotation = Random(rotation.x, rotation.y);
        particle.spin = Random(spin.x, spin.y);
        // Here a gradient runs with the emitter's clock, not with the particle's age.
        particle.startColor = startColor.Evaluate(duration > 0 ? clock / duration : 0, Random(0, 1));
    }
}

// What the emitter's clock passed on its way.
void ParticleSystem::EmitDue(float from, float to) {
    if (!emission)
        return;
    // The start counts and the end doesn't, so a burst on the border of two steps goes off once.
    // One set at the very duration doesn't go off.
    for (const ParticleBurst& burst : bursts)
        if (burst.time >= from && burst.time < to)
            Emit(burst.count);
    // Carries the fraction over to later steps: a rate of 10 over 0.25 seconds makes 2.5, of which
    // 2 are emitted now and 0.5 waits. Without it, a low rate at short frames would emit nothing.
    due += rate * (to - from);
    const int whole = static_cast<int>(due);
    due -= static_cast<float>(whole);
    Emit(whole);
}

void ParticleSystem::Simulate(float seconds) {
    if (playing) {
        // A delay that ends within the step leaves the rest of the step to the emitter.
        const float waited = std::min(delay, seconds);
        delay -= waited;
        float rest = seconds - waited;
        while (rest > 0 && playing) {
            // Cuts the time where the duration ends. With a duration of 1, a clock at 0.9 and 0.25
            // seconds to go, it emits for 0.9 to 1 and then, when looping, for 0 to 0.15.
            const float step = std::min(rest, std::max(duration - clock, 0.0f));
            EmitDue(clock, clock + step);
            clock += step;
            rest -= step;
            if (clock < duration)
                continue;
            // A loop without a duration would make steps of 0 and not come to an end, so it stops
            // as well.
            if (!loop || duration <= 0)
                playing = false;
            else
                clock = 0;
        }
    }
    // Particles emitted just now take part and age by the whole step. They also go on after the
    // emitter has ended.
    for (std::size_t i = 0; i < particles.size();) {
        Particle& particle = particles[i];
        particle.remainingLifetime -= seconds;
        if (particle.remainingLifetime <= 0) {
            // A copy, because erasing moves the next particle into this place, and because a
            // listener may emit or clear. After the event nothing but the index is used, and it
            // stays put for the particle that moved up.
            const Particle gone = particle;
            particles.erase(particles.begin() + static_cast<std::ptrdiff_t>(i)); // keeps the order of birth
            died.RaiseGuarded("a particle's end", gone);
            continue;
        }
        particle.velocity += gravity * seconds;
        // Strong drag in a long frame stops a particle instead of turning it back: a drag of 5
        // over 0.3 seconds would give -0.5 and is held at 0.
        particle.velocity *= std::max(0.0f, 1 - drag * seconds);
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
        ++i;
    }
}

void ParticleSystem::Update() {
    if (!paused && (playing || !particles.empty()))
        Simulate(unscaledTime ? Time::UnscaledDelta() : Time::Delta());
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
    Color result = particle.startColor;
    if (colorOverLifetimeOn)
        result = result *
            colorOverLifetime.Evaluate(1 - particle.remainingLifetime / particle.startLifetime,
                                       OwnRandom(particle.seed, 1));
    if (colorBySpeedOn) {
        // Never zero, so equal ends of the range don't divide by it. A speed of 3 in a range from
        // 2 to 6 gives 0.25.
        const float range = std::max(colorSpeedRange.y - colorSpeedRange.x, 1e-6f);
        const float part = (glm::length(particle.velocity) - colorSpeedRange.x) / range;
        result = result * colorBySpeed.Evaluate(glm::clamp(part, 0.0f, 1.0f), OwnRandom(particle.seed, 2));
    }
    return result;
}

// How much of its face a tossed one shows just now.
float ParticleSystem::FaceOf(const Particle& particle) const {
    const float age = particle.startLifetime - particle.remainingLifetime;
    // Starts at a turn of its own and goes on at a pace between flip.x and flip.y turns a second.
    // A whole or half turn shows the full face, a quarter turn the edge.
    const float turns = OwnRandom(particle.seed, 3) + age * glm::mix(flip.x, flip.y, OwnRandom(particle.seed, 4));
    return std::abs(std::cos(turns * 2 * glm::pi<float>()));
}

void ParticleSystem::Draw(DrawList& list) {
    if (particles.empty())
        return;
    const View& view = list.GetView();
    const Mat4 toWorld = SpaceToWorld();
    const float scale = glm::length(Vec3(GetTransform().ToWorld()[0]));
    const std::shared_ptr<Sprite>& picture = sprite ? sprite : SoftDot();
    // The longer side counts as 1, so a particle's size is the length of that side: 200 by 100
    // pixels give (1, 0.5).
    const Vec2 shape = picture->Size() / std::max(picture->Size().x, picture->Size().y);
    // Measured at the oldest particle and used for all, so that they share one piece and go out in
    // a single draw.
    const float pixels = PixelsPerWorldUnit(view, Vec3(toWorld * Vec4(particles.front().position, 1)));
    const AtlasPiece& piece =
        picture->Pixels(pixels * scale * std::max(size.x, size.y) / std::max(picture->Size().x, picture->Size().y));
    const Vec2 end = piece.uv.Max();
    corners.Clear();
    for (const Particle& particle : particles) {
        const Vec3 place(toWorld * Vec4(particle.position, 1));
        float angle = glm::radians(particle.rotation), tail = 0;
        // Takes the part of the flight that can be seen in the view and turns the picture's x axis
        // along it; rotation comes on top. The tail is added at both ends: a seen speed of 4 with
        // a stretch of 0.1 makes the particle 0.4 longer.
        if (alongVelocity) {
            const Vec3 flight(toWorld * Vec4(particle.velocity, 0));
            const Vec2 seen(glm::dot(flight, view.right), glm::dot(flight, view.up));
            angle += std::atan2(seen.y, seen.x);
            tail = glm::length(seen) * stretch * 0.5f;
        }
        float half = particle.startSize * scale * 0.5f;
        if (!sizeOverLifetime.IsEmpty())
            half *= sizeOverLifetime.Evaluate(1 - particle.remainingLifetime / particle.startLifetime);
        float width = half * shape.x + tail;
        Color tone = ColorOf(particle);
        if (flip != Vec2(0)) {
            const float face = FaceOf(particle);
            width *= std::max(face, 0.14f); // its edge has a width, too
            const float light = 0.72f + 0.28f * face;
            tone = tone * Color{light, light, light, 1};
        }
        const float c = std::cos(angle), s = std::sin(angle);
        // Both axes are turned within the plane of the view, so the quad faces the camera whatever
        // the emitter's own rotation.
        const Vec3 right = (view.right * c + view.up * s) * width,
                   up = (view.up * c - view.right * s) * (half * shape.y);
        const std::uint32_t packed = tone.Pack();
        corners.AddQuad({Vertex{place - right - up, packed, piece.uv.min, piece.page},
                         {place - right + up, packed, {piece.uv.min.x, end.y}, piece.page},
                         {place + right + up, packed, end, piece.page},
                         {place + right - up, packed, {end.x, piece.uv.min.y}, piece.page}});
    }
    DrawList::State state;
    state.material = material.get();
    state.texture = piece.texture;
    state.tint = color;
    // No matrix goes along, as the corners are in world space already.
    list.Draw(corners.vertices, corners.indices, state);
}

// --- TrailRenderer

KIVO_COMPONENT(TrailRenderer)

void TrailRenderer::Describe(Fields& f) {
    f("time", time)("minDistance", minDistance)("width", width)("widthAlong", widthAlong)("colorAlong", colorAlong)(
        "color", color)("material", material)("sortingOrder", sortingOrder)("emitting", emitting);
}

void TrailRenderer::OnEnable() {
    Join(Owner());
    // Otherwise a ribbon would stretch from where the object was when it was last enabled.
    points.clear();
}

void TrailRenderer::LateUpdate() {
    for (Point& point : points)
        point.age += Time::Delta();
    // Goes on while emitting is off, so the trail runs out instead of staying.
    std::erase_if(points, [this](const Point& point) { return point.age > time; });
    if (!emitting)
        return;
    const Vec3 place = GetTransform().Position();
    // Points are set by distance and not by frame, which keeps their number down for slow objects.
    // An empty trail takes its first point at once.
    if (points.empty() || glm::distance(points.back().position, place) >= minDistance)
        points.push_back({place, 0});
}

void TrailRenderer::Draw(DrawList& list) {
    const View& view = list.GetView();
    if (points.empty())
        return;
    // The last piece reaches to where the object is now.
    const bool moved = glm::distance(points.back().position, GetTransform().Position()) > minDistance * 0.1f;
    // The extra point isn't stored; place answers for its index with the object's position.
    const std::size_t count = points.size() + (emitting && moved ? 1 : 0);
    if (count < 2)
        return;
    const std::shared_ptr<Texture> picture = material ? material->GetTexture("_MainTex") : nullptr;
    const AtlasPiece white = picture ? AtlasPiece{picture} : Atlas::White();
    const float scale = glm::length(Vec3(GetTransform().ToWorld()[0]));
    const auto place = [&](std::size_t i) {
        return i < points.size() ? points[i].position : GetTransform().Position();
    };
    corners.Clear();
    for (std::size_t i = 0; i < count; ++i) {
        // 1 at the oldest point and 0 at the object, so widthAlong and colorAlong start at the
        // object.
        const float along = 1 - static_cast<float>(i) / static_cast<float>(count - 1);
        // From the point before to the point after, so neighbouring pieces meet at a shared slant.
        // The two ends make do with their one neighbour.
        const Vec3 way = place(std::min(i + 1, count - 1)) - place(i > 0 ? i - 1 : 0);
        const Vec3 across = glm::cross(way, view.forward);
        const float length = glm::length(across);
        const float half = width * scale * 0.5f * (widthAlong.IsEmpty() ? 1 : widthAlong.Evaluate(along));
        // A trail straight towards or away from the camera has no sideways direction of its own,
        // so the view's right stands in.
        const Vec3 side = length > 1e-6f ? across / length * half : view.right * half;
        const std::uint32_t packed = colorAlong.Evaluate(along).Pack();
        // A picture is stretched once over the trail, with u at 0 on the oldest point. Without
        // one, both corners use the same spot of the white piece.
        const Vec2 low = picture ? Vec2(1 - along, 0) : white.uv.min, high = picture ? Vec2(1 - along, 1) : low;
        corners.vertices.push_back({place(i) - side, packed, low, white.page});
        corners.vertices.push_back({place(i) + side, packed, high, white.page});
        const auto last = static_cast<std::uint32_t>(corners.vertices.size() - 1);
        // Joins this pair of corners to the one before by two triangles; the first has none before
        // it.
        if (i > 0)
            for (const std::uint32_t corner : {last - 3, last - 2, last, last, last - 1, last - 3})
                corners.indices.push_back(corner);
    }
    DrawList::State state;
    state.material = material.get();
    state.texture = picture;
    state.tint = color;
    list.Draw(corners.vertices, corners.indices, state);
}

}
