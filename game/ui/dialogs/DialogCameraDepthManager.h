#pragma once
#include <vector>

namespace kivo {

// Gives every dialog's camera a depth above all those in use. One for the whole program.
class DialogCameraDepthManager {
public:
    void Injected() { depths.push_back(depthStartingPoint); }
    float RequestDepth();
    void ReleaseDepth(float depth); // one that isn't in use changes nothing

private:
    float depthStartingPoint = 20;
    std::vector<float> depths; // as handed out
};

}
