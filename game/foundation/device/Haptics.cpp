/*
 * Turns a feedback style into a duration and an amplitude for Android's vibrator. The call with a
 * style picks the numbers, the private overload asks the player's setting, and the static one
 * checks platform and vibrator before it calls the device.
 */
#include "game/foundation/device/Haptics.h"

#include "engine/phone/Device.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/SettingsService.h"

namespace kivo {

void HapticFeedbackUniversal::Inject(Container& c) {
    c(settings);
}

void HapticFeedbackUniversal::Vibrate(ImpactFeedbackStyle style) {
    switch (style) {
    case ImpactFeedbackStyle::Heavy:
        return Vibrate(100, 255);
    case ImpactFeedbackStyle::Light:
        return Vibrate(100, 15);
    case ImpactFeedbackStyle::Rigid:
        return Vibrate(70, 150);
    case ImpactFeedbackStyle::Soft:
        return Vibrate(100, 10);
    // Medium has no case of its own and lands here.
    default:
        return Vibrate(100, 120);
    }
}

void HapticFeedbackUniversal::Vibrate(int milliseconds, int amplitude) const {
    if (settings->HapticFeedbackEnabled())
        HapticFeedbackAndroid::Vibrate(milliseconds, amplitude);
}

void HapticFeedbackAndroid::Vibrate(int milliseconds, int amplitude) {
    constexpr int usualAmplitude = 128, firstWithAmplitudes = 26;
    if (Device::Current().platform != Platform::Android || !Device::HasVibrator())
        return;
    // With Android level 25, a request for (100, 255) vibrates at 128; from level 26 on it keeps
    // 255.
    const bool obeyed = AndroidVersion() >= firstWithAmplitudes && amplitude >= 1 && amplitude <= 255;
    Guard("Failed to vibrate android", [&] { Device::Vibrate(milliseconds, obeyed ? amplitude : usualAmplitude); });
}

int HapticFeedbackAndroid::AndroidVersion() {
    if (Device::Current().platform != Platform::Android)
        return 0;
    const std::string system = Device::Current().OperatingSystem();
    const std::size_t mark = system.find("API-");
    // Reads the two characters after the mark, so "API-33" gives 33. Without a number the level is
    // 0, which selects the usual amplitude.
    const auto level = mark == system.npos ? std::nullopt : ParseNumber<int>(system.substr(mark + 4, 2));
    if (!level)
        LogUtil::LogError("Failed to get AndroidVersion");
    return level.value_or(0);
}

}
