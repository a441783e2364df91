#pragma once
#include "engine/core/Input.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Slow motion and fast forward for developers. A held Control key plays at the usual speed.
class SimTimeManager : public KivoBehaviour {
public:
    float TimeScaleUsesF5ToSet1() const { return Input::IsControlDown() ? 1 : _timeScale; }
    void Slowdown() { Choose(std::max(_timeScale / 2, 0.03f)); }
    void Speedup() { Choose(std::min(_timeScale * 2, 10.0f)); }
    void SetDefault() { // and leaves the clock to others
        _timeScale = 1;
        _anyChangeMade = false;
        UpdateNow();
    }
    void UpdateNow() const { Time::SetScale(TimeScaleUsesF5ToSet1()); }
    void Update() override {
        if (_anyChangeMade)
            UpdateNow();
    }

private:
    void Choose(float scale) {
        _timeScale = scale;
        _anyChangeMade = true;
    }

    float _timeScale = 1;
    bool _anyChangeMade = false;
};

}
