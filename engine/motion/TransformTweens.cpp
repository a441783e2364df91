/*
 * Builds the tweens that move, scale, turn and shake a transform or lead it along a path. Each
 * Tween function makes a value object and hands it to Start with its length and transform. In the
 * classes written out here, Begin notes where the object stands and Apply puts it where a share of
 * the way leads, so Begin has to come first. Most reach the transform through a Pose, which takes
 * a property apart into at most three numbers; RotationTween works with quaternions and a shared
 * TweenBlend. Punches and shakes are lists of offsets worked out beforehand.
 */
#include "engine/motion/Tween.h"

#include <random>

namespace kivo {

namespace {

// One animated property of a transform, taken apart into numbers.
struct Pose {
    // How many numbers read fills and write takes: one for a single axis, otherwise the length of
    // the vector.
    int count;
    void (*read)(const Transform& t, double* numbers);
    void (*write)(Transform& t, const double* numbers);
};

// get and set are fixed at compile time, so the lambdas below capture nothing and fit the plain
// function pointers of Pose.
template <class T, auto get, auto set> struct Property {
    using V = std::remove_cvref_t<decltype((std::declval<T>().*get)())>;

    static const Pose& All() {
        // One object for each property, living to the end of the program. Tweens may therefore
        // keep a reference to it, and PoseTween can name the property by its address.
        static const Pose pose{V::length(),
                               [](const Transform& t, double* n) {
                                   // The cast is unchecked: a Property of RectTransform must only
                                   // be given a transform that is one. That is why the Tween
                                   // functions using it take a PoseOf<RectTransform>.
                                   const V value = (static_cast<const T&>(t).*get)();
                                   for (int i = 0; i < V::length(); ++i)
                                       n[i] = value[i];
                               },
                               [](Transform& t, const double* n) {
                                   V value;
                                   for (int i = 0; i < V::length(); ++i)
                                       value[i] = static_cast<float>(n[i]);
                                   (static_cast<T&>(t).*set)(value);
                               }};
        return pose;
    }
    // One axis alone: two tweens may move x and y at their own pace.
    template <int axis> static const Pose& Axis() {
        static const Pose pose{1, [](const Transform& t, double* n) { *n = (static_cast<const T&>(t).*get)()[axis]; },
                               [](Transform& t, const double* n) {
                                   // The setter takes the whole vector, so the other axes are read
                                   // anew at each write. Values kept from the start would undo
                                   // what a tween on another axis did meanwhile.
                                   V value = (static_cast<T&>(t).*get)();
                                   value[axis] = static_cast<float>(*n);
                                   (static_cast<T&>(t).*set)(value);
                               }};
        return pose;
    }
};

using InWorld = Property<Transform, &Transform::Position, &Transform::SetPosition>;
using InParent = Property<Transform, &Transform::LocalPosition, &Transform::SetLocalPosition>;
using Size = Property<Transform, &Transform::LocalScale, &Transform::SetLocalScale>;
using Angles = Property<Transform, &Transform::LocalEuler, &Transform::SetLocalEuler>;
using Anchored = Property<RectTransform, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>;
using Delta = Property<RectTransform, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>;

class PoseTween : public NumberTween {
public:
    // Copies pose.count numbers from end, so the pointer need only last for this call. The
    // functions below pass the address of their own parameters.
    PoseTween(Transform* t, const Pose& pose, const float* end)
        : NumberTween(pose.count)
        , t(t)
        , pose(pose) {
        for (int i = 0; i < pose.count; ++i)
            given[i] = end[i];
    }

protected:
    void Read(double* numbers) const override { pose.read(*t, numbers); }
    void Write(const double* numbers) override { pose.write(*t, numbers); }
    const void* Object() const override { return t; }
    const void* Property() const override { return &pose; }

private:
    Transform* t;
    const Pose& pose;
};

// Turns about one axis to a given rotation, or on by a number of degrees.
class RotationTween : public TweenValue {
public:
    RotationTween(Transform* t, bool world, const Quat& end)
        : t(t)
        , world(world)
        , given(end) {}
    // Kept as degrees, because a quaternion forgets full turns: Vec3(0, 0, 720) goes round twice.
    RotationTween(Transform* t, Vec3 degrees)
        : t(t)
        , by(degrees)
        , onward(true) {}

    void Begin() override {
        // After StartAtGiven the start is settled, and reading it here would overwrite it.
        if (!startKnown)
            start = Read();
        shown = Quat(1, 0, 0, 0);
        // A blended tween needs the shared record to add its turns to; others only look whether
        // there is one. since keeps what it held already, so that Apply counts just what is added
        // later.
        blend = blended ? TweenBlend::Get(t, &rotations) : TweenBlend::Find(t, &rotations);
        since = blend ? blend->turn : Quat(1, 0, 0, 0);
        if (onward)
            return;
        // The turn that leads from the start to the end when multiplied on the right: start * way
        // gives given.
        Quat way = relative ? given : glm::inverse(start) * given;
        // A quaternion and its negative are the same rotation, but a negative w means more than
        // half a turn. For 270 degrees about z, w is -0.707 and z 0.707; negated, they mean 90
        // degrees about -z.
        if (way.w < 0)
            way = -way; // the short way
        const Vec3 sine(way.x, way.y, way.z);
        const float length = glm::length(sine);
        // With next to no turn there is no axis to work out, and dividing by the length could
        // fail. Any axis does, as the angle is about 0.
        axis = length > 1e-6f ? sine / length : Vec3(0, 0, 1);
        // length is the sine and w the cosine of half the angle. At 90 degrees both are 0.707:
        // atan2 gives 45 degrees, doubled to 90.
        angle = 2 * std::atan2(length, way.w);
        // Half a turn is as short either way: take the rising one, so that a card always flips alike.
        if (way.w < 1e-4f && axis.x + axis.y + axis.z < 0)
            axis = -axis;
    }
    void Apply(double share) override {
        const auto part = static_cast<float>(share);
        const Quat turn = onward ? FromEuler(by * part) : glm::angleAxis(angle * part, axis);
        if (blended) {
            // Only the step since the last call: from 30 to 45 degrees it is 15. It goes onto the
            // present rotation, whatever others have made of it, and into the record, where tweens
            // that aren't blended find it.
            const Quat more = glm::inverse(std::exchange(shown, turn)) * turn;
            blend->turn = blend->turn * more;
            Write(Read() * more);
            return;
        }
        // The record may have come up after Begin. since is then still the identity, so all that
        // it holds counts as new.
        if (!blend)
            blend = TweenBlend::Find(t, &rotations);
        // inverse(since) * blend->turn is what blended tweens have added since Begin. Without it,
        // this write would wipe out their part.
        Write(blend ? start * turn * glm::inverse(since) * blend->turn : start * turn);
    }
    double Distance() const override { return onward ? glm::length(by) : glm::degrees(angle); }
    // Swaps the ends: the given rotation, or the present one turned by it, becomes the start, and
    // the present one the end. The object jumps to the start at once.
    void StartAtGiven(bool offset) override {
        const Quat present = Read();
        start = offset ? present * given : given;
        given = present;
        startKnown = true;
        Write(start);
    }

private:
    Quat Read() const { return world ? t->Rotation() : t->LocalRotation(); }
    void Write(const Quat& rotation) { world ? t->SetRotation(rotation) : t->SetLocalRotation(rotation); }

    Transform* t;
    bool world = false;
    Quat given{1, 0, 0, 0}, start{1, 0, 0, 0}, shown{1, 0, 0, 0}, since{1, 0, 0, 0};
    std::shared_ptr<TweenBlend> blend;
    // Only its address counts: it is the key under which the rotation tweens of a transform, world
    // or local, find the same record.
    static constexpr char rotations = 0;
    Vec3 by{0, 0, 0}, axis{0, 0, 1};
    float angle = 0;
    bool onward = false, startKnown = false;
};

// A Catmull-Rom curve through the start and all points, measured so that the pace is even.
class PathTween : public TweenValue {
public:
    PathTween(Transform* t, const Pose& pose, std::vector<Vec3> points)
        : t(t)
        , pose(pose)
        , given(std::move(points)) {}

    // Builds the curve from given, which stays untouched, so another Begin measures anew from
    // where the object then stands. Relative points all count from the start, not from the point
    // before.
    void Begin() override {
        double n[3];
        pose.read(*t, n);
        const Vec3 start(n[0], n[1], n[2]);
        points.assign(1, start);
        for (const Vec3& point : given)
            points.push_back(relative ? start + point : point);
        // way is the length of the curve up to a sample. It never falls, which the search in Apply
        // relies on. Two given points make two stretches and 21 samples.
        samples.assign(1, {0, start});
        for (std::size_t i = 0; i + 1 < points.size(); ++i)
            for (int k = 1; k <= resolution; ++k) {
                const Vec3 at = Curve(i, static_cast<float>(k) / resolution);
                samples.push_back({samples.back().way + glm::length(at - samples.back().at), at});
            }
    }
    void Apply(double share) override {
        // An ease that overshoots is held at the ends of the path.
        const float way = static_cast<float>(std::clamp(share, 0.0, 1.0)) * samples.back().way;
        // Finds the first sample beyond way. As the comparison is strict, b.way is greater than
        // a.way and the division below is never by zero, even where points coincide. At the full
        // way none lies beyond, and the last point is used.
        const auto after = std::upper_bound(samples.begin(), samples.end(), way,
                                            [](float way, const Sample& sample) { return way < sample.way; });
        Vec3 at = samples.back().at;
        if (after != samples.end() && after != samples.begin()) {
            const Sample &a = *(after - 1), &b = *after;
            at = glm::mix(a.at, b.at, (way - a.way) / (b.way - a.way));
        }
        const double n[3] = {at.x, at.y, at.z};
        pose.write(*t, n);
    }
    double Distance() const override { return samples.back().way; }

private:
    // Goes from points[i] at u = 0 to points[i + 1] at u = 1, its direction set by the neighbours
    // a and d. A missing neighbour is mirrored, so a single given point makes a straight line.
    Vec3 Curve(std::size_t i, float u) const {
        const Vec3 b = points[i], c = points[i + 1];
        const Vec3 a = i > 0 ? points[i - 1] : b + b - c, d = i + 2 < points.size() ? points[i + 2] : c + c - b;
        return 0.5f *
            (2.0f * b + (c - a) * u + (2.0f * a - 5.0f * b + 4.0f * c - d) * (u * u) +
             (3.0f * (b - c) + d - a) * (u * u * u));
    }

    struct Sample {
        float way;
        Vec3 at;
    };
    static constexpr int resolution = 10; // straight pieces between two points
    Transform* t;
    const Pose& pose;
    std::vector<Vec3> given, points;
    std::vector<Sample> samples;
};

// Goes from one offset to the next and ends where it began.
class SwingTween : public TweenValue {
public:
    // Turns stand in rising order of at, and the last offset has to be zero for the swing to end
    // at rest. Offsets count from the start, not from the turn before.
    struct Turn {
        double at; // share of the time
        Vec3 offset;
    };
    SwingTween(Transform* t, const Pose& pose, std::vector<Turn> turns)
        : t(t)
        , pose(pose)
        , turns(std::move(turns)) {}

    void Begin() override {
        pose.read(*t, start);
        shown = Vec3(0);
    }
    void Apply(double share) override {
        Vec3 offset(0);
        double since = 0;
        Vec3 before(0);
        // since and before belong to the turn already passed. With turns at 1/3 and 1, a share of
        // 0.5 is a quarter into the second stretch, which OutQuad makes 0.4375. Past the last turn
        // the offset stays zero.
        for (const Turn& turn : turns) {
            if (share < turn.at) {
                const double part = Evaluate(Ease::OutQuad, (share - since) / (turn.at - since));
                offset = glm::mix(before, turn.offset, static_cast<float>(part));
                break;
            }
            since = turn.at;
            before = turn.offset;
        }
        double numbers[3];
        if (blended) // on top of what others do meanwhile, so that all together end where the first began
            pose.read(*t, numbers);
        for (int i = 0; i < pose.count; ++i) {
            // Blended, the last offset is exchanged for the new one and the motion of others stays
            // in. Otherwise the place is worked out from the start and replaces what others wrote.
            numbers[i] = blended ? numbers[i] + offset[i] - shown[i] : start[i] + offset[i];
            if (whole)
                numbers[i] = std::round(numbers[i]);
        }
        shown = offset;
        pose.write(*t, numbers);
    }

private:
    Transform* t;
    const Pose& pose;
    std::vector<Turn> turns;
    double start[3] = {};
    Vec3 shown{0, 0, 0}; // the offset of the last step
};

// Each swing is weaker than the one before and takes longer.
std::vector<SwingTween::Turn> PunchTurns(Vec3 amount, float seconds, int vibrato, float elasticity) {
    // Swings per second times seconds, cut to a whole number: 10 over 0.25 seconds make 2. A
    // single swing would be the last one, whose offset is zero, and nothing would show.
    const int count = std::max(2, static_cast<int>(static_cast<float>(vibrato) * seconds));
    std::vector<SwingTween::Turn> turns;
    double at = 0;
    for (int i = 1; i <= count; ++i) {
        // Swing i lasts i parts of the sum 1 + 2 + … + count. Three swings take 1/6, 2/6 and 3/6,
        // so at becomes 1/6, 1/2 and 1.
        at += 2.0 * i / (count * (count + 1.0));
        const float strength = 1 - static_cast<float>(i - 1) / static_cast<float>(count);
        // Even turns go to the other side, as far as elasticity lets them; at 0 they only return
        // to rest. With three swings and 0.5, the second reaches -1/3 of amount.
        const float side = i % 2 ? 1 : -std::clamp(elasticity, 0.0f, 1.0f);
        turns.push_back({at, i == count ? Vec3(0) : amount * strength * side});
    }
    return turns;
}

std::vector<SwingTween::Turn> ShakeTurns(Vec3 strength, float seconds, const Shaking& style) {
    // Shared by all shakes, so each one draws on from where the last stopped.
    static std::minstd_rand random;
    const auto draw = [](float limit) { return std::uniform_real_distribution<float>(-limit, limit)(random); };
    const int count = std::max(2, static_cast<int>(static_cast<float>(style.vibrato) * seconds));
    std::vector<SwingTween::Turn> turns;
    float angle = draw(180);
    for (int i = 1; i <= count; ++i) {
        // Four fading swings have the powers 1, 0.75 and 0.5; the last offset is zero, fading or
        // not.
        const float power = style.fadeOut ? 1 - static_cast<float>(i - 1) / static_cast<float>(count) : 1;
        const float radians = glm::radians(angle);
        const bool flat = strength.x == 0 && strength.y == 0; // a turn about z alone has no direction to choose
        const Vec3 direction =
            flat ? Vec3(0, 0, i % 2 ? 1 : -1) : Vec3(std::cos(radians), std::sin(radians), std::sin(2 * radians));
        turns.push_back({static_cast<double>(i) / count, i == count ? Vec3(0) : strength * direction * power});
        // On to about the opposite side, off by at most randomness degrees. At 0, x and y go back
        // and forth along one line.
        angle += 180 + draw(style.randomness);
    }
    return turns;
}

}

#define POSE(pose, end) Start(std::make_unique<PoseTween>(t, pose, end), seconds, *t, where)

Tween Tween::Move(PoseOf<Transform> t, Vec3 world, float seconds, Where where) {
    return POSE(InWorld::All(), &world.x);
}
Tween Tween::MoveX(PoseOf<Transform> t, float world, float seconds, Where where) {
    return POSE(InWorld::Axis<0>(), &world);
}
Tween Tween::MoveY(PoseOf<Transform> t, float world, float seconds, Where where) {
    return POSE(InWorld::Axis<1>(), &world);
}
Tween Tween::MoveZ(PoseOf<Transform> t, float world, float seconds, Where where) {
    return POSE(InWorld::Axis<2>(), &world);
}
Tween Tween::LocalMove(PoseOf<Transform> t, Vec3 position, float seconds, Where where) {
    return POSE(InParent::All(), &position.x);
}
Tween Tween::LocalMoveX(PoseOf<Transform> t, float x, float seconds, Where where) {
    return POSE(InParent::Axis<0>(), &x);
}
Tween Tween::LocalMoveY(PoseOf<Transform> t, float y, float seconds, Where where) {
    return POSE(InParent::Axis<1>(), &y);
}
Tween Tween::LocalMoveZ(PoseOf<Transform> t, float z, float seconds, Where where) {
    return POSE(InParent::Axis<2>(), &z);
}
Tween Tween::Scale(PoseOf<Transform> t, Vec3 scale, float seconds, Where where) {
    return POSE(Size::All(), &scale.x);
}
Tween Tween::Scale(PoseOf<Transform> t, float scale, float seconds, Where where) {
    return Scale(t, Vec3(scale), seconds, where);
}
Tween Tween::ScaleX(PoseOf<Transform> t, float scale, float seconds, Where where) {
    return POSE(Size::Axis<0>(), &scale);
}
Tween Tween::ScaleY(PoseOf<Transform> t, float scale, float seconds, Where where) {
    return POSE(Size::Axis<1>(), &scale);
}
Tween Tween::AnchoredPosition(PoseOf<RectTransform> t, Vec2 position, float seconds, Where where) {
    return POSE(Anchored::All(), &position.x);
}
Tween Tween::AnchoredX(PoseOf<RectTransform> t, float x, float seconds, Where where) {
    return POSE(Anchored::Axis<0>(), &x);
}
Tween Tween::AnchoredY(PoseOf<RectTransform> t, float y, float seconds, Where where) {
    return POSE(Anchored::Axis<1>(), &y);
}
Tween Tween::SizeDelta(PoseOf<RectTransform> t, Vec2 size, float seconds, Where where) {
    return POSE(Delta::All(), &size.x);
}

Tween Tween::Rotate(PoseOf<Transform> t, const Quat& world, float seconds, Where where) {
    return Start(std::make_unique<RotationTween>(t, true, world), seconds, *t, where);
}
// Full turns are lost in the quaternion and the short way is taken: from 0, 270 degrees about z
// turn back by 90. RotateBy keeps them.
Tween Tween::Rotate(PoseOf<Transform> t, Vec3 worldEuler, float seconds, Where where) {
    return Rotate(t, FromEuler(worldEuler), seconds, where);
}
Tween Tween::LocalRotate(PoseOf<Transform> t, const Quat& local, float seconds, Where where) {
    return Start(std::make_unique<RotationTween>(t, false, local), seconds, *t, where);
}
Tween Tween::LocalRotate(PoseOf<Transform> t, Vec3 localEuler, float seconds, Where where) {
    return LocalRotate(t, FromEuler(localEuler), seconds, where);
}
Tween Tween::RotateBy(PoseOf<Transform> t, Vec3 degrees, float seconds, Where where) {
    return Start(std::make_unique<RotationTween>(t, degrees), seconds, *t, where);
}

Tween Tween::Path(PoseOf<Transform> t, std::vector<Vec3> worldPoints, float seconds, Where where) {
    return Start(std::make_unique<PathTween>(t, InWorld::All(), std::move(worldPoints)), seconds, *t, where);
}
Tween Tween::LocalPath(PoseOf<Transform> t, std::vector<Vec3> points, float seconds, Where where) {
    return Start(std::make_unique<PathTween>(t, InParent::All(), std::move(points)), seconds, *t, where);
}

// The swings have an ease of their own; the whole runs evenly.
#define SWING(pose, turns)                                                                                             \
    Start(std::make_unique<SwingTween>(t, pose, turns), seconds, *t, where).Ease(kivo::Ease::Linear)

Tween Tween::PunchPosition(PoseOf<Transform> t, Vec3 amount, float seconds, int vibrato, float elasticity,
                           Where where) {
    return SWING(InParent::All(), PunchTurns(amount, seconds, vibrato, elasticity));
}
Tween Tween::PunchScale(PoseOf<Transform> t, Vec3 amount, float seconds, int vibrato, float elasticity, Where where) {
    return SWING(Size::All(), PunchTurns(amount, seconds, vibrato, elasticity));
}
Tween Tween::ShakePosition(PoseOf<Transform> t, Vec3 strength, float seconds, Shaking style, Where where) {
    return SWING(InParent::All(), ShakeTurns(strength, seconds, style));
}
// No strength in z, so the depth stays as it is.
Tween Tween::ShakePosition(PoseOf<Transform> t, float strength, float seconds, Shaking style, Where where) {
    return ShakePosition(t, Vec3(strength, strength, 0), seconds, style, where);
}
Tween Tween::ShakeAnchored(PoseOf<RectTransform> t, float strength, float seconds, Shaking style, Where where) {
    return SWING(Anchored::All(), ShakeTurns(Vec3(strength, strength, 0), seconds, style));
}
// Swings the local Euler angles as plain numbers, and so neither adds to nor reads the TweenBlend
// of RotationTween.
Tween Tween::ShakeRotation(PoseOf<Transform> t, Vec3 degrees, float seconds, Shaking style, Where where) {
    return SWING(Angles::All(), ShakeTurns(degrees, seconds, style));
}
// With z alone, ShakeTurns changes sides at each turn instead of drawing a direction.
Tween Tween::ShakeRotation(PoseOf<Transform> t, float degrees, float seconds, Shaking style, Where where) {
    return ShakeRotation(t, Vec3(0, 0, degrees), seconds, style, where);
}

}
