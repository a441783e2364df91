#pragma once
#include "engine/ui/ScrollView.h"
#include "game/foundation/device/FrameRateControl.h"

namespace kivo {

// Beside a scroll view: keeps the rate high while its content moves.
class ScrollRectFrameRate : public KivoBehaviour {
public:
    static constexpr float POS_CHANGE_TRESHOLD = 0.5f;
    void Inject(Container& c) override { c(frameRateControl); }
    void Start() override;

private:
    void OnScrolled();

    IFrameRateControl* frameRateControl = nullptr;
    Ref<ScrollView> scrollRect;
    Vec2 lastContentPos{0, 0};
};

}
