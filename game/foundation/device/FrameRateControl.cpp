/*
 * Switches the target frame rate between a low and a high value. A burst raises the rate and sets
 * a countdown, which Tick runs down in unscaled time until the low rate returns.
 * TouchFrameRateController asks for a burst in every frame with a press or touch.
 */
#include "game/foundation/device/FrameRateControl.h"
#include "engine/core/Time.h"
#include "engine/phone/Device.h"
#include "game/foundation/device/KivoInput.h"

namespace kivo {

KIVO_COMPONENT(TouchFrameRateController)

void FrameRateControl::Apply() const {
    const Rates rates = overriding.value_or(config);
    const bool isBrowser = Device::Current().platform == Platform::Browser; // which sets its own pace
    Time::SetTargetFrameRate(isBrowser ? 0 : useHighFPS ? rates.high : rates.low);
}

void FrameRateControl::BurstToHighFPS(float duration) {
    // A shorter burst cannot cut a longer one: with 0.5 seconds left, a burst of 0.1 leaves 0.5.
    timeLeft = std::max(timeLeft, duration);
    useHighFPS = true;
    Apply();
}

void FrameRateControl::RevertToLowFPS() {
    useHighFPS = false;
    Apply();
}

void FrameRateControl::OverrideConfig(int lowFPS, int highFPS) {
    overriding = {lowFPS, highFPS};
    Apply();
}
void FrameRateControl::RevertToDefaultConfig() {
    overriding.reset();
    Apply();
}

void FrameRateControl::Tick() {
    if (!useHighFPS || (timeLeft -= Time::UnscaledDelta()) >= 0)
        return;
    timeLeft = 0;
    RevertToLowFPS();
}

void TouchFrameRateController::Update() {
    if (KivoInput::GetMouseButton(0) || KivoInput::touchCount() > 0)
        frameRateControl->BurstToHighFPS(BACK_TO_LOW_COOLDOWN);
}

}
