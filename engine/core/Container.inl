// The templates of Container.h that need more than its declarations.
#pragma once
#include "engine/core/Templates.h"
#include "engine/core/World.h"

namespace kivo {

template <class C>
Binder<C> Container::Bind() {
    auto binding = std::make_shared<detail::Binding>();
    binding->what = typeid(C).name();
    if constexpr (std::is_default_constructible_v<C> && !std::is_abstract_v<C> && !std::is_base_of_v<Component, C>)
        binding->make = [](Container&) {
            auto instance = std::make_shared<C>();
            return detail::Made{instance, instance.get(), nullptr};
        };
    else binding->make = [](Container&) -> detail::Made { throw MissingBinding("the binding says nowhere where its instance comes from"); };
    binding->inject = [](void* object, Container& container) { container.InjectInto(*static_cast<C*>(object)); };
    if constexpr (std::is_base_of_v<Initializable, C>)
        binding->initializable = [](void* o) -> Initializable* { return static_cast<C*>(o); };
    if constexpr (std::is_base_of_v<Tickable, C>) binding->tickable = [](void* o) -> Tickable* { return static_cast<C*>(o); };
    if constexpr (std::is_base_of_v<LateTickable, C>)
        binding->lateTickable = [](void* o) -> LateTickable* { return static_cast<C*>(o); };
    if constexpr (std::is_base_of_v<Disposable, C>) binding->disposable = [](void* o) -> Disposable* { return static_cast<C*>(o); };
    binding->hasHooks = binding->initializable || binding->tickable || binding->lateTickable;
    binding->order = order++;
    bindings.push_back(binding);
    Add(typeid(C), binding, [](void* object) { return object; });
    return Binder<C>(*this, binding);
}

template <class C>
Binder<C> Container::BindInstance(C* instance, BindingId id) {
    return Bind<C>().From(instance).WithId(id);
}

template <class C>
detail::Made Binder<C>::Hold(const Ref<SceneObject>& object, const Ref<C>& component, Container& container) {
    if (!component) throw MissingBinding("the template has no such component");
    // Services of the whole program outlive scenes; those of a scene go with it.
    const bool keep = !container.Parent();
    auto hold = std::shared_ptr<void>(new Ref<SceneObject>(object), [](void* held) {
        auto* ref = static_cast<Ref<SceneObject>*>(held);
        if (*ref && World::Exists()) (*ref)->Destroy();
        delete ref;
    });
    return {hold, component.Raw(), [object, keep] {
                object->Enter(nullptr);
                if (keep) object->KeepAcrossScenes();
            }};
}

template <class C>
Ref<SceneObject> Binder<C>::Copy(const std::string& path) {
    const Ref<SceneObject> original = Templates::Load(path);
    return original ? original->Clone() : nullptr;
}

template <class C>
C* Binder<C>::FindInScene() {
    return World::Current().Find<C>(true).Raw();
}

}
