#pragma once
#include "engine/ui/Button.h"
#include "game/ui/motion/SimpleSpring.h"

namespace kivo {

// Things on a spring that can be dragged aside.

// A button that can't be clicked while its spring is stretched.
class DisableClickOnDrag : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Treshold", Treshold); }
    void Update() override;

private:
    float Treshold = 100; // units from where it rests
    bool disabledByDrag = false;
};

// The spring lets go while a finger holds the thing.
class DisableSpringOnDrag : public KivoBehaviour, public BeginDragHandler, public EndDragHandler {
public:
    void OnBeginDrag(PointerEvent&) override { GetComponent<SimpleSpring>()->SetSpringActive(false); }
    void OnEndDrag(PointerEvent&) override { GetComponent<SimpleSpring>()->SetSpringActive(true); }
};

}
