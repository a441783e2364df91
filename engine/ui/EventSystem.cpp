/*
 * Picks the input module that runs each frame, keeps the selected object and finds the graphics
 * under a point. Enabled systems stand in a shared list whose front one is current; the others
 * return early from Process. Hits are searched canvas by canvas in an order computed anew for each
 * query. The chosen module stays until another asks to take over or it is disabled.
 */
#include "engine/ui/EventSystem.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InputModule.h"

namespace kivo {

KIVO_COMPONENT(EventSystem)

void EventSystem::Describe(Fields& f) {
    f("firstSelected", firstSelected)("sendNavigationEvents", sendNavigationEvents)("dragThreshold", dragThreshold);
}

void EventSystem::OnEnable() {
    all.push_back(this);
    if (all.size() > 1)
        Log::Warning(
            "There are " + std::to_string(all.size()) +
            " event systems in the scene. Please ensure there is always exactly one event system in the scene");
    // Hooked once for good: enabling again must not make Process run twice a frame, and while
    // disabled it returns at once.
    if (!std::exchange(hooked, true))
        World::Current().Hook(Phase::Input, Callback<>(this, &EventSystem::Process));
}

void EventSystem::OnDisable() {
    std::erase(all, this);
    if (module)
        module->DeactivateModule();
    module = nullptr;
}

Ref<EventSystem> EventSystem::Current() {
    return all.empty() ? nullptr : all.front();
}

void EventSystem::MakeCurrent() {
    // Moves this one to the front and keeps the order of the rest: A, B, C becomes C, A, B. A
    // disabled system isn't in the list, so nothing happens.
    if (const auto own = std::find(all.begin(), all.end(), this); own != all.end())
        std::rotate(all.begin(), own, own + 1);
}

bool EventSystem::HasFocus() const {
    return World::Current().HasFocus();
}

float EventSystem::DragThreshold() const {
    constexpr float inches = 1.0f / 15;
    // A fifteenth of an inch, but at least 6 pixels: 10 at 150 dpi, 6 at 72.
    return dragThreshold > 0 ? static_cast<float>(dragThreshold) : std::max(6.0f, Screen::Dpi() * inches);
}

void EventSystem::SetSelected(const Ref<SceneObject>& object) {
    // Handlers that select something while being told of a change are ignored, which keeps the two
    // events from nesting.
    if (selecting || object == selected)
        return;
    selecting = true;
    EventData event;
    // The exchange happens before the call, so Selected already answers the new object during
    // OnDeselect. A null object just deselects.
    Events::Send(std::exchange(selected, object), &DeselectHandler::OnDeselect, event);
    Events::Send(selected, &SelectHandler::OnSelect, event);
    selecting = false;
}

// Which canvas lies above which: overlays above cameras, later ones above earlier ones.
static const std::vector<Canvas*>& FromTop() {
    // The next call refills this same vector, so nothing that asks for hits may run while it is
    // being walked.
    static std::vector<Canvas*> sorted; // reused
    static std::vector<std::pair<std::array<float, 3>, int>> keys;
    keys.clear();
    const auto& all = Canvas::All();
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i]->StandsAlone() && all[i]->interactive) {
            const Ref<Camera> eye = all[i]->EventCamera();
            float distance = 0;
            if (eye && all[i]->Root().mode == CanvasMode::World)
                distance = glm::distance(eye->GetTransform().Position(), all[i]->GetTransform().Position());
            // Sorted from greatest to least: camera depth first, where overlays get a huge one,
            // then sorting order, then nearness. Distance is negated, so a world canvas 5 away
            // comes before one 8 away. The index settles ties in favour of the later canvas.
            keys.push_back(
                {{eye ? eye->depth : 1e9f, static_cast<float>(all[i]->sortingOrder), -distance}, static_cast<int>(i)});
        }
    std::sort(keys.begin(), keys.end(), std::greater<>());
    sorted.clear();
    for (const auto& key : keys)
        sorted.push_back(all[static_cast<std::size_t>(key.second)]);
    return sorted;
}

UIHit EventSystem::HitAt(Vec2 screen) {
    UIHit hit;
    hit.screen = screen;
    for (Canvas* canvas : FromTop()) {
        // Answering false ends the walk at the first graphic; HitsAt answers true to get them all.
        const std::function<bool(Graphic&)> take = [&hit](Graphic& graphic) {
            hit.object = &graphic.Owner();
            return false;
        };
        canvas->ForEachHit(screen, take);
        if (!hit.object)
            continue;
        hit.canvas = canvas;
        hit.camera = canvas->EventCamera();
        break;
    }
    return hit;
}

std::vector<UIHit> EventSystem::HitsAt(Vec2 screen) {
    std::vector<UIHit> hits;
    for (Canvas* canvas : FromTop())
        canvas->ForEachHit(screen, [&](Graphic& graphic) {
            hits.push_back({&graphic.Owner(), canvas, canvas->EventCamera(), screen});
            return true;
        });
    return hits;
}

bool EventSystem::IsPointerOverUI() {
    return static_cast<bool>(HitAt(Input::PointerPosition()).object);
}

void EventSystem::Process() {
    if (!IsActiveAndEnabled() || Current() != this)
        return;
    const auto& components = Owner().Components();
    InputModule *wanted = nullptr, *possible = nullptr;
    for (std::size_t i = 0; i < components.size(); ++i) {
        auto* each = dynamic_cast<InputModule*>(components[i].Get());
        if (!each || !each->IsActiveAndEnabled())
            continue;
        // Called on every enabled module, also those not running, before they are asked whether
        // they want to take over.
        each->UpdateModule();
        if (!each->IsModuleSupported())
            continue;
        // The first supported module is the fallback for when none asks and none is running.
        possible = possible ? possible : each;
        if (!wanted && each->ShouldActivateModule())
            wanted = each;
    }
    // Without a request the running module stays, even if an earlier component would be possible
    // too.
    if (!wanted)
        wanted = module && module->IsActiveAndEnabled() ? module.Get() : possible;
    if (module != wanted) {
        if (module)
            module->DeactivateModule();
        module = wanted;
        if (module)
            module->ActivateModule();
    }
    // A local reference, because what the module sends out may disable this system, and OnDisable
    // clears the member.
    if (const Ref<InputModule> running = module)
        running->Process();
}

}
