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
#include "tests/ui/Surroundings.h"

namespace kivo {

namespace {

// The project and scene parts of the dialogs go into one container, which is completed once both
// are bound. As the last of the three locals in MeasureOpenDialog it is destroyed first, so the
// scenes shut down while world and window still exist.
struct Services {
    Services() {
        Scenes::SetProject(std::make_unique<Container>());
        Surroundings::Bind(Scenes::Project());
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
    // Ninety steps of a thirtieth are three seconds, for movements to end before the last frame's
    // calls are read.
    const auto drawCalls = [&] {
        for (int i = 0; i < 90; ++i)
            world.Step(1.0f / 30);
        return Renderer::Current().LastFrame().drawCalls;
    };
    // Taken before the dialog exists: 40 calls behind it and 55 with it make 15 for the dialog.
    const int before = drawCalls();
    const Ref<IDialog> dialog = Scenes::Project().Get<DialogManager>()->CreateDialog("UI/ConfirmationDialog");
    dialog->GetComponentInChildren<ConfirmationDialog>(true)->Set("Gather", "Shall all cards go back?", nullptr, "Yes",
                                                                  nullptr, "No");
    Report("tour_draw_calls", before);
    Report("dialog_draw_calls", drawCalls() - before);
    if (const char* folder = std::getenv("BENCH_PICTURES"))
        WritePng(Renderer::Current().Capture(), std::string(folder) + "/dialog.png");
}
const Measurement openDialog("dialog", MeasureOpenDialog);

// The processor that valgrind plays counts the same on every machine.
void MeasureCreation() {
    // Counting is off at the start and on only inside the named function. The shell joins the
    // quoted path and "_counted" into one word, the name of a second program. Valgrind reports on
    // the error stream, hence the redirection.
    const std::string output = OutputOf("valgrind --tool=callgrind --callgrind-out-file=/dev/null --collect-atstart=no "
                                        "'--toggle-collect=*CreateCountedDialog*' " +
                                        ThisProgram() + "_counted 2>&1");
    // The searched text has twelve characters, so the number starts at found + 12. A leading zero
    // means that the function was never entered.
    const std::size_t found = output.find("Collected : ");
    if (found == std::string::npos || output[found + 12] == '0')
        throw std::runtime_error("valgrind counts nothing\n" + output);
    Report("dialog_create_instructions", std::stod(output.substr(found + 12)));
}
const Measurement creation("creation", MeasureCreation);

}
}
