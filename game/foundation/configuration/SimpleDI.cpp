/*
 * Keeps ready-made objects in a list of types, each with its own list of bindings, and searches
 * both from the front. Lookups compare the exact type first and then the id, where one is asked
 * for. The container's start, frame and end are handed on by walking a copy of the bindings, so an
 * object may bind others from within a hook.
 */
#include "game/foundation/configuration/SimpleDI.h"
#include "engine/core/Log.h"
#include "engine/core/TypeText.h"

namespace kivo {

// A base class isn't found unless the object was bound under it too. The pointer holds until the
// next Bind, which may move the lists.
const std::vector<SimpleDI::BindingInfo>* SimpleDI::BindingsOf(const std::type_info& type) const {
    for (const auto& [bound, bindings] : bindingsByType)
        if (bound == type)
            return &bindings;
    return nullptr;
}

const SimpleDI::BindingInfo* SimpleDI::Find(const Id& id, const std::type_info& type) const {
    if (const auto* bindings = BindingsOf(type))
        for (const BindingInfo& info : *bindings)
            if (info.BindingId == id)
                return &info;
    return nullptr;
}

void SimpleDI::Bind(const std::type_info& type, void* object, BindingInfo info) {
    if (Find(info.BindingId, type))
        throw std::invalid_argument("Multiple use for id " + info.BindingId.value_or("") + " for binding of type " +
                                    TypeText(type));
    // The caller has cast the pointer to this very type; only so may Resolve cast it back from
    // void*.
    info.BindingObject = object;
    const auto same = [&](const auto& entry) { return entry.first == type; };
    auto entry = std::find_if(bindingsByType.begin(), bindingsByType.end(), same);
    if (entry == bindingsByType.end())
        entry = bindingsByType.insert(entry, {type, {}});
    entry->second.push_back(std::move(info));
}

void* SimpleDI::Resolve(const Id& id, const std::type_info& type) const {
    if (!BindingsOf(type))
        return nullptr;
    if (const BindingInfo* found = Find(id, type))
        return found->BindingObject;
    throw std::out_of_range("no binding of " + TypeText(type) + " has the id " + id.value_or("\"\""));
}

std::vector<std::pair<std::type_index, SimpleDI::BindingInfo>> SimpleDI::GetAllBindings() const {
    std::vector<std::pair<std::type_index, BindingInfo>> all;
    for (const auto& [type, bindings] : bindingsByType)
        for (const BindingInfo& info : bindings)
            all.emplace_back(type, info);
    return all;
}

void SimpleDI::Initialize() {
    didContainerInitialize = true;
    for (const auto& [type, info] : GetAllBindings())
        Guard("initialising a bound object", [&info = info, this] {
            // Each object is injected just before its own Initialize, so this loop hasn't yet
            // reached those bound later.
            info.inject(container);
            if (info.initializable)
                info.initializable->Initialize();
        });
}
void SimpleDI::Tick() {
    for (const auto& [type, info] : GetAllBindings())
        if (info.tickable)
            Guard("a bound object's frame", [&info = info] { info.tickable->Tick(); });
}
void SimpleDI::Dispose() {
    for (const auto& [type, info] : GetAllBindings())
        if (info.disposable)
            Guard("disposing of a bound object", [&info = info] { info.disposable->Dispose(); });
}

}
