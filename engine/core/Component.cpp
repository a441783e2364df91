/*
 * Keeps the registry of component kinds by name, and carries out what a component passes on to its
 * owner or to the scheduler of the current world. KIVO_COMPONENT fills the registry during static
 * initialisation, and lookups read it later. The field table of a kind is built on first demand
 * from a sample component. Enabling combines the component's own flag with the state of its owner,
 * which is null while it isn't attached.
 */
#include "engine/core/TypeText.h"
#include "engine/core/World.h"

#include <map>

namespace kivo {

namespace {

// A local static exists from its first use on. Registrations run in the static initialisers of
// many source files, whose order isn't fixed, so a global map might not be built yet.
std::map<std::string, const ComponentType*, std::less<>>& Registry() {
    static std::map<std::string, const ComponentType*, std::less<>> registry;
    return registry;
}

}

std::string ComponentType::TypeNameOf(const std::type_info& type) {
    const std::string full = TypeText(type);
    // The last colon is the cut: in "kivo::Door" it is at 5, so substr(6) leaves "Door".
    const auto colon = full.rfind(':');
    return colon == std::string::npos ? full : full.substr(colon + 1);
}

void ComponentType::Register(const char* name, const ComponentType& type) {
    // emplace keeps the first entry, so a second type of the same name is logged and can't be
    // found by that name.
    if (!Registry().emplace(name, &type).second)
        Log::Error(std::string("two components are called ") + name);
}

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentType::All() {
    std::vector<const ComponentType*> all;
    for (const auto& [name, type] : Registry())
        all.push_back(type);
    return all;
}

const FieldTable& ComponentType::Fields() const {
    // The sample has no owner, so a Describe that calls Owner() throws here.
    if (!table) {
        const Ref<Component> sample = create();
        table =
            std::make_unique<FieldTable>(FieldTable::Take(sample.Raw(), [&](kivo::Fields& f) { sample->Describe(f); }));
    }
    return *table;
}

const FieldTable& Component::Table() const {
    return type->Fields();
}

SceneObject& Component::Owner() const {
    if (!owner)
        throw NullReference(typeid(*this));
    return *owner;
}
Transform& Component::GetTransform() const {
    return Owner().GetTransform();
}
RectTransform& Component::GetRect() const {
    return Owner().GetRect();
}
const std::string& Component::Name() const {
    return Owner().Name();
}
void Component::SetActive(bool active) const {
    Owner().SetActive(active);
}

bool Component::IsActiveAndEnabled() const {
    return IsAlive() && enabled && owner && owner->IsActive();
}

void Component::SetEnabled(bool value) {
    if (enabled == value)
        return;
    enabled = value;
    // While the object is inactive or Awake hasn't run, only the flag changes and no hook is
    // called.
    if (!owner || !owner->IsActive() || !awake)
        return;
    if (value)
        SceneObject::Wake(*this);
    else
        SceneObject::Stop(*this);
}

void Component::Update() {
    wantsUpdate = false;
}
void Component::LateUpdate() {
    wantsLateUpdate = false;
}

static Scheduler& TheScheduler() {
    return World::Current().GetScheduler();
}

DelayedCall Component::RunAfter(float seconds, Callback<> action) {
    return TheScheduler().After(this, seconds, Clock::Scaled, std::move(action));
}
DelayedCall Component::RunAfterRealTime(float seconds, Callback<> action) {
    return TheScheduler().After(this, seconds, Clock::Real, std::move(action));
}
DelayedCall Component::RunAfterFrames(int frames, Callback<> action) {
    return TheScheduler().AfterFrames(this, frames, std::move(action));
}
DelayedCall Component::RunAtEndOfFrame(Callback<> action) {
    return TheScheduler().AtEndOfFrame(this, std::move(action));
}
RoutineHandle Component::StartRoutine(Routine routine) {
    return TheScheduler().Start(this, std::move(routine));
}
void Component::StopRoutines() {
    TheScheduler().StopAllOf(this);
}

}
