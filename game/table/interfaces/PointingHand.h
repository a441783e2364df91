#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Math.h"

namespace kivo {

class Camera;

// The hand that shows the player a move. The tutorial has it; it works in points of the window.
class IPointingHand {
public:
    struct DragDrop {
        Vec3 from, to;
    };
    virtual ~IPointingHand() = default;
    virtual void PlayDragDrop(std::vector<DragDrop> moves, Camera* camera) = 0; // over and over, seen by this camera
    virtual void Stop() = 0;                                                    // it fades
};

}
