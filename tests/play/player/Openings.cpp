/*
 * Measures the processor time of frames in which a dialog opens for the first time, and of some
 * quiet frames of the menu. Look decides in the late tick whether the frame is drawn in full;
 * BeginFrame and EndFrame enclose it and take the times. The results are appended to the file of
 * KIVO_OPENINGS at the end.
 */
#include "tests/play/player/Openings.h"

#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Renderer.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/bench/engine/Measure.h"

namespace kivo::play {

static constexpr int opensFor = 15, menuFrames = 5, getsReadyFor = 60, newFor = 5; // frames

std::unique_ptr<Openings> Openings::IfWanted() {
    const char* file = std::getenv("KIVO_OPENINGS");
    return file ? std::make_unique<Openings>(file) : nullptr;
}

// The drawing thread of llvmpipe has a clock of its own. If there is no such thread, its share
// counts as 0.
Openings::Openings(const char* file)
    : file(file)
    , filler(ClockOfThread("llvmpipe-0")) {
    World::Current().Hook(Phase::LateTick, Callback<>(this, &Openings::Look));
    Scenes::Changed().Subscribe(this, [this] { framesLeft = framesInScene = 0; });
}

Openings::~Openings() {
    std::ofstream lines(file, std::ios::app);
    for (const auto& [name, cost] : slowest)
        lines << Format("{0} {1} {2}\n", cost.whole, cost.step, name);
    // The median, so that one slow frame doesn't matter: of 5 values the one at index 2.
    std::ranges::sort(menu);
    if (!menu.empty())
        lines << Format("{0} {0} menu\n", menu[menu.size() / 2]);
}

bool Openings::IsRehearsing() {
    return !World::Current().VisitAll(false, [](const SceneObject& object) { return object.Name() != "Rehearsal"; });
}

// With the discard on, OpenGL drops everything before it becomes pixels, which makes frames that
// aren't measured cheap.
void Openings::FillPixels(bool value) {
    fills = value;
    if (fills)
        glDisable(GL_RASTERIZER_DISCARD);
    else
        glEnable(GL_RASTERIZER_DISCARD);
}

// Before anything of a new dialog is drawn.
void Openings::Look() {
    const Ref<DialogManager> manager = World::Current().Find<DialogManager>();
    const std::vector<Ref<IDialog>> now = manager ? manager->ActiveDialogs() : std::vector<Ref<IDialog>>();
    for (const Ref<IDialog>& dialog : now)
        if (std::ranges::count(open, dialog) == 0 && !slowest.contains(dialog->Name())) {
            // Dialogs in a scene's first frames would be charged with its loading, so they share
            // the name "start".
            opening = IsRehearsing() || framesInScene < newFor ? "start" : dialog->Name();
            framesLeft = opensFor;
        }
    open = now;
    const bool isInMenu = now.empty() && Scenes::ActiveName() == "MainMenu" && !IsRehearsing();
    FillPixels(framesLeft > 0 || framesSinceStart < getsReadyFor || (isInMenu && menu.size() < menuFrames));
}

void Openings::BeginFrame() {
    filled = filler ? ProcessorTime(*filler) : 0;
    began = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
}

void Openings::EndFrame() {
    const double step = ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - began;
    ++framesSinceStart;
    ++framesInScene;
    if (!fills)
        return;
    // Drawing still under way would otherwise be charged to the next frame.
    glFinish();
    const double whole =
        ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - began + (filler ? ProcessorTime(*filler) : 0) - filled;
    if (framesLeft > 0) {
        --framesLeft;
        Cost& cost = slowest[opening];
        // Both maxima are kept apart and may come from different frames.
        cost = {std::max(cost.whole, whole), std::max(cost.step, step)};
    } else if (framesSinceStart > getsReadyFor)
        menu.push_back(whole);
}

}
