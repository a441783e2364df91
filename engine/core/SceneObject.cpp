/*
 * Builds scene objects from components and carries them through waking, stopping, copying and
 * destruction. An object is made detached and then enters the scene; UpdateActive passes its state
 * down the branch, while Wake and Stop call the hooks and keep the awake and running flags in
 * step. Destruction has two halves: MarkBranchDead makes references to the branch read as nothing,
 * then RunDestruction calls the last hooks, children first, and takes the links apart. Hooks may
 * change the very lists being walked, so those loops go by index and hold what they work on.
 */
#include "engine/core/Container.h"
#include "engine/core/World.h"

namespace kivo {

Ref<SceneObject> SceneObject::CreateDetached(std::string name, bool rect) {
    // A new object already counts one reference. Adopt takes that one over; a plain Ref would add
    // a second, and the object would never be freed.
    auto object = Ref<SceneObject>::Adopt(new SceneObject);
    object->name = std::move(name);
    // The transform has to be the first component: RunDestruction keeps only the first entry.
    object->Add(rect ? ComponentType::Of<RectTransform>() : ComponentType::Of<Transform>());
    return object;
}

Ref<SceneObject> SceneObject::Create(std::string name, Transform* parent) {
    auto object = CreateDetached(std::move(name), false);
    object->Enter(parent);
    return object;
}

Ref<SceneObject> SceneObject::CreateRect(std::string name, Transform* parent) {
    auto object = CreateDetached(std::move(name), true);
    if (parent)
        object->layer = parent->Owner().layer;
    object->Enter(parent);
    return object;
}

Ref<Component> SceneObject::Add(const ComponentType& type) {
    Ref<Component> component = type.create();
    component->owner = this;
    if (auto* place = dynamic_cast<Transform*>(component.Raw())) {
        if (transform)
            throw std::logic_error("an object has one transform");
        transform = place;
    }
    components.push_back(component);
    ++Transform::treeVersion;
    // On an inactive object the component sleeps until UpdateActive reaches it.
    if (active)
        Wake(*component);
    return component;
}

RectTransform& SceneObject::GetRect() const {
    auto* rect = dynamic_cast<RectTransform*>(transform);
    if (!rect)
        throw std::logic_error(name + " has no rectangle");
    return *rect;
}

SceneObject* SceneObject::Parent() const {
    return transform && transform->Parent() ? &transform->Parent()->Owner() : nullptr;
}

std::string SceneObject::Path() const {
    return Parent() ? Parent()->Path() + "/" + name : name;
}

void SceneObject::SetLayer(std::string value, bool wholeBranch) {
    layer = value;
    if (wholeBranch)
        for (const Ref<Transform>& child : transform->Children())
            child->Owner().SetLayer(value, true);
}

bool SceneObject::Visit(bool includeInactive, const std::function<bool(const SceneObject&)>& visitor) const {
    // True means go on, so a skipped branch does not end the walk for its siblings. Outside the
    // scene nothing is active, so there inactive objects are visited in any case.
    if (!IsAlive() || (!includeInactive && inScene && !active))
        return true;
    if (!visitor(*this))
        return false;
    for (std::size_t i = 0; transform && i < transform->Children().size(); ++i) // the visitor may add children
        if (!transform->Children()[i]->Owner().Visit(includeInactive, visitor))
            return false;
    return true;
}

void SceneObject::SetActive(bool value) {
    if (activeSelf == value)
        return;
    activeSelf = value;
    // A root has no parent to ask and goes by inScene, so a detached object stays inactive
    // whatever activeSelf says.
    UpdateActive(Parent() ? Parent()->active : inScene);
    if (transform && transform->Parent())
        transform->Parent()->ChildrenChanged();
}

void SceneObject::UpdateActive(bool parentActive) {
    // When the result stays the same, nothing below can change either, and the branch is left
    // alone.
    const bool now = parentActive && activeSelf && inScene;
    if (now == active)
        return;
    active = now;
    const Ref<SceneObject> hold(this);
    // Hooks may add components and children, switch this object off again, or destroy it.
    for (std::size_t i = 0; i < components.size() && active == now; ++i) {
        // If OnEnable of the first of three components switches the object off, the nested call
        // has stopped all three by the time it returns. The loop condition then sees that active
        // has changed and does not wake the other two.
        const Ref<Component> component = components[i];
        if (now)
            Wake(*component);
        else
            Stop(*component);
    }
    for (std::size_t i = 0; transform && i < transform->Children().size() && active == now; ++i) {
        const Ref<Transform> child = transform->Children()[i];
        child->Owner().UpdateActive(now);
    }
}

// What ran is put into words only when it failed: a screen runs hundreds of hooks as it opens.
static void RunHook(Component& component, const char* name, void (Component::*hook)()) {
    try {
        (component.*hook)();
    } catch (...) {
        // The inner throw raises the caught exception again inside Guard, which works only while
        // this handler is running.
        Guard(name + (" of " + component.Type().name), [] { throw; });
    }
}

void SceneObject::Wake(Component& component) {
    const Ref<Component> hold(&component);
    if (!component.IsAlive() || component.helpless)
        return;
    if (!component.awake) {
        // Set before the hook, so that an Awake which leads back here does not run twice. Awake
        // comes even to a component that is switched off; only OnEnable waits for it to be
        // enabled.
        component.awake = true;
        RunHook(component, "Awake", &Component::Awake);
    }
    // Asked after Awake, because that hook may have switched the component off or destroyed it.
    if (!component.IsActiveAndEnabled() || component.running)
        return;
    component.running = true;
    World::Current().Join(component);
    RunHook(component, "OnEnable", &Component::OnEnable);
}

void SceneObject::Stop(Component& component) {
    // Deactivation ends what was started, even if only the component was switched off before.
    const bool objectGone = !component.owner || !component.owner->active;
    if (objectGone && World::Exists())
        World::Current().GetScheduler().StopAllOf(&component);
    // OnDisable goes only to a component whose OnEnable was called.
    if (!component.running)
        return;
    component.running = false;
    World::Current().Leave(component);
    RunHook(component, "OnDisable", &Component::OnDisable);
}

void SceneObject::SetInScene(bool value) {
    inScene = value;
    for (const Ref<Transform>& child : transform->Children())
        child->Owner().SetInScene(value);
}

void SceneObject::Enter(Transform* parent) {
    const Ref<SceneObject> hold(this);
    if (parent) {
        transform->SetParent(parent, false);
        return;
    }
    // Must come before UpdateActive, which leaves anything outside the scene inactive.
    SetInScene(true);
    World::Current().AddRoot(this);
    UpdateActive(true);
}

Ref<SceneObject> SceneObject::CloneInto(CopyMap& map) const {
    auto copy = Ref<SceneObject>::Adopt(new SceneObject);
    copy->name = name;
    copy->id = id;
    copy->tag = tag;
    copy->layer = layer;
    copy->activeSelf = activeSelf;
    copy->part = part;
    // Remembers which copy stands for which original. Clone needs the pairs for both objects and
    // components.
    map[this] = copy.Raw();
    for (const Ref<Component>& component : components) {
        if (!component)
            continue;
        // For the transform, Add also sets copy->transform, which the links to the children below
        // rely on.
        const Ref<Component> twin = copy->Add(*component->type);
        twin->enabled = component->enabled;
        map[component.Raw()] = twin.Raw();
    }
    for (const Ref<Transform>& child : transform->Children()) {
        if (!child)
            continue;
        const Ref<SceneObject> below = child->Owner().CloneInto(map);
        below->transform->parent = copy->transform;
        // The reference holds the child object, not just its transform, and so keeps the child
        // once the local one is gone.
        copy->transform->children.push_back(Ref<Transform>::PartOf(below.Raw(), below->transform));
    }
    return copy;
}

Ref<SceneObject> SceneObject::Clone() const {
    CopyMap map;
    auto copy = CloneInto(map);
    // Fields are copied only now that the map is complete: earlier, a field could point to an
    // object of the branch that had no twin yet.
    for (const auto& [from, to] : map) {
        const auto* component = dynamic_cast<const Component*>(from);
        if (!component)
            continue;
        component->Table().Copy(static_cast<Component*>(to), component, map);
    }
    copy->Visit(true, [](const SceneObject& each) { // all are filled: they may look at each other
        for (const Ref<Component>& component : each.components)
            component->OnFieldsChanged();
        return true;
    });
    return copy;
}

void SceneObject::InjectAll(Container& container) {
    Visit(true, [&](const SceneObject& object) {
        for (std::size_t i = 0; i < object.components.size(); ++i) {
            const Ref<Component> component = object.components[i];
            try {
                component->Inject(container);
            } catch (...) {
                // Wake passes a helpless component by, so neither Awake nor OnEnable runs without
                // its dependencies. The remaining components are still injected.
                component->helpless = true;
                Guard("injecting " + component->type->name + " on " + object.Path(), [] { throw; });
            }
        }
        return true;
    });
}

void SceneObject::RunDestruction() {
    // The transform is let go at the end, so a second call finds nothing left to do.
    if (!transform)
        return;
    const Ref<SceneObject> hold(this);
    // Walks a copy, because each child erases itself from its parent's list as it goes.
    for (const Ref<Transform>& child : std::vector(transform->Children()))
        child->Owner().RunDestruction();
    // Cleared before Stop, which then also ends what the scheduler still runs for each component.
    active = false;
    for (std::size_t i = 0; i < components.size(); ++i) {
        const Ref<Component> component = components[i];
        Stop(*component);
        // A component that never woke gets no OnDestroy.
        if (component->awake)
            RunHook(*component, "OnDestroy", &Component::OnDestroy);
    }
    if (Transform* parent = transform->parent) {
        // Compares Raw, since Get and == give nothing for an object that is already marked dead.
        std::erase_if(parent->children, [&](const Ref<Transform>& t) { return t.Raw() == transform; });
        ++Transform::treeVersion;
    } else if (inScene) {
        World::Current().RemoveRoot(*this);
        std::erase(World::Current().kept, this); // else the next object at this address would outlive its scene
    }
    transform->parent = nullptr;
    transform->children.clear();
    // References between dead objects would keep them in memory for ever.
    for (const Ref<Component>& component : components) {
        component->Table().Clear(component.Raw());
        component->owner = nullptr;
    }
    transform = nullptr;
    components.resize(1); // the transform stays in memory with its object: lists of children refer to both as one
}

void SceneObject::MarkBranchDead() {
    // A dead object had its branch marked together with it, so there is no need to go down again.
    if (!IsAlive())
        return;
    MarkDead();
    for (const Ref<Component>& component : components)
        component.Raw()->MarkDead();
    for (const Ref<Transform>& child : transform->Children())
        child.Raw()->Owner().MarkBranchDead();
}

void SceneObject::Destroy() {
    if (!IsAlive())
        return;
    // Only queues the object; its hooks do not run here. The check above keeps it from being
    // queued twice.
    World::Current().dying.push_back(this);
    MarkBranchDead();
    if (transform && transform->parent)
        transform->parent->ChildrenChanged(); // a layout closes the gap at once
}

void SceneObject::DestroyAfter(float seconds) {
    // Keeps the memory until the time is up, so the callback can still ask whether the object was
    // destroyed earlier, and then does nothing.
    const Ref<SceneObject> self(this);
    World::Current().GetScheduler().After(nullptr, seconds, Clock::Scaled, Callback<>([self] {
                                              if (self)
                                                  self->Destroy();
                                          }));
}

void SceneObject::DestroyNow() {
    const Ref<SceneObject> hold(this);
    // Does nothing after an earlier Destroy, but the destruction that follows still runs, now
    // instead of later.
    MarkBranchDead();
    RunDestruction();
}

void SceneObject::DestroyComponent(Component& component) {
    if (!component.IsAlive())
        return;
    World::Current().dyingComponents.push_back(&component);
    component.MarkDead();
}

void SceneObject::KeepAcrossScenes() {
    transform->SetParent(nullptr);
    World::Current().kept.push_back(this);
}

}
