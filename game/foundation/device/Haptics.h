#pragma once
#include "engine/core/Container.h"
#include "engine/core/Enum.h"

namespace kivo {

class SettingsService;

KIVO_ENUM(ImpactFeedbackStyle, Heavy, Medium, Light, Rigid, Soft)

// Short vibrations, if the player wants them.
class HapticFeedbackUniversal {
public:
    void Inject(Container& c);
    void Vibrate(ImpactFeedbackStyle style);
    void SelectionChanged() { Vibrate(100, 25); } // a short tick

private:
    void Vibrate(int milliseconds, int amplitude) const;
    SettingsService* settings = nullptr;
};

struct HapticFeedbackAndroid {
    static void Vibrate(int milliseconds, int amplitude); // 1 to 255, else the device's usual strength
    static int AndroidVersion();                          // 0 on other systems
};

}
