/*
 * Measures a page of widgets by itself and the memory of the whole program while it shows the
 * tour. The first builds a world, a window and a canvas by hand and steps them; the second goes
 * through RunApp with made-up arguments and reports from a timer inside it. Times are the best of
 * several runs, allocations an average.
 */
#include "engine/app/App.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"
#include "tests/bench/engine/Measure.h"

namespace kivo {

namespace {

// A page of widgets: what a frame costs while nothing happens, and what opening it costs.
void MeasureScreen() {
    World world;
    Window window({"", 1280, 720, true});
    const auto canvas = SceneObject::CreateRect("Canvas");
    canvas->AddComponent<Canvas>();
    const Ref<SceneObject> original = Templates::Load("Tour/Widgets");
    const Ref<SceneObject> page = original->Clone();
    page->Enter(&canvas->GetTransform());
    const auto frame = [&] {
        world.Step(1.0f / 60);
        // Waits for the drawing, or its time would fall into a later frame or none.
        glFinish();
    };
    // The first frames do work that later ones needn't repeat, so they stay out of the idle
    // figures.
    for (int i = 0; i < 30; ++i)
        frame();
    Report("screen_frame_ms", BestMilliseconds(60, frame));
    Report("screen_draw_calls", Renderer::Current().LastFrame().drawCalls);
    constexpr int frames = 100;
    const std::int64_t before = Allocations();
    for (int i = 0; i < frames; ++i)
        frame();
    Report("screen_idle_allocations", static_cast<double>(Allocations() - before) / frames);
    // What the player waits for when a screen opens: copying, layout, letters, the first picture.
    Report("screen_open_ms", BestMilliseconds(20, [&] {
               // The template is loaded already, so only copying counts. The first page stays on
               // the canvas and is drawn along.
               const Ref<SceneObject> copy = original->Clone();
               copy->Enter(&canvas->GetTransform());
               frame();
               // Within the timed part, so that the copies don't pile up and slow later runs.
               copy->DestroyNow();
           }));
}
const Measurement screen("screen", MeasureScreen);

// The whole program, a while after it showed the tour.
void RunTour() {
    // The pointers below lead into these strings, which therefore have to outlive RunApp.
    std::string arguments[] = {"tour", "--offscreen", "--seconds", "4"};
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    AppSetup setup;
    setup.firstScene = "Tour";
    setup.install = [](Container&) {
        // After three seconds of the four that the program runs: the report has to come before the
        // end.
        World::Current().GetScheduler().After(
            nullptr, 3, Clock::Scaled,
            Callback<>([] { Report("tour_resident_mb", static_cast<double>(Device::UsedMemoryBytes()) / (1 << 20)); }));
    };
    RunApp(static_cast<int>(pointers.size()), pointers.data(), setup);
}
const Measurement tour("tour", RunTour);

}

}
