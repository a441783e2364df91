#pragma once
#include "engine/core/Container.h"

namespace kivo {

// A register of ready-made objects by type and id. Bound in a container, it hands that container's hooks on to them.
// The objects belong to somebody else, who keeps them as long as this.
class SimpleDI : public Initializable, public Tickable, public Disposable {
public:
    using Id = std::optional<std::string>;

    struct BindingInfo {
        void* BindingObject = nullptr; // as the type under which it is bound
        Id BindingId;
        std::function<void(Container&)> inject;
        Initializable* initializable = nullptr;
        Tickable* tickable = nullptr;
        Disposable* disposable = nullptr;
    };

    explicit SimpleDI(Container& container)
        : container(container) {}

    // Offers the object under its own type, whatever the reference's, and under each further one. A second binding of a
    // type with the same id throws std::invalid_argument.
    template <class... Further, class T> void Bind(T& object, const Id& id = {}) {
        BindingInfo info{nullptr, id, [&object](Container& c) { c.InjectInto(object); }};
        info.initializable = As<Initializable>(object);
        info.tickable = As<Tickable>(object);
        info.disposable = As<Disposable>(object);
        if constexpr (std::is_polymorphic_v<T>)
            Bind(typeid(object), dynamic_cast<void*>(&object), info);
        else
            Bind(typeid(T), &object, info);
        if (didContainerInitialize)
            info.inject(container);
        (Bind(typeid(Further), static_cast<Further*>(&object), info), ...);
    }

    // None where nothing of the type is bound; throws std::out_of_range where only the id is unknown.
    template <class T> T* Resolve(const Id& id = {}) const { return static_cast<T*>(Resolve(id, typeid(T))); }
    template <class T> T* TryResolve(const Id& id = {}) const {
        const BindingInfo* found = Find(id, typeid(T));
        return found ? static_cast<T*>(found->BindingObject) : nullptr;
    }
    template <class T> std::optional<std::vector<T*>> ResolveAll() const { // nothing, too, where nothing is bound
        const auto* bindings = BindingsOf(typeid(T));
        if (!bindings)
            return std::nullopt;
        std::vector<T*> all;
        for (const BindingInfo& info : *bindings)
            all.push_back(static_cast<T*>(info.BindingObject));
        return all;
    }
    void* Resolve(const Id& id, const std::type_info& type) const;
    std::vector<std::pair<std::type_index, BindingInfo>> GetAllBindings() const;

    // An object under several types is called once for each.
    void Initialize() override;
    void Tick() override;
    void Dispose() override;

private:
    template <class Hook, class T> static Hook* As(T& object) {
        if constexpr (std::is_polymorphic_v<T>)
            return dynamic_cast<Hook*>(&object);
        else
            return nullptr;
    }
    void Bind(const std::type_info& type, void* object, BindingInfo info);
    const std::vector<BindingInfo>* BindingsOf(const std::type_info& type) const;
    const BindingInfo* Find(const Id& id, const std::type_info& type) const;

    Container& container;
    bool didContainerInitialize = false;
    std::vector<std::pair<std::type_index, std::vector<BindingInfo>>> bindingsByType; // as they came
};

}
