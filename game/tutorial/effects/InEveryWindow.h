#pragma once
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

// Shows something at a place of the screen, and again after the window got another size: by then the place has moved.
class InEveryWindow {
public:
    ~InEveryWindow() { Stop(); }
    void Show(const Callback<>& show) {
        Stop();
        Canvas::UpdateAll(); // the window may have changed in this very frame
        show();
        watching = Screen::SizeChanged().Watch(Callback<>([again = again, show] {
            if (*again)
                (*again)->AbortAndKill();
            *again = Run::AfterFrames(framesToSettle, show);
        }));
    }
    void Stop() {
        watching.Stop();
        if (const auto pending = std::exchange(*again, nullptr))
            pending->AbortAndKill();
    }

private:
    static constexpr int framesToSettle = 3; // camera, layout, cards
    Subscription watching;
    std::shared_ptr<Run::Handle> again = std::make_shared<Run::Handle>();
};

}
