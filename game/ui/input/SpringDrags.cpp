/*
 * Polls the spring on every update and remembers its own switching off, so that only this is
 * undone.
 */
#include "game/ui/input/SpringDrags.h"

namespace kivo {

KIVO_COMPONENT(DisableClickOnDrag)
KIVO_COMPONENT(DisableSpringOnDrag)

void DisableClickOnDrag::Update() {
    const Ref<Button> button = GetComponent<Button>();
    // Both sides are squared: at 100, a distance of 120 compares 14400 with 10000.
    const bool away = GetComponent<SimpleSpring>()->getSqrDistance() > Treshold * Treshold;
    if (away && button->IsSelfInteractable()) {
        button->SetInteractable(false);
        disabledByDrag = true;
    } else if (!away && std::exchange(disabledByDrag, false))
        button->SetInteractable(true); // what others switched off stays off
}

}
