#pragma once
#include "engine/core/SceneObject.h"

#include <any>
#include <typeindex>

namespace kivo {

class Container;

// What a service may implement to be called by its container, always in the order of binding.
struct Initializable {
    virtual ~Initializable() = default;
    virtual void Initialize() = 0; // once every eager service exists
};
struct Tickable {
    virtual ~Tickable() = default;
    virtual void Tick() = 0;
};
struct LateTickable {
    virtual ~LateTickable() = default;
    virtual void LateTick() = 0;
};
struct Disposable {
    virtual ~Disposable() = default;
    virtual void Dispose() = 0; // in reverse order
};

// A service names the interfaces under which `WithInterfaces()` offers it:  using Implements = Interfaces<IFoo, IBar>;
template <class... I> struct Interfaces {};

// Tells apart several bindings of one type: a text or a member of an enumeration.
class BindingId {
public:
    BindingId() = default;
    BindingId(const char* text)
        : text(text) {}
    BindingId(std::string text)
        : text(std::move(text)) {}
    template <class E>
    requires std::is_enum_v<E> BindingId(E value)
        : text(typeid(E).name()) {
        text += '.';
        text += std::to_string(static_cast<int>(value));
    }
    const std::string& Text() const { return text; }

private:
    std::string text;
};

class MissingBinding : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace detail {

struct Made {
    std::shared_ptr<void> hold;  // keeps the instance
    void* object = nullptr;      // as the concrete type
    std::function<void()> enter; // joins the scene, after injection
};

struct Binding {
    std::string what; // for messages
    std::function<Made(Container&)> make;
    std::function<void(void*, Container&)> inject;
    Initializable* (*initializable)(void*) = nullptr;
    Tickable* (*tickable)(void*) = nullptr;
    LateTickable* (*lateTickable)(void*) = nullptr;
    Disposable* (*disposable)(void*) = nullptr;
    bool perRequest = false, eager = false, hasHooks = false;

    bool created = false;
    int order = 0; // of binding
    Made made;
};

struct Contract {
    std::shared_ptr<Binding> binding;
    std::string id;
    void* (*cast)(void*);
    int order;
};

}

template <class C> class Binder;

// Knows how to make the program's services and hands them out. A child sees what its parents offer.
//
// An instance is published before its own fields are filled, so services may know each other. Services are plain
// classes: `void Inject(Container& c) { c(store, connection); }` takes what they want, `void Injected()` runs after it.
class Container : public Mortal {
public:
    explicit Container(Container* parent = nullptr, std::string name = "project");
    ~Container() override;
    Container(const Container&) = delete;

    // --- binding
    template <class C> Binder<C> Bind();
    template <class C> Binder<C> BindInstance(C* instance, BindingId id = {});

    // --- asking
    template <class T> T* Get(const BindingId& id = {}) {
        if (T* found = TryGet<T>(id))
            return found;
        Missing(typeid(T), id);
    }
    template <class T> T* TryGet(const BindingId& id = {}) { return static_cast<T*>(Resolve(typeid(T), id)); }
    // Every binding of T with any id, the parents' first, each in its order.
    template <class T> std::vector<T*> GetAll() {
        std::vector<T*> all;
        for (void* object : ResolveAll(typeid(T)))
            all.push_back(static_cast<T*>(object));
        return all;
    }
    template <class T> bool Has(const BindingId& id = {}) const { return Find(typeid(T), id.Text()) != nullptr; }

    // Fills wants; what is missing throws and leaves the rest to the caller's guard.
    template <class... Wants> Container& operator()(Wants&... wants) {
        (Fill(wants, {}, true), ...);
        return *this;
    }
    template <class Want> Container& WithId(Want& want, const BindingId& id) {
        Fill(want, id, true);
        return *this;
    }
    template <class Want> Container& Optional(Want& want, const BindingId& id = {}) {
        Fill(want, id, false);
        return *this;
    }

    // Fills an object that was made elsewhere.
    template <class T> void InjectInto(T& object) {
        if constexpr (requires { object.Inject(*this); })
            object.Inject(*this);
        if constexpr (requires { object.Injected(); })
            object.Injected();
    }

    // A copy of a template, injected before any of its components wakes. None if there is no such template.
    Ref<SceneObject> Instantiate(std::string_view path, Transform* parent = nullptr);
    Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, Transform* parent = nullptr);
    template <class T> Ref<T> Instantiate(std::string_view path, Transform* parent = nullptr) {
        const Ref<SceneObject> object = Instantiate(path, parent);
        return object ? object->GetComponentInChildren<T>(true) : Ref<T>();
    }

    // --- life
    void Complete(); // makes what is eager or has hooks, then initialises
    void RunTicks(); // joins the frame
    void Dispose();
    Container* Parent() const { return parent; }
    const std::string& Name() const { return name; }

private:
    template <class C> friend class Binder;

    template <class T> void Fill(T*& want, const BindingId& id, bool required) {
        want = required ? Get<T>(id) : TryGet<T>(id);
    }
    template <class T> void Fill(Ref<T>& want, const BindingId& id, bool required) {
        want = required ? Get<T>(id) : TryGet<T>(id);
    }
    template <class T> void Fill(std::vector<T*>& want, const BindingId&, bool) { want = GetAll<T>(); }

    const detail::Contract* Find(const std::type_info& type, const std::string& id) const;
    void* Resolve(const std::type_info& type, const BindingId& id);
    std::vector<void*> ResolveAll(const std::type_info& type);
    void* Instance(const std::shared_ptr<detail::Binding>& binding);
    void Add(const std::type_info& type, const std::shared_ptr<detail::Binding>& binding, void* (*cast)(void*));
    void Change(const detail::Binding& binding, const std::function<void(detail::Contract&)>& edit);
    void Remove(const std::type_info& type, const detail::Binding& binding);
    [[noreturn]] void Missing(const std::type_info& type, const BindingId& id) const;
    void Tick();
    void LateTick();

    Container* parent;
    std::string name;
    std::unordered_map<std::type_index, std::vector<detail::Contract>> contracts;
    std::vector<std::shared_ptr<detail::Binding>> bindings, ticking, lateTicking, created;
    int order = 0;
    bool complete = false, disposed = false;
};

// Says what a binding offers, where its instance comes from and how long it lives. Single and made on first use
// unless said otherwise; services with hooks are made when the container is complete.
template <class C> class Binder {
public:
    Binder(Container& container, std::shared_ptr<detail::Binding> binding)
        : container(container)
        , binding(std::move(binding)) {}

    // --- under which types
    template <class... I> Binder& As() {
        (Offer<I>(), ...);
        return *this;
    }
    template <class... I> Binder& Only() {
        container.Remove(typeid(C), *binding);
        return As<I...>();
    }
    Binder& WithInterfaces() {
        OfferAll(static_cast<typename C::Implements*>(nullptr));
        return *this;
    }
    Binder& WithId(const BindingId& id) {
        container.Change(*binding, [&](detail::Contract& c) { c.id = id.Text(); });
        return *this;
    }

    // --- how long
    Binder& Eager() {
        binding->eager = true;
        return *this;
    }
    Binder& PerRequest() {
        binding->perRequest = true;
        return *this;
    }

    // --- from where
    template <class... Args> Binder& With(Args... args) {
        binding->make = [args...](Container&) { return Own(std::make_shared<C>(args...)); };
        return *this;
    }
    Binder& From(C* instance) { // an explicit nothing is allowed
        binding->make = [instance](Container&) { return detail::Made{nullptr, instance, nullptr}; };
        binding->inject = nullptr;
        return *this;
    }
    Binder& From(std::shared_ptr<C> instance) {
        binding->make = [instance](Container&) { return Own(instance); };
        return *this;
    }
    Binder& FromFunction(std::function<C*(Container&)> function) { // whose owner is somebody else
        binding->make = [function](Container& c) { return detail::Made{nullptr, function(c), nullptr}; };
        binding->inject = nullptr;
        return *this;
    }
    Binder& OnNewObject(std::string objectName = {}) {
        binding->make = [objectName](Container& c) {
            const auto object =
                SceneObject::CreateDetached(objectName.empty() ? ComponentType::Of<C>().name : objectName, false);
            return Hold(object, object->template AddComponent<C>(), c);
        };
        return *this;
    }
    Binder& FromTemplate(std::string path) {
        binding->make = [path](Container& c) {
            const Ref<SceneObject> object = Copy(path);
            if (!object)
                throw MissingBinding("there is no template " + path);
            object->InjectAll(c);
            return Hold(object, object->template GetComponentInChildren<C>(true), c);
        };
        binding->inject = nullptr;
        return *this;
    }
    Binder& FromScene() {
        return FromFunction([](Container&) { return FindInScene(); });
    }

private:
    template <class I> void Offer() {
        container.Add(typeid(I), binding,
                      [](void* object) -> void* { return static_cast<I*>(static_cast<C*>(object)); });
    }
    template <class... I> void OfferAll(Interfaces<I...>*) { (Offer<I>(), ...); }
    static detail::Made Own(std::shared_ptr<C> instance) { return {instance, instance.get(), nullptr}; }
    static detail::Made Hold(const Ref<SceneObject>& object, const Ref<C>& component, Container& container);
    static Ref<SceneObject> Copy(const std::string& path);
    static C* FindInScene();

    Container& container;
    std::shared_ptr<detail::Binding> binding;
};

}

#include "engine/core/Container.inl"
