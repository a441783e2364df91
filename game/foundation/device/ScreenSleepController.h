/*
 * Counts requests to keep the display awake and tells the window whether one is left. The
 * component adds a request in Start and takes it back in OnDestroy.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Window.h"

namespace kivo {

// The screen stays awake while anybody wants it.
class ScreenSleepController {
public:
    void IncreaseWakeCount() { Set(currentWakeCount + 1); }
    // Stops at zero, so that a surplus decrease cannot cancel a later increase.
    void DecreaseWakeCount() { Set(std::max(0, currentWakeCount - 1)); }

private:
    void Set(int count) {
        currentWakeCount = count;
        Window::KeepDisplayAwake(count > 0);
    }
    int currentWakeCount = 0;
};

// Stands in scenes in which people think for long.
class ScreenSleepKeepAwakeBehavior : public Component {
public:
    void Inject(Container& c) override { c(screenSleepController); }
    void Start() override {
        screenSleepController->IncreaseWakeCount();
        counted = true;
    }
    void OnDestroy() override {
        // If it is destroyed before Start, a decrease would take away somebody else's request.
        if (counted)
            screenSleepController->DecreaseWakeCount();
    }

private:
    ScreenSleepController* screenSleepController = nullptr;
    bool counted = false;
};

}
