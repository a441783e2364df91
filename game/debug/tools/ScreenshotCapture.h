#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Control+Shift+1 writes a picture of the game, enlarged to up to 4000 pixels in height.
class ScreenshotCapture : public Tickable {
public:
    static constexpr const char* TargetPath = "target/screenshots";
    void Tick() override;

private:
    std::optional<std::pair<int, int>> windowSize; // while the screen is enlarged: one frame lays it out
};

}
