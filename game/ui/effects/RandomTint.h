#pragma once
#include "engine/draw/Particles.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Gives the particles beside it one of several colours, another one each time: no two fireworks are the same.
class RandomTint : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("colors", colors).Required(); }
    void Awake() override;

private:
    std::vector<Color> colors;
};

}
