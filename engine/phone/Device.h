#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Math.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace kivo {

// The system the program behaves for. On a desktop it is a choice, so that the phone's roads can be walked here.
KIVO_ENUM(Platform, Android, iOS, Browser, Windows, MacOS, Other)
// Which way the device is held. A notch lies at the screen's top in Portrait and on its left in LandscapeLeft.
KIVO_ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation)
KIVO_ENUM(Reachability, NotReachable, CarrierNetwork, LocalNetwork)

// What the device says about itself. Everything may be changed before it is asked for: by arguments, settings, tests.
struct Device {
    static Device& Current();

    Platform platform = Platform::Android;
    bool SetPlatform(std::string_view name); // "ios", "Android", …; false, with a warning, for an unknown one
    bool IsMobilePlatform() const { return platform == Platform::Android || platform == Platform::iOS; }

    bool isEditor = false;
    bool isDebugBuild;

    std::string applicationVersion = "1.0.0";
    std::string packageId = "com.kivo.game";
    std::string productName = "Kivo";

    int androidApiLevel = 32;            // 33 and above show notifications in their simple form
    std::string OperatingSystem() const; // "Android OS 12 / API-32 (…)" on Android
    std::string model = "Kivo Desktop Phone";
    std::string locale;   // the user's: "en_GB"
    std::string language; // its first two letters
    std::string advertisingId = "00000000-0000-0000-0000-000000000000";
    int memoryMegabytes; // of the machine
    static std::int64_t UsedMemoryBytes();

    // Strength from 1 to 255. A desktop can't: its log tells what would be felt.
    static void Vibrate(int milliseconds, int strength);
    static constexpr bool HasVibrator() { return true; }

    ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;
    Reachability reachability = Reachability::LocalNetwork;

    // Motion sensors, moved by whoever reads the mouse. At rest the device stands upright.
    Vec3 acceleration{0, -1, 0};
    Vec3 rotationRate{0, 0, 0};

    Device();
};

}
