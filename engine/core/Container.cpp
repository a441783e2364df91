/*
 * Makes services on request, keeps them and calls their hooks. A request looks for a contract by
 * type and id, from this container up through its parents, and Instance turns the binding behind
 * it into an object or returns the one made before. Several contracts may share one binding, which
 * is how a single service is offered under several types. The order of use is binding, Complete,
 * ticking, then Dispose, which the destructor also calls.
 */
#include "engine/core/Container.h"
#include "engine/core/TypeText.h"

#include <algorithm>

namespace kivo {

Container::Container(Container* parent, std::string name)
    : parent(parent)
    , name(std::move(name)) {
    BindInstance(this);
}

Container::~Container() {
    Dispose();
}

void Container::Add(const std::type_info& type, const std::shared_ptr<detail::Binding>& binding, void* (*cast)(void*)) {
    contracts[type].push_back({binding, {}, cast, order++});
}

// A binding may have contracts under several types, so every list is searched. Only contracts that
// exist already are edited: a type offered after WithId has an empty id.
void Container::Change(const detail::Binding& binding, const std::function<void(detail::Contract&)>& edit) {
    for (auto& [type, list] : contracts)
        for (detail::Contract& contract : list)
            if (contract.binding.get() == &binding)
                edit(contract);
}

void Container::Remove(const std::type_info& type, const detail::Binding& binding) {
    std::erase_if(contracts[type], [&](const detail::Contract& c) { return c.binding.get() == &binding; });
}

void Container::Missing(const std::type_info& type, const BindingId& id) const {
    throw MissingBinding("nothing is bound to " + TypeText(type) + (id.Text().empty() ? "" : " with id " + id.Text()) +
                         " in " + name);
}

// Looks without making anything, so Has may be true where TryGet still gives null because the
// binding yields no object.
const detail::Contract* Container::Find(const std::type_info& type, const std::string& id) const {
    const auto list = contracts.find(type);
    if (list != contracts.end())
        for (auto contract = list->second.rbegin(); contract != list->second.rend(); ++contract) // the latest wins
            if (contract->id == id)
                return &*contract;
    return parent ? parent->Find(type, id) : nullptr;
}

void* Container::Resolve(const std::type_info& type, const BindingId& id) {
    for (Container* container = this; container; container = container->parent) {
        const auto list = container->contracts.find(type);
        if (list == container->contracts.end())
            continue;
        for (std::size_t i = list->second.size(); i-- > 0;) {
            const detail::Contract contract = list->second[i]; // making an instance may bind more
            if (contract.id != id.Text())
                continue;
            // The container that owns the binding makes the instance, so a parent's service is
            // injected from the parent and doesn't see the child's bindings. A null result ends
            // the search; no older binding and no parent is tried.
            void* object = container->Instance(contract.binding);
            return object ? contract.cast(object) : nullptr;
        }
    }
    return nullptr;
}

std::vector<void*> Container::ResolveAll(const std::type_info& type) {
    std::vector<void*> all = parent ? parent->ResolveAll(type) : std::vector<void*>();
    const auto list = contracts.find(type);
    if (list == contracts.end())
        return all;
    // Goes through a copy, since making an instance may add contracts to this very list.
    for (const detail::Contract& contract : std::vector(list->second))
        if (void* object = Instance(contract.binding))
            all.push_back(contract.cast(object));
    return all;
}

void* Container::Instance(const std::shared_ptr<detail::Binding>& binding) {
    // A binding per request never gets this flag itself, because its keeper below does, so each
    // request goes on to make a new object.
    if (binding->created)
        return binding->made.object;
    if (disposed)
        throw MissingBinding(name + " is disposed");
    detail::Made made = binding->make(*this);
    if (!made.object)
        return nullptr; // whoever asks again may find it: what is in a scene comes with the scene
    if (binding->perRequest)
        bindings.push_back(std::make_shared<detail::Binding>()); // somebody must keep what was handed out
    const auto keeper = binding->perRequest ? bindings.back() : binding;
    if (binding->perRequest) {
        keeper->what = binding->what;
        keeper->disposable = binding->disposable;
        keeper->order = binding->order;
    }
    keeper->made = made;
    // Set before injection to end circles: if A wants B and B wants A, the inner request for A
    // returns at the first test instead of making another A. If injection throws, the flag stays
    // set and later requests get the same object.
    keeper->created = true;
    created.push_back(keeper);
    if (binding->inject)
        binding->inject(made.object, *this);
    if (made.enter)
        made.enter();
    if (complete && binding->initializable)
        Guard("Initialize", [&] { binding->initializable(made.object)->Initialize(); });
    return made.object;
}

void Container::Complete() {
    std::vector<std::shared_ptr<detail::Binding>> initializing;
    // Counts by index because Instance may append to bindings, which would invalidate iterators.
    for (std::size_t i = 0; i < bindings.size(); ++i) {
        const auto binding = bindings[i];
        if (!binding->eager && !binding->hasHooks)
            continue;
        if (!Guard("creating " + binding->what, [&] { Instance(binding); }) || !binding->made.object)
            continue;
        if (binding->initializable)
            initializing.push_back(binding);
        if (binding->tickable)
            ticking.push_back(binding);
        if (binding->lateTickable)
            lateTicking.push_back(binding);
    }
    // Set before the loop, so that a service first made inside somebody's Initialize gets its own
    // call from Instance at once.
    complete = true;
    for (const auto& binding : initializing)
        Guard("Initialize of " + binding->what, [&] { binding->initializable(binding->made.object)->Initialize(); });
}

void Container::RunTicks() {
    World::Current().Hook(Phase::Tick, Callback<>(this, &Container::Tick));
    World::Current().Hook(Phase::LateTick, Callback<>(this, &Container::LateTick));
}

void Container::Tick() {
    // Each service has its own try, so an exception from one doesn't keep the following ones from
    // their Tick.
    for (std::size_t i = 0; i < ticking.size(); ++i)
        try {
            ticking[i]->tickable(ticking[i]->made.object)->Tick();
        } catch (const std::exception& problem) {
            Log::Exception(problem, "Tick of " + ticking[i]->what);
        }
}

void Container::LateTick() {
    for (std::size_t i = 0; i < lateTicking.size(); ++i)
        try {
            lateTicking[i]->lateTickable(lateTicking[i]->made.object)->LateTick();
        } catch (const std::exception& problem) {
            Log::Exception(problem, "LateTick of " + lateTicking[i]->what);
        }
}

void Container::Dispose() {
    if (std::exchange(disposed, true))
        return;
    EndLife();
    ticking.clear();
    lateTicking.clear();
    // Sorts a copy, because hooks and destructors follow different orders. If the services bound
    // as 0 and 1 were created as 1, 0, Dispose is called on 1, then 0, but they are released from
    // the back of created: 0, then 1. Instances made per request share their binding's order and
    // stay in order of creation.
    auto disposing = created;
    std::stable_sort(disposing.begin(), disposing.end(),
                     [](const auto& a, const auto& b) { return a->order > b->order; });
    for (const auto& binding : disposing)
        if (binding->disposable && binding->made.object)
            Guard("Dispose of " + binding->what, [&] { binding->disposable(binding->made.object)->Dispose(); });
    // Later services may use earlier ones in their destructors.
    while (!created.empty()) {
        // Drops the container's hold; an instance bound by plain pointer has none and is left to
        // its owner.
        created.back()->made = {};
        created.pop_back();
    }
    contracts.clear();
    bindings.clear();
}

Ref<SceneObject> Container::Instantiate(std::string_view path, Transform* parentObject) {
    const Ref<SceneObject> original = Templates::Load(path);
    return original ? Instantiate(original, parentObject) : nullptr;
}

// The original must not be none; the overload above tests that before it calls this one.
Ref<SceneObject> Container::Instantiate(const Ref<SceneObject>& original, Transform* parentObject) {
    Ref<SceneObject> copy = original->Clone();
    copy->InjectAll(*this);
    copy->Enter(parentObject);
    return copy;
}

}
