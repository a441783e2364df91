#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Lay out once more after the start, for contents whose size is known late.

// The rectangles that it names.
class ForceLayoutUpdater : public KivoBehaviour {
public:
    enum class Mode { OnStart, OneFrameAfterStart, TwoFramesAfterStart };
    void Describe(Fields& f) override;
    void Start() override;

private:
    Mode mode = Mode::OnStart;
    std::vector<Ref<RectTransform>> toUpdate;
};
KIVO_ENUM_TABLE(ForceLayoutUpdater::Mode, OnStart, OneFrameAfterStart, TwoFramesAfterStart)

// Its own.
class ForceRebuildLayoutAfterStart : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("RebuildAfterAFrame", RebuildAfterAFrame); }
    void Start() override;

private:
    bool RebuildAfterAFrame = false;
};

// Everything.
class CanvasForceUpdater : public KivoBehaviour {
public:
    enum class Mode { OnStart, OneFrameAfterStart };
    void Describe(Fields& f) override;
    void Start() override;

private:
    Mode mode = Mode::OnStart;
};
KIVO_ENUM_TABLE(CanvasForceUpdater::Mode, OnStart, OneFrameAfterStart)

}
