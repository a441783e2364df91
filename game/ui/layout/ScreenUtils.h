#pragma once
#include "engine/core/Math.h"

namespace kivo {

// Between pixels and sizes that can be felt.
class ScreenUtils {
public:
    static constexpr float TargetDPI = 360;

    static float DevicePixelsToScreenPointsX(float pixels);
    static float DevicePixelsToScreenPointsY(float pixels) { return DevicePixelsToScreenPointsX(pixels); }
    // The picture is always drawn at the display's own resolution.
    static float ScreenPointsToDevicePixelsX(float pixels) { return pixels; }
    static float ScreenPointsToDevicePixelsY(float pixels) { return pixels; }

    static float GetDPI(); // measured once
    // What the display says of itself across and upwards, or else the engine; 150 where neither can be true.
    static float SensibleDPI(Vec2 display, float engine);

    static float PixelsToInches(float pixels);
    static Vec2 ScreenSizeInInches();
    static float InchesToPixels(float inches) { return GetDPI() * inches; }
    static float CentimetersToPixels(float centimeters) { return centimeters * 0.393701f * GetDPI(); }
    static Vec2 CentimetersToPixels(Vec2 centimeters) {
        return {CentimetersToPixels(centimeters.x), CentimetersToPixels(centimeters.y)};
    }
};

}
