// What a dialog costs: its draw calls over those of the screen behind it, and the work of making one.
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/bench/engine/Measure.h"

namespace kivo {

namespace {

struct Services {
    Services() {
        Scenes::SetProject(std::make_unique<Container>());
        DialogInstaller::InstallProject(Scenes::Project());
        DialogInstaller::InstallScene(Scenes::Project());
        Scenes::Project().Complete();
    }
    ~Services() { Scenes::Shutdown(); }
};

void MeasureOpenDialog() {
    World world;
    Window window({"", 1280, 720, true});
    Services services;
    Scenes::Load("Tour");
    const auto drawCalls = [&] {
        for (int i = 0; i < 90; ++i)
            world.Step(1.0f / 30);
        return Renderer::Current().LastFrame().drawCalls;
    };
    const int before = drawCalls();
    const Ref<IDialog> dialog = Scenes::Project().Get<DialogManager>()->CreateDialog("UI/ConfirmationDialog");
    dialog->GetComponentInChildren<ConfirmationDialog>(true)->Set("Gather", "Shall all cards go back?", nullptr, "Yes",
                                                                  nullptr, "No");
    Report("tour_draw_calls", before);
    Report("dialog_draw_calls", drawCalls() - before);
    if (const char* folder = std::getenv("BENCH_PICTURES"))
        WritePng(Renderer::Current().Capture(), std::string(folder) + "/dialog.png");
}
const Measurement openDialog(MeasureOpenDialog);

// A hundred elements: the frame's own and rows of a list, each a picture and texts on a panel.
Ref<SceneObject> DialogOfHundred() {
    constexpr int elements = 100;
    const auto count = [](const SceneObject& object) {
        int all = 0;
        object.Visit(true, [&](const SceneObject&) { return ++all, true; });
        return all;
    };
    std::string rows;
    Ref<SceneObject> dialog;
    do {
        dialog = Templates::Parse("<DialogFrame title='LEADERBOARD'><Column id='list' anchor='stretch'>" + rows +
                                      "</Column></DialogFrame>",
                                  "hundred");
        const int missing = elements - count(*dialog);
        rows += missing >= 4
            ? "<RowPanel><Icon sprite='Icons/Coin'/><Label text='Ada'/><Label text='48,200'/></RowPanel>"
            : "<Label text='Ada'/>";
    } while (count(*dialog) < elements);
    return dialog;
}

// Counted by the processor that valgrind plays, so that the figure is the same on every machine.
[[gnu::noinline]] Ref<SceneObject> CreateCountedDialog(const Ref<SceneObject>& original) {
    return Scenes::Project().Instantiate(original);
}
void CreateDialogs() {
    World world;
    Services services;
    const Ref<SceneObject> original = DialogOfHundred();
    for (int i = 0; i < 3; ++i) // the first one meets tables that are still to be filled
        CreateCountedDialog(original)->DestroyNow();
}
const AloneMeasurement creating("dialogs", CreateDialogs);

void MeasureCreation() {
    const std::string output = OutputOf("valgrind --tool=callgrind --callgrind-out-file=/dev/null --collect-atstart=no "
                                        "'--toggle-collect=*CreateCountedDialog*' " +
                                        ThisProgram() + " --dialogs 2>&1");
    const std::size_t found = output.find("Collected : ");
    if (found == std::string::npos)
        std::fprintf(stderr, "dialog_create_instructions wants valgrind:\n%s", output.c_str());
    else
        Report("dialog_create_instructions", std::stod(output.substr(found + 12)) / 3);
}
const Measurement creation(MeasureCreation);

}

}
