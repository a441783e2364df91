#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Draws slowly, and quickly only while something moves: whoever moves something announces for how long.
class IFrameRateControl {
public:
    virtual ~IFrameRateControl() = default;
    virtual int ConfigLowFPS() const = 0;
    virtual int ConfigHighFPS() const = 0;
    virtual float HighFpsTimeLeft() const = 0;
    virtual void BurstToHighFPS(float duration) = 0; // real seconds; of several bursts the longest counts
    virtual void RevertToLowFPS() = 0;
    virtual void SetConfig(int lowFPS, int highFPS) = 0;      // counts from the next change of rate
    virtual void OverrideConfig(int lowFPS, int highFPS) = 0; // counts at once
    virtual void RevertToDefaultConfig() = 0;
};

class FrameRateControl : public IFrameRateControl, public Initializable, public Tickable {
public:
    using Implements = Interfaces<IFrameRateControl>;

    int ConfigLowFPS() const override { return config.low; }
    int ConfigHighFPS() const override { return config.high; }
    float HighFpsTimeLeft() const override { return timeLeft; }
    void BurstToHighFPS(float duration) override;
    void RevertToLowFPS() override;
    void SetConfig(int lowFPS, int highFPS) override { config = {lowFPS, highFPS}; }
    void OverrideConfig(int lowFPS, int highFPS) override;
    void RevertToDefaultConfig() override;

    void Initialize() override { Apply(); }
    void Tick() override;

private:
    struct Rates {
        int low, high;
    };
    void Apply() const;

    Rates config{30, 60};
    std::optional<Rates> overriding;
    bool useHighFPS = false;
    float timeLeft = 0;
};

// Every frame with a press or touch keeps the rate high for a while.
class TouchFrameRateController : public KivoBehaviour {
public:
    static constexpr float BACK_TO_LOW_COOLDOWN = 0.7f;
    void Inject(Container& c) override { c(frameRateControl); }
    void Update() override;

private:
    IFrameRateControl* frameRateControl = nullptr;
};

}
