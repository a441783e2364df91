#pragma once
#include "engine/core/SceneObject.h"
#include "engine/motion/Ease.h"
#include "engine/motion/TweenValue.h"

namespace kivo {

struct TweenNode;
class TweenSequence;

KIVO_ENUM(LoopType, Restart, Yoyo)

struct Shaking {
    int vibrato = 10;      // shakes a second
    float randomness = 90; // degrees, up to 180, by which the direction strays from straight back and forth
    bool fadeOut = true;
};

// A transform named by itself, by a reference, or by its scene object.
template <class Wanted> class PoseOf {
public:
    template <class T> PoseOf(const T& named) {
        auto* object = detail::TargetOf(named);
        if (!object)
            throw NullReference(typeid(Wanted));
        if constexpr (std::is_convertible_v<decltype(object), SceneObject*>)
            transform = &dynamic_cast<Wanted&>(object->GetTransform());
        else
            transform = &dynamic_cast<Wanted&>(*object);
    }
    Wanted* operator->() const { return transform; }
    operator Wanted*() const { return transform; }

private:
    Wanted* transform;
};

// A movement of one value over time, told as a chain:
//
//   Tween::Fade(panel, 0, 0.25f).Delay(1).Ease(Ease::InSine).OnComplete(this, &Dialog::Hide);
//
// It starts by itself, in the frame's motion step, and reads where the value stands only when it really starts, after
// its delay. The value is a handle: dropping it changes nothing, using it after the tween's end does nothing.
// A tween ends silently with the object that it moves. Of several on one value the latest wins.
class Tween {
public:
    using Where = std::source_location;

    Tween() = default;

    // --- Transforms. Angles are in degrees.
    static Tween Move(PoseOf<Transform> t, Vec3 world, float seconds, Where where = Where::current());
    static Tween MoveX(PoseOf<Transform> t, float world, float seconds, Where where = Where::current());
    static Tween MoveY(PoseOf<Transform> t, float world, float seconds, Where where = Where::current());
    static Tween MoveZ(PoseOf<Transform> t, float world, float seconds, Where where = Where::current());
    static Tween LocalMove(PoseOf<Transform> t, Vec3 position, float seconds, Where where = Where::current());
    static Tween LocalMoveX(PoseOf<Transform> t, float x, float seconds, Where where = Where::current());
    static Tween LocalMoveY(PoseOf<Transform> t, float y, float seconds, Where where = Where::current());
    static Tween LocalMoveZ(PoseOf<Transform> t, float z, float seconds, Where where = Where::current());
    static Tween Scale(PoseOf<Transform> t, Vec3 scale, float seconds, Where where = Where::current());
    static Tween Scale(PoseOf<Transform> t, float scale, float seconds, Where where = Where::current());
    static Tween ScaleX(PoseOf<Transform> t, float scale, float seconds, Where where = Where::current());
    static Tween ScaleY(PoseOf<Transform> t, float scale, float seconds, Where where = Where::current());
    // To a rotation, by the short way.
    static Tween Rotate(PoseOf<Transform> t, const Quat& world, float seconds, Where where = Where::current());
    static Tween Rotate(PoseOf<Transform> t, Vec3 worldEuler, float seconds, Where where = Where::current());
    static Tween LocalRotate(PoseOf<Transform> t, const Quat& local, float seconds, Where where = Where::current());
    static Tween LocalRotate(PoseOf<Transform> t, Vec3 localEuler, float seconds, Where where = Where::current());
    // On from where it stands, about its own axes, any number of turns.
    static Tween RotateBy(PoseOf<Transform> t, Vec3 degrees, float seconds, Where where = Where::current());

    static Tween AnchoredPosition(PoseOf<RectTransform> r, Vec2 position, float seconds,
                                  Where where = Where::current());
    static Tween AnchoredX(PoseOf<RectTransform> r, float x, float seconds, Where where = Where::current());
    static Tween AnchoredY(PoseOf<RectTransform> r, float y, float seconds, Where where = Where::current());
    static Tween SizeDelta(PoseOf<RectTransform> r, Vec2 size, float seconds, Where where = Where::current());

    // A smooth path from where it stands through all points, at an even pace.
    static Tween Path(PoseOf<Transform> t, std::vector<Vec3> worldPoints, float seconds,
                      Where where = Where::current());
    static Tween LocalPath(PoseOf<Transform> t, std::vector<Vec3> points, float seconds,
                           Where where = Where::current());

    // Pushed away by an amount, it swings back to where it was. Vibrato counts swings a second (none: out and back),
    // elasticity says how far it swings to the other side, from 0 to 1.
    static Tween PunchPosition(PoseOf<Transform> t, Vec3 amount, float seconds, int vibrato = 10, float elasticity = 1,
                               Where where = Where::current());
    static Tween PunchScale(PoseOf<Transform> t, Vec3 amount, float seconds, int vibrato = 10, float elasticity = 1,
                            Where where = Where::current());

    // Shaken to and fro and back to where it was. One number for the strength shakes positions in the plane and turns
    // about z.
    static Tween ShakePosition(PoseOf<Transform> t, Vec3 strength, float seconds, Shaking style = {},
                               Where where = Where::current());
    static Tween ShakePosition(PoseOf<Transform> t, float strength, float seconds, Shaking style = {},
                               Where where = Where::current());
    static Tween ShakeAnchored(PoseOf<RectTransform> r, float strength, float seconds, Shaking style = {},
                               Where where = Where::current());
    static Tween ShakeRotation(PoseOf<Transform> t, Vec3 degrees, float seconds, Shaking style = {},
                               Where where = Where::current());
    static Tween ShakeRotation(PoseOf<Transform> t, float degrees, float seconds, Shaking style = {},
                               Where where = Where::current());

    // --- Whatever has such a property: graphics, canvas groups, sprites, sounds, scroll views.
    template <class T> static Tween Fade(const T& target, float alpha, float seconds, Where where = Where::current());
    template <class T>
    static Tween Color(const T& target, kivo::Color color, float seconds, Where where = Where::current());
    template <class T>
    static Tween Volume(const T& target, float volume, float seconds, Where where = Where::current());
    template <class T>
    static Tween Scroll(const T& target, Vec2 normalizedPosition, float seconds, Where where = Where::current());
    template <class T> // a material's number
    static Tween Float(const T& material, std::string name, float value, float seconds, Where where = Where::current());
    template <class T>
    static Tween Color(const T& material, std::string name, kivo::Color color, float seconds,
                       Where where = Where::current());

    // --- Any value: numbers, 64-bit ones included, vectors, colours. The end may be a function, asked at the start.
    //   Tween::To([this] { return shown; }, [this](std::int64_t v) { Show(v); }, coins, 1, this)
    template <class Get, class Set, class End>
    static Tween To(Get get, Set set, End end, float seconds, const TweenTarget& target,
                    Where where = Where::current()) {
        using T = std::remove_cvref_t<std::invoke_result_t<Get&>>;
        return Start(std::make_unique<AccessorTween<T, Get, Set, End>>(std::move(get), std::move(set), std::move(end)),
                     seconds, target, where);
    }
    // A public member: Tween::To(camera, &Camera::fieldOfView, 40, 0.5f)
    template <class T, class C, class V>
    static Tween To(const T& target, V C::*member, std::type_identity_t<V> end, float seconds,
                    Where where = Where::current()) {
        C* t = detail::TargetOf(target);
        return To([t, member] { return t->*member; }, [t, member](const V& value) { t->*member = value; }, end, seconds,
                  target, where);
    }
    // A bare movement from 0 to 1 for things that are computed from it.
    template <class Step>
    static Tween Progress(Step step, float seconds, const TweenTarget& target, Where where = Where::current()) {
        return To([] { return 0.0f; }, std::move(step), 1.0f, seconds, target, where).Ease(kivo::Ease::Linear);
    }

    // Several tweens one after the other or together: see TweenSequence.
    static TweenSequence Sequence(Where where = Where::current());

    // --- Settings, given where it is made.
    Tween Delay(float seconds) const;
    Tween Ease(kivo::Ease ease, float overshoot = standardOvershoot) const;
    Tween Ease(Curve curve) const;                                   // from (0, 0) to (1, 1)
    Tween Loops(int count, LoopType type = LoopType::Restart) const; // -1: for ever
    Tween Unscaled() const;                                          // goes on while game time is slowed or frozen
    Tween Relative() const;                                          // the end counts from the start
    Tween Blended() const;                         // relative, and added to what other tweens do to the same value
    Tween Whole() const;                           // whole units only
    Tween SpeedBased() const;                      // the seconds are units a second
    Tween From() const;                            // at once to the given value, and from there back to the present one
    Tween FromOffset() const;                      // the same, the given value counting from the present one
    template <class V> Tween From(V start) const { // at once to this value, and from there to the given one
        double numbers[4];
        TweenNumbers<V>::Take(start, numbers);
        return StartAt(numbers, TweenNumbers<V>::count);
    }
    Tween Paused() const { return Pause(), *this; } // waits for Play
    Tween Tag(const TweenKey& key) const;           // can be found by this, too

    // --- Callbacks, dropped with their owner; a lambda without an owner belongs to the tween.
    Tween OnStart(Callback<> action) const;    // after the delay, before the start value is read
    Tween OnUpdate(Callback<> action) const;   // after each step
    Tween OnComplete(Callback<> action) const; // at its end, not when killed
    Tween OnKill(Callback<> action) const;     // when it is gone, however it ended
    template <class Owner, class Action> Tween OnStart(Owner* o, Action a, Where where = Where::current()) const {
        return OnStart(Callback<>(o, std::move(a), where));
    }
    template <class Owner, class Action> Tween OnUpdate(Owner* o, Action a, Where where = Where::current()) const {
        return OnUpdate(Callback<>(o, std::move(a), where));
    }
    template <class Owner, class Action> Tween OnComplete(Owner* o, Action a, Where where = Where::current()) const {
        return OnComplete(Callback<>(o, std::move(a), where));
    }
    template <class Owner, class Action> Tween OnKill(Owner* o, Action a, Where where = Where::current()) const {
        return OnKill(Callback<>(o, std::move(a), where));
    }

    // --- Steering.
    bool IsActive() const;  // not ended; also while it waits or is paused
    bool IsPlaying() const; // active and not paused
    void Kill() const;      // stops where it stands, without completing
    void Complete() const;  // goes to its end now, with every callback that was still to come; endless ones stay
    void Pause() const;
    void Play() const;
    void Rewind() const; // back to the start value and before the delay
    void Restart() const { Rewind(), Play(); }
    void Goto(float seconds) const; // after the delay; runs no callbacks
    Wait Ended() const;             // co_await tween.Ended()

    // All that move an object or carry its tag. Of a sequence's tweens, Kill stops those that are moving just now; the
    // rest of the sequence goes on. To stop or complete a whole sequence use its handle or its tag.
    static void Kill(const TweenKey& key);
    static void Complete(const TweenKey& key);
    static bool IsActive(const TweenKey& key);

protected:
    friend class TweenEngine;
    static Tween Start(std::unique_ptr<TweenValue> value, float seconds, const TweenTarget& target, Where where);
    Tween StartAt(const double* numbers, int count) const;
    TweenNode* Find() const;

    std::uint32_t slot = 0;
    std::uint64_t id = 0;
};

// Tweens in an order of their own, played as one:
//
//   Tween::Sequence()
//       .Append(Tween::Scale(badge, 1.2f, 0.2f))
//       .Join(Tween::Fade(glow, 1, 0.2f))
//       .Interval(0.5f)
//       .Call(this, &Badge::Sparkle)
//       .Append(Tween::Scale(badge, 1, 0.1f))
//       .OnComplete(this, &Badge::Done);
//
// Steps first, settings after them; no step can be added once it runs. Its own ease is linear. When it loops, every
// tween starts again from the value of its first run. Calls are made on the way forward.
class TweenSequence : public Tween {
public:
    TweenSequence Append(Tween tween) const;                // after everything so far
    TweenSequence Join(Tween tween) const;                  // together with the step added last
    TweenSequence Insert(float seconds, Tween tween) const; // at a time of the sequence
    TweenSequence Interval(float seconds) const;            // a pause
    TweenSequence Call(Callback<> action) const;
    TweenSequence InsertCall(float seconds, Callback<> action) const;
    template <class Owner, class Action> TweenSequence Call(Owner* o, Action a, Where where = Where::current()) const {
        return Call(Callback<>(o, std::move(a), where));
    }
    template <class Owner, class Action>
    TweenSequence InsertCall(float seconds, Owner* o, Action a, Where where = Where::current()) const {
        return InsertCall(seconds, Callback<>(o, std::move(a), where));
    }
    TweenSequence LinkTo(const TweenTarget& owner) const; // ends with this object and is found by it
};

namespace detail {

// Reads and writes a property however its class offers it: Alpha() or GetAlpha() with SetAlpha(…), or a public alpha.
#define KIVO_TWEEN_PROPERTY(Name, field)                                                                               \
    template <class T> auto Read##Name(T* t) {                                                                         \
        if constexpr (requires { t->Name(); })                                                                         \
            return t->Name();                                                                                          \
        else if constexpr (requires { t->Get##Name(); })                                                               \
            return t->Get##Name();                                                                                     \
        else                                                                                                           \
            return t->field;                                                                                           \
    }                                                                                                                  \
    template <class T, class V> void Write##Name(T* t, const V& value) {                                               \
        if constexpr (requires { t->Set##Name(value); })                                                               \
            t->Set##Name(value);                                                                                       \
        else                                                                                                           \
            t->field = value;                                                                                          \
    }                                                                                                                  \
    template <class T>                                                                                                 \
    Tween Tween##Name(const T& target, const auto& end, float seconds, std::source_location where) {                   \
        auto* t = TargetOf(target);                                                                                    \
        return Tween::To([t] { return Read##Name(t); }, [t](const auto& value) { Write##Name(t, value); }, end,        \
                         seconds, target, where);                                                                      \
    }
KIVO_TWEEN_PROPERTY(Alpha, alpha)
KIVO_TWEEN_PROPERTY(Color, color)
KIVO_TWEEN_PROPERTY(Volume, volume)
KIVO_TWEEN_PROPERTY(NormalizedPosition, normalizedPosition)
#undef KIVO_TWEEN_PROPERTY

}

template <class T> Tween Tween::Fade(const T& target, float alpha, float seconds, Where where) {
    auto* t = detail::TargetOf(target);
    if constexpr (
        requires { t->Alpha(); } || requires { t->GetAlpha(); } || requires { t->alpha; })
        return detail::TweenAlpha(target, alpha, seconds, where);
    else
        return To([t] { return detail::ReadColor(t).a; },
                  [t](float a) { detail::WriteColor(t, detail::ReadColor(t).WithAlpha(a)); }, alpha, seconds, target,
                  where);
}
template <class T> Tween Tween::Color(const T& target, kivo::Color color, float seconds, Where where) {
    return detail::TweenColor(target, color, seconds, where);
}
template <class T> Tween Tween::Volume(const T& target, float volume, float seconds, Where where) {
    return detail::TweenVolume(target, volume, seconds, where);
}
template <class T> Tween Tween::Scroll(const T& target, Vec2 position, float seconds, Where where) {
    return detail::TweenNormalizedPosition(target, position, seconds, where);
}
template <class T> Tween Tween::Float(const T& material, std::string name, float value, float seconds, Where where) {
    auto* m = detail::TargetOf(material);
    return To([m, name] { return m->GetFloat(name); }, [m, name](float v) { m->SetFloat(name, v); }, value, seconds,
              material, where);
}
template <class T>
Tween Tween::Color(const T& material, std::string name, kivo::Color color, float seconds, Where where) {
    auto* m = detail::TargetOf(material);
    return To([m, name] { return m->GetColor(name); }, [m, name](kivo::Color c) { m->SetColor(name, c); }, color,
              seconds, material, where);
}

}
