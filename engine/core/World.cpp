/*
 * Runs the frame and owns what lives in it. Step fixes the order: waiting main-thread work and
 * input, starts, updates, routines, late updates, layout, drawing, and only then destruction.
 * Components enter through Join and go through Leave; new ones wait in starting until RunStarts
 * calls them once and puts them on the update lists. Since hooks may enable, disable, create or
 * destroy things during a pass, the component passes go by index, hold a Ref while a hook runs,
 * and settle holes and queues afterwards.
 */
#include "engine/core/World.h"
#include "engine/core/Input.h"
#include "engine/core/MainThread.h"
#include "engine/core/Time.h"

namespace kivo {

static World* current = nullptr;

// EndOfFrame must stay the last Phase, because the number of hook lists is taken from it.
World::World()
    : hooks(static_cast<std::size_t>(Phase::EndOfFrame) + 1) {
    if (current)
        throw std::logic_error("there is one World at a time");
    current = this;
    MainThread::Adopt();
}

World::~World() {
    // Goes over a copy, because RemoveRoot may shorten roots meanwhile. The pointer to this World
    // is cleared last, so OnDestroy hooks can still reach World::Current().
    for (const Ref<SceneObject>& root : std::vector(roots))
        root->DestroyNow();
    FlushDestroyed();
    scheduler.Clear();
    MainThread::Close();
    current = nullptr;
}

World& World::Current() {
    if (!current)
        throw std::logic_error("there is no World");
    return *current;
}
bool World::Exists() {
    return current != nullptr;
}

void World::Hook(Phase phase, Callback<> action) {
    hooks[static_cast<std::size_t>(phase)].push_back(std::move(action));
}
void World::AfterThisFrame(Callback<> action) {
    onceAtEnd.push_back(std::move(action));
}

void World::Run(Phase phase) {
    auto& list = hooks[static_cast<std::size_t>(phase)];
    // A hook added to this phase while it runs has its turn in the same frame; the deque keeps the
    // running one in place when it grows. Dead hooks go only afterwards, so no index shifts.
    for (std::size_t i = 0; i < list.size(); ++i)
        list[i].Run("frame hook");
    std::erase_if(list, [](const Callback<>& hook) { return !hook.IsAlive(); });
}

void World::Step(float realDelta) {
    Time::BeginFrame(realDelta);
    MainThread::RunPending();
    Input::BeginFrame();
    Run(Phase::Input);
    RunStarts();
    RunUpdates(updating, &Component::updateSlot, &Component::wantsUpdate, &Component::Update, "Update");
    Run(Phase::Tick);
    scheduler.Step();
    Run(Phase::Motion);
    RunUpdates(lateUpdating, &Component::lateSlot, &Component::wantsLateUpdate, &Component::LateUpdate, "LateUpdate");
    Run(Phase::LateTick);
    ReportRects();
    Run(Phase::Layout);
    ReportRects();
    Run(Phase::Draw);
    scheduler.EndOfFrame();
    Run(Phase::EndOfFrame);
    FlushDestroyed();
    // Takes the list away first, so an action added by one of these waits for the next frame.
    for (const Callback<>& action : std::exchange(onceAtEnd, {}))
        action.Run("end of frame");
}

void World::RunStarts() {
    for (std::size_t i = 0; i < starting.size(); ++i) { // grows while starts create more
        const Ref<Component> component = starting[i];
        // One enabled twice before its first frame stands here twice, and the second entry is
        // skipped by started. A disabled one is dropped, and Join lists it again when it is
        // enabled.
        if (!component || component->started || !component->running)
            continue;
        // Set before the call, so a Start that throws isn't tried again, and Join treats the
        // component as started if Start turns it off and on.
        component->started = true;
        Guard("Start of " + component->type->name, [&] { component->Start(); });
        if (!component->running)
            continue;
        // In that case Join has already given it a slot, and a second entry would update it twice
        // a frame.
        if (component->wantsUpdate && component->updateSlot < 0) {
            component->updateSlot = static_cast<int>(updating.size());
            updating.push_back(component.Raw());
        }
        if (component->wantsLateUpdate && component->lateSlot < 0) {
            component->lateSlot = static_cast<int>(lateUpdating.size());
            lateUpdating.push_back(component.Raw());
        }
    }
    starting.clear();
}

void World::RunUpdates(std::vector<Component*>& list, int Component::*slot, bool Component::*wanted,
                       void (Component::*hook)(), const char* what) {
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (!list[i] || !list[i]->IsAlive())
            continue;
        const Ref<Component> component(list[i]);
        // Not through Guard as elsewhere: the text for the log is put together only when something
        // is thrown, not for each component in every frame.
        try {
            ((*component).*hook)();
        } catch (const std::exception& problem) {
            Log::Exception(problem, std::string(what) + " of " + component->type->name);
        }
        // A hole here means that Leave ran during the hook; the slot may by then point to a new
        // entry from Join, and must not be cleared.
        if (list[i] && !((*component).*wanted)) {
            (*component).*slot = -1;
            list[i] = nullptr;
        }
    }
    // Closes the holes and renumbers: [A, null, C] becomes [A, C] and C's slot goes from 2 to 1.
    // Slots are indices that Leave relies on.
    std::size_t kept = 0;
    for (Component* component : list)
        if (component) {
            component->*slot = static_cast<int>(kept);
            list[kept++] = component;
        }
    list.resize(kept);
}

void World::Join(Component& component) {
    if (component.type == &ComponentType::Of<RectTransform>())
        Queue(static_cast<RectTransform&>(component));
    if (!component.started) {
        starting.push_back(&component);
        return;
    }
    if (component.wantsUpdate) {
        component.updateSlot = static_cast<int>(updating.size());
        updating.push_back(&component);
    }
    if (component.wantsLateUpdate) {
        component.lateSlot = static_cast<int>(lateUpdating.size());
        lateUpdating.push_back(&component);
    }
}

void World::Leave(Component& component) {
    // Leaves a hole instead of erasing, which would shift the entries under a running RunUpdates
    // and make other slots wrong.
    if (component.updateSlot >= 0)
        updating[component.updateSlot] = nullptr;
    if (component.lateSlot >= 0)
        lateUpdating[component.lateSlot] = nullptr;
    component.updateSlot = component.lateSlot = -1;
}

void World::Queue(RectTransform& rect) {
    // The flag keeps a rectangle from being listed twice; ReportRects clears it before the hooks,
    // so that a change they make is queued again.
    if (std::exchange(rect.queued, true))
        return;
    changedRects.push_back(&rect);
}

void World::ReportRects() {
    constexpr std::size_t tooMany = 100'000; // rectangles that answer a change with a change, for ever
    for (std::size_t i = 0; i < changedRects.size() && i < tooMany; ++i) {
        const Ref<RectTransform> rect = changedRects[i];
        rect->queued = false;
        if (!rect || !rect->IsActiveAndEnabled())
            continue;
        const Vec2 size = rect->GetRect().size;
        if (size == rect->reportedSize)
            continue;
        rect->reportedSize = size;
        const auto& components = rect->Owner().Components();
        for (std::size_t k = 0; k < components.size(); ++k) {
            const Ref<Component> component = components[k];
            if (component && component->running)
                Guard("OnRectChanged", [&] { component->OnRectChanged(); });
        }
        if (!rect->Parent())
            continue;
        const Ref<SceneObject> above(&rect->Parent()->Owner());
        for (std::size_t k = 0; k < above->Components().size(); ++k) {
            const Ref<Component> component = above->Components()[k];
            if (component && component->running)
                Guard("OnChildRectChanged", [&] { component->OnChildRectChanged(*rect); });
        }
    }
    changedRects.clear();
}

void World::FlushDestroyed() {
    // Rounds go on because OnDestroy may destroy more; each batch is taken away before its hooks
    // run.
    while (!dying.empty() || !dyingComponents.empty()) {
        for (const Ref<Component>& component : std::exchange(dyingComponents, {})) {
            SceneObject* owner = component->owner;
            if (!owner)
                continue;
            SceneObject::Stop(*component);
            scheduler.StopAllOf(component.Raw());
            if (component->awake)
                Guard("OnDestroy of " + component->type->name, [&] { component->OnDestroy(); });
            component->Table().Clear(component.Raw());
            component->owner = nullptr;
            std::erase_if(owner->components, [&](const Ref<Component>& c) { return c.Raw() == component.Raw(); });
            ++Transform::treeVersion;
        }
        for (const Ref<SceneObject>& object : std::exchange(dying, {}))
            object->RunDestruction();
    }
}

void World::AddRoot(const Ref<SceneObject>& object) {
    roots.push_back(object);
}
void World::RemoveRoot(const SceneObject& object) {
    std::erase_if(roots, [&](const Ref<SceneObject>& root) { return root.Raw() == &object; });
}

bool World::VisitAll(bool includeInactive, const std::function<bool(const SceneObject&)>& visitor) const {
    for (std::size_t i = 0; i < roots.size(); ++i)
        if (const Ref<SceneObject> root = roots[i]; !root->Visit(includeInactive, visitor))
            return false;
    return true;
}

void World::ClearScene() {
    for (const Ref<SceneObject>& root : std::vector(roots))
        if (std::find(kept.begin(), kept.end(), root.Raw()) == kept.end())
            root->Destroy();
    FlushDestroyed();
}

void World::ForEachComponent(const std::function<void(Component&)>& action) {
    VisitAll(false, [&](const SceneObject& object) {
        for (std::size_t i = 0; i < object.components.size(); ++i) {
            const Ref<Component> component = object.components[i];
            if (component && component->running)
                Guard("application hook", [&] { action(*component); });
        }
        return true;
    });
}

void World::Pause(bool value) {
    if (std::exchange(paused, value) == value)
        return;
    ForEachComponent([value](Component& component) { component.OnApplicationPause(value); });
}
void World::Quit() {
    ForEachComponent([](Component& component) { component.OnApplicationQuit(); });
}
void World::Focus(bool value) {
    // Hooks run only on a change: focused starts as true, so Focus(true) on a new World tells
    // nobody.
    if (std::exchange(focused, value) == value)
        return;
    ForEachComponent([value](Component& component) { component.OnApplicationFocus(value); });
}

}
