/*
 * Repeats a layout pass at the start or some frames later, for chosen rectangles, the component's
 * own one or all canvases, as its fields say.
 */
#include "game/ui/layout/LateLayouts.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(ForceLayoutUpdater)
KIVO_COMPONENT(ForceRebuildLayoutAfterStart)
KIVO_COMPONENT(CanvasForceUpdater)

void ForceLayoutUpdater::Describe(Fields& f) {
    f("mode", mode)("toUpdate", toUpdate);
}

void ForceLayoutUpdater::Start() {
    const auto update = [this] {
        // Rebuilds in the order of the list, which matters where one rectangle's size depends on
        // another's.
        for (const Ref<RectTransform>& rect : toUpdate)
            Layout::RebuildNow(*rect);
    };
    switch (mode) {
    case Mode::OnStart:
        return update();
    case Mode::OneFrameAfterStart:
        RunNextFrame(Callback<>(this, update));
        return;
    case Mode::TwoFramesAfterStart:
        RunAfterFrames(2, Callback<>(this, update));
        return;
    }
    // Reached only by a value outside the three modes, since each case returns.
    Log::Error("Cant handle mode " + EnumName(mode));
}

void ForceRebuildLayoutAfterStart::Start() {
    RunAfterFrames(RebuildAfterAFrame ? 1 : 0, [this] { Layout::RebuildNow(GetRect()); });
}

void CanvasForceUpdater::Describe(Fields& f) {
    f("mode", mode);
}

void CanvasForceUpdater::Start() {
    // Anything but OnStart waits for the next frame.
    if (mode == Mode::OnStart)
        Canvas::UpdateAll();
    else
        RunNextFrame([] { Canvas::UpdateAll(); });
}

}
