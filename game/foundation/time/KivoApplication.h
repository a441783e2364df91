#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Remembers whether the program was ever in the background.
class KivoApplication : public KivoBehaviour {
public:
    // From then on true, but for the first two frames after each return.
    bool WentBackFromBackground() const { return wasPaused && Time::Frame() - unpauseFrame > 2; }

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
