/*
 * Works out the display's density and converts pixels with it.
 */
#include "game/ui/layout/ScreenUtils.h"
#include "engine/draw/Screen.h"

namespace kivo {

float ScreenUtils::DevicePixelsToScreenPointsX(float pixels) {
    // The factor stops at 1: at 720 dpi 100 pixels become 50 points, at 180 dpi they stay 100.
    return std::min(TargetDPI / Screen::Dpi(), 1.0f) * pixels;
}

float ScreenUtils::SensibleDPI(Vec2 display, float engine) {
    float dpi = (display.x + display.y) * 0.5f;
    // An average of 1 or less counts as no answer from the display.
    if (dpi <= 1)
        dpi = engine;
    return dpi < 25 || dpi > 1000 ? 150 : dpi;
}

float ScreenUtils::GetDPI() {
    static const float dpi = SensibleDPI(Vec2(Screen::Dpi()), Screen::Dpi());
    return dpi;
}

float ScreenUtils::PixelsToInches(float pixels) {
    return pixels / GetDPI();
}

Vec2 ScreenUtils::ScreenSizeInInches() {
    return {PixelsToInches(static_cast<float>(Screen::Width())), PixelsToInches(static_cast<float>(Screen::Height()))};
}

}
