#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Math.h"

#include <cmath>

namespace kivo {

class SceneObject;

// What one tween changes, and along which way.
class TweenValue {
public:
    virtual ~TweenValue() = default;
    virtual void Begin() = 0;             // reads where the target stands now
    virtual void Apply(double share) = 0; // 0 is the start, 1 the end; some eases leave that span
    virtual double Distance() const { return 0; }
    virtual void StartAtGiven(bool /*offset*/) { Refuse("start at its end value"); }
    virtual void StartAt(const double* /*numbers*/, int /*count*/) { Refuse("start at a value"); }

    bool relative = false; // the end is counted from the start
    bool blended = false;  // adds its part to what others do to the same value
    bool whole = false;    // only whole numbers show

protected:
    [[noreturn]] static void Refuse(const char* what) {
        throw std::logic_error(std::string("this kind of tween can't ") + what);
    }
};

// What blended tweens have added to one value of one object so far. Others that move it put the sum on top.
struct TweenBlend {
    const void *object, *property;
    double sum[4] = {};
    Quat turn{1, 0, 0, 0};

    static std::shared_ptr<TweenBlend> Find(const void* object, const void* property); // none while nothing is blended
    static std::shared_ptr<TweenBlend> Get(const void* object, const void* property);
};

// Values of up to four numbers.
class NumberTween : public TweenValue {
public:
    explicit NumberTween(int count)
        : count(count) {}
    void Begin() override;
    void Apply(double share) override;
    double Distance() const override;
    void StartAtGiven(bool offset) override;
    void StartAt(const double* numbers, int howMany) override;

protected:
    virtual void Read(double* numbers) const = 0;
    virtual void Write(const double* numbers) = 0;
    virtual void ReadEnd(double*) const {}              // for ends that are known only at the start
    virtual const void* Object() const { return this; } // these two tell which tweens blend with each other
    virtual const void* Property() const { return nullptr; }

    double given[4] = {};

private:
    void Show(const double* numbers);

    int count;
    double start[4] = {}, end[4] = {}, shown[4] = {}, since[4] = {};
    std::shared_ptr<TweenBlend> blend;
    bool startKnown = false;
};

// How a type is taken apart into numbers. Add a specialisation for a type of one's own.
template <class T> struct TweenNumbers;
template <class T>
requires std::is_arithmetic_v<T>
struct TweenNumbers<T> {
    static constexpr int count = 1;
    static void Take(T value, double* n) { n[0] = static_cast<double>(value); }
    static T Make(const double* n) {
        if constexpr (std::is_integral_v<T>)
            return static_cast<T>(std::llround(n[0]));
        else
            return static_cast<T>(n[0]);
    }
};
template <class V, int size> struct TweenVector {
    static constexpr int count = size;
    static void Take(const V& value, double* n) {
        for (int i = 0; i < size; ++i)
            n[i] = value[i];
    }
    static V Make(const double* n) {
        V value;
        for (int i = 0; i < size; ++i)
            value[i] = static_cast<float>(n[i]);
        return value;
    }
};
template <> struct TweenNumbers<Vec2> : TweenVector<Vec2, 2> {};
template <> struct TweenNumbers<Vec3> : TweenVector<Vec3, 3> {};
template <> struct TweenNumbers<Vec4> : TweenVector<Vec4, 4> {};
template <> struct TweenNumbers<Color> {
    static constexpr int count = 4;
    static void Take(const Color& c, double* n) { n[0] = c.r, n[1] = c.g, n[2] = c.b, n[3] = c.a; }
    static Color Make(const double* n) {
        return {static_cast<float>(n[0]), static_cast<float>(n[1]), static_cast<float>(n[2]), static_cast<float>(n[3])};
    }
};

// A value behind a getter and a setter. The end may be a function: it is asked when the tween starts.
template <class T, class Get, class Set, class End> class AccessorTween : public NumberTween {
public:
    AccessorTween(Get get, Set set, End end)
        : NumberTween(TweenNumbers<T>::count)
        , get(std::move(get))
        , set(std::move(set))
        , end(std::move(end)) {
        if constexpr (!std::is_invocable_v<End&>)
            TweenNumbers<T>::Take(static_cast<T>(this->end), given);
    }

protected:
    void Read(double* numbers) const override { TweenNumbers<T>::Take(static_cast<T>(get()), numbers); }
    void Write(const double* numbers) override { set(TweenNumbers<T>::Make(numbers)); }
    void ReadEnd(double* numbers) const override {
        if constexpr (std::is_invocable_v<End&>)
            TweenNumbers<T>::Take(static_cast<T>(end()), numbers);
    }

private:
    mutable Get get;
    Set set;
    mutable End end;
};

namespace detail {

template <class T> T* PointerTo(T* object) {
    return object;
}
template <class T> T* PointerTo(const Ref<T>& object) {
    return object.Raw();
}
template <class T> T* PointerTo(const std::shared_ptr<T>& object) {
    return object.get();
}
template <class T> T* PointerTo(T& object) {
    return &object;
}

// The same for a target that is named by a const reference but changed by the tween.
template <class T> auto* TargetOf(const T& target) {
    auto* pointer = PointerTo(target);
    return const_cast<std::remove_const_t<std::remove_pointer_t<decltype(pointer)>>*>(pointer);
}

// One address for an object, whichever of its bases a pointer names.
template <class T> const void* AddressOf(const T* object) {
    if constexpr (std::is_polymorphic_v<T>)
        return object ? dynamic_cast<const void*>(object) : nullptr;
    else
        return object;
}

}

// What tweens are found by: the object that they move, or any object or member that they were tagged with.
// A scene object stands for all its components.
class TweenKey {
public:
    template <class T>
    requires(!std::is_base_of_v<TweenKey, std::remove_cvref_t<T>>) TweenKey(const T& object)
        : address(detail::AddressOf(detail::PointerTo(object))) {
        if constexpr (std::is_convertible_v<decltype(detail::PointerTo(object)), const SceneObject*>)
            whole = detail::PointerTo(object);
    }
    TweenKey(const char*) = delete; // a text has no address of its own

    const void* Address() const { return address; }
    bool Fits(const void* other) const { return other && (other == address || (whole && IsComponent(other))); }

private:
    bool IsComponent(const void* other) const;

    const void* address = nullptr;
    const SceneObject* whole = nullptr;
};

// The object that a tween moves: once it is gone, so is the tween.
class TweenTarget {
public:
    TweenTarget() = default;
    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, TweenTarget>) TweenTarget(const T& object) {
        const auto* pointer = detail::PointerTo(object);
        if (!pointer)
            throw NullReference(typeid(T));
        address = detail::AddressOf(pointer);
        if constexpr (requires { std::weak_ptr<const void>(object); })
            life = std::const_pointer_cast<void>(std::shared_ptr<const void>(object));
        else
            life = LifeOf(pointer);
        mortal = !life.expired() || IsMortal(pointer);
    }

    const void* Address() const { return address; }
    bool IsGone() const { return mortal && life.expired(); }

private:
    const void* address = nullptr;
    std::weak_ptr<void> life;
    bool mortal = false;
};

}
