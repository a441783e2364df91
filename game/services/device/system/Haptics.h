#pragma once
#include "engine/core/Container.h"
#include "game/foundation/device/HapticFeedback.h"

namespace kivo {

class SettingsService;

// Short vibrations, if the player wants them.
class HapticFeedbackUniversal : public IHapticFeedback {
public:
    void Inject(Container& c);
    void Vibrate(ImpactFeedbackStyle style) override;
    void SelectionChanged() override { Vibrate(100, 25); }

private:
    void Vibrate(int milliseconds, int amplitude) const;
    SettingsService* settings = nullptr;
};

struct HapticFeedbackAndroid {
    static void Vibrate(int milliseconds, int amplitude); // 1 to 255, else the device's usual strength
    static int AndroidVersion();                          // 0 on other systems
};

}
