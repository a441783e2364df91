#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Lets the pointer through where its image is more transparent than this.
class ImageEventAlphaThresholdSetter : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("AlphaThresHold", AlphaThresHold); }
    void Start() override { GetComponent<Image>()->alphaHitThreshold = AlphaThresHold; }

private:
    float AlphaThresHold = 0.5f;
};

// The pointer goes through to what lies beneath.
class UIComponentIgnoreClick : public KivoBehaviour, public HitFilter {
public:
    bool IsHit(Vec2, const Camera*) const override { return false; }
};

}
