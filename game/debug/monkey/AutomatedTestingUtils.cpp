/*
 * Finds out which button a click at a screen point would reach, and clicks it by sending the
 * pointer events itself. The question is answered by the event system's own hit test, so a button
 * covered by something else doesn't count. IsButtonClickable asks it for several points of one
 * button, and the click by position asks it before it sends anything.
 */
#include "game/debug/monkey/AutomatedTestingUtils.h"

#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputModule.h"
#include "game/debug/console/DebugConsole.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

std::string AutomatedTestingUtils::ButtonStr(const Selectable& button) {
    const Ref<Text> text = button.GetComponentInChildren<Text>();
    return ObjectPathStr(button) + (text ? " - " + text->GetText() : "");
}

Ref<Selectable> AutomatedTestingUtils::GetClickableButtonUnderPos(Vec2 screen) {
    if (screen.x < 0 || screen.y < 0 || screen.x >= Screen::Width() || screen.y >= Screen::Height())
        return {}; // what slides in or out is covered by nothing out there
    const Ref<SceneObject> hit = EventSystem::HitAt(screen).object;
    const Ref<Selectable> button = hit ? hit->GetComponentInParent<Selectable>() : nullptr;
    // The hit may be a label or picture inside the button, hence the climb to the parents. Buttons
    // of the debug console are left out, so automated clicks can't operate it.
    if (!button || button->GetComponentInParent<DebugConsole>())
        return {};
    const Ref<EventSystem> events = EventSystem::Current();
    const auto* module = events ? dynamic_cast<StandaloneInputModule*>(events->Module().Get()) : nullptr;
    const bool isForbidden = module && module->OnFilterDrag && !module->OnFilterDrag(button->Owner()); // by a lesson
    return isForbidden ? nullptr : button;
}

bool AutomatedTestingUtils::IsButtonClickable(const Selectable& button) {
    const auto isAt = [&](Vec2 share) {
        // Compares addresses, since another button lying on top would also be a valid answer for
        // that point.
        return GetClickableButtonUnderPos(RectTransformUtils::GetRectScreenPosition(button.GetRect(), share)).Raw() ==
            &button;
    };
    constexpr int count = 8;
    constexpr Vec2 probes[count] = {{0.1f, 0.1f}, {0.9f, 0.9f}, {0.1f, 0.9f}, {0.9f, 0.1f},
                                    {0.5f, 0.1f}, {0.5f, 0.9f}, {0.1f, 0.5f}, {0.9f, 0.5f}};
    // The offset from first runs from 1 to 7, so the two probes always differ: first 6 and a draw
    // of 3 give (6 + 1 + 3) % 8 = 2.
    const int first = Random::Shared().Below(count), second = (first + 1 + Random::Shared().Below(count - 1)) % count;
    return isAt({0.5f, 0.5f}) || isAt(probes[first]) || isAt(probes[second]);
}

void AutomatedTestingUtils::SimulateButtonClick(const Ref<Selectable>& button, std::optional<Vec2> screen) {
    const Ref<SceneObject> object(&button->Owner());
    const Ref<EventSystem> events = EventSystem::Current();
    PointerEvent event;
    // Press and release share one position, so the click never looks like a drag. Without a given
    // point the button's anchor is used.
    event.position = event.pressPosition =
        screen ? *screen : RectTransformUtils::GetRectAnchorScreenPosition(button->GetTransform());
    event.hit = event.pressHit = EventSystem::HitAt(event.position);
    if (events)
        events->SetSelected(object);
    // Handlers get the events in the order of a real click, while the object is selected; the
    // selection is cleared only afterwards.
    Events::Send(object, &PointerDownHandler::OnPointerDown, event);
    Events::Send(object, &PointerUpHandler::OnPointerUp, event);
    Events::Send(object, &PointerClickHandler::OnPointerClick, event);
    if (events)
        events->SetSelected(nullptr);
}

bool AutomatedTestingUtils::SimulateButtonClick(Vec2 screen) {
    const Ref<Selectable> button = GetClickableButtonUnderPos(screen);
    if (button)
        SimulateButtonClick(button, screen);
    return static_cast<bool>(button);
}

}
