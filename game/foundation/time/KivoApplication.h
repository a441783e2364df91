#pragma once
#include "engine/core/Culture.h"
#include "engine/phone/Device.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Remembers whether the program was ever in the background.
class KivoApplication : public KivoBehaviour {
public:
    // From then on true, but for the first two frames after each return.
    bool WentBackFromBackground() const { return wasPaused && Time::Frame() - unpauseFrame > 2; }

    // Numbers and dates that players read follow the device's language, and short dates its country, too.
    void Awake() override { Culture::SetCurrent(Culture::OfLocale(Device::Current().locale)); }
    void OnApplicationPause(bool paused) override {
        if (paused)
            wasPaused = true;
        else
            unpauseFrame = Time::Frame();
    }

private:
    bool wasPaused = false;
    std::int64_t unpauseFrame = 0;
};

}
