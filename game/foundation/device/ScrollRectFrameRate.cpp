/*
 * Asks for short bursts of the high frame rate when the content of a scroll view has moved far
 * enough since the last change.
 */
#include "game/foundation/device/ScrollRectFrameRate.h"

namespace kivo {

KIVO_COMPONENT(ScrollRectFrameRate)

void ScrollRectFrameRate::Start() {
    scrollRect = GetComponent<ScrollView>();
    lastContentPos = scrollRect->Content()->AnchoredPosition();
    scrollRect->OnChanged(this, &ScrollRectFrameRate::OnScrolled);
}

void ScrollRectFrameRate::OnScrolled() {
    constexpr float burst = 0.1f;
    const Vec2 position = scrollRect->Content()->AnchoredPosition();
    // Stores the new position after small moves too, so steps of 0.4 never add up to a burst.
    const Vec2 way = glm::abs(position - std::exchange(lastContentPos, position));
    if (std::max(way.x, way.y) >= POS_CHANGE_TRESHOLD)
        frameRateControl->BurstToHighFPS(burst);
}

}
