#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace kivo {

// Thrown where nothing is used as if it were something. Every dispatch point
// catches it, writes a line to the log and goes on.
class NullReference : public std::runtime_error {
public:
    explicit NullReference(const std::type_info& type);
};

// Whoever can own callbacks. A callback holds the life token and is dropped once the token has expired.
class Mortal {
public:
    Mortal() = default;
    Mortal(const Mortal&) {}
    Mortal& operator=(const Mortal&) { return *this; }
    virtual ~Mortal() = default;

    std::weak_ptr<void> LifeToken() const {
        if (!life && !ended)
            life = std::make_shared<char>();
        return life;
    }

protected:
    void EndLife() {
        ended = true;
        life.reset();
    }

private:
    mutable std::shared_ptr<char> life;
    bool ended = false;
};

// Base of everything that lives in a scene. Memory is counted by the references to it; life ends when it is
// destroyed, and then every reference reads as nothing although the C++ object is still there.
class Object : public Mortal {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    bool IsAlive() const { return alive; }

    void Retain() const { references.fetch_add(1, std::memory_order_relaxed); }
    void Release() const {
        if (references.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete this;
    }

protected:
    Object() = default;
    ~Object() override = default;

    void MarkDead() {
        alive = false;
        EndLife();
    }

private:
    mutable std::atomic<std::uint32_t> references{1}; // the creator's own, adopted by the first Ref
    bool alive = true;
};

// A reference that knows when its object is gone. T may be an interface that scene objects implement.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object)
        : pointer(object)
        , owner(ToObject(object)) {
        if (owner)
            owner->Retain();
    }
    Ref(const Ref& other)
        : pointer(other.pointer)
        , owner(other.owner) {
        if (owner)
            owner->Retain();
    }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr))
        , owner(std::exchange(other.owner, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
        : pointer(other.Raw())
        , owner(other.Owner()) {
        if (owner)
            owner->Retain();
    }
    ~Ref() {
        if (owner)
            owner->Release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(pointer, other.pointer);
        std::swap(owner, other.owner);
        return *this;
    }

    // Takes over the reference that a new object is born with.
    static Ref Adopt(T* created) {
        Ref ref;
        ref.pointer = created;
        ref.owner = ToObject(created);
        return ref;
    }

    // Refers to a part of another object and keeps that one, where nobody else does: a child, or what still sleeps.
    static Ref PartOf(Object* whole, T* part) {
        Ref ref;
        ref.pointer = part;
        ref.owner = whole;
        whole->Retain();
        return ref;
    }

    // Alive?
    explicit operator bool() const { return owner && owner->IsAlive(); }

    // The object, also after its destruction: code may still read its own members then. Of a part only a transform
    // stays as long.
    T* operator->() const {
        if (!pointer)
            throw NullReference(typeid(T));
        return pointer;
    }
    T& operator*() const { return *operator->(); }

    T* Get() const { return *this ? pointer : nullptr; } // nothing once it is destroyed
    T* Raw() const { return pointer; }
    Object* Owner() const { return owner; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

    template <class U> static Object* ToObject(U* object) {
        if constexpr (std::is_convertible_v<U*, const Object*>)
            return const_cast<Object*>(static_cast<const Object*>(object));
        else
            return dynamic_cast<Object*>(object);
    }

private:
    T* pointer = nullptr;
    Object* owner = nullptr;
};

}
