#pragma once
#include "engine/core/Container.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo::play {

// With KIVO_OPENINGS=FILE a journey is drawn, and adds a line for each dialog that it meets first: the milliseconds of
// the slowest frame while it opens, those of the game's thread alone, and the dialog's name. "menu" is a usual frame of
// the menu, "start" stands for what opens with a new scene or while the program is still getting ready. Time is that of
// the processor, so that a busy machine changes little.
//
// Pixels are filled by a thread of their own, LP_NUM_THREADS=1, and only in frames that count: they are most of the
// work.
class Openings : public Mortal {
public:
    static std::unique_ptr<Openings> IfWanted();
    Openings(const char* file);
    ~Openings() override;

    static bool IsRehearsing(); // nobody opens anything while the program is still getting ready
    void BeginFrame();
    void EndFrame();

private:
    struct Cost {
        double whole = 0, step = 0;
    };
    void Look();
    void FillPixels(bool fills);

    const char* file;
    std::optional<clockid_t> filler;
    std::map<std::string, Cost> slowest;
    std::vector<double> menu;
    std::vector<Ref<IDialog>> open;
    std::string opening;
    int framesLeft = 0, framesSinceStart = 0, framesInScene = 0;
    bool fills = true;
    double began = 0, filled = 0;
};

}
