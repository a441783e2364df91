#pragma once
#include "engine/phone/Device.h"
#include "engine/ui/InputModule.h"

namespace kivo {

// Fingers, mouse and keys in the game's scenes. Where another program has the keyboard, a desktop's screens stand
// still; a phone's go on.
class KivoStandaloneInputModule : public StandaloneInputModule {
protected:
    bool ShouldIgnoreEventsOnNoFocus() const override {
        const Platform platform = Device::Current().platform;
        return platform != Platform::Browser && !Device::Current().IsMobilePlatform();
    }
};

}
