#pragma once
#include "engine/draw/Gl.h"
#include "engine/draw/Renderer.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

// A player whose every frame is drawn and measured.
//
// A frame is all that he waits for: network, step, and the picture up to its last pixel, in a window of 1280 x 720. The
// pixels are filled by one thread of a software OpenGL. Its processor time and that of the game's thread are added, so
// that a busy machine changes little. The server's work is left out, and so is that of threads which no frame waits
// for.
class FrameWatch : public Mortal {
public:
    struct Frame {
        double whole = 0, step = 0; // milliseconds; the step is the game's thread alone, as with a graphics card
        std::int64_t allocations = 0;
        int drawCalls = 0;
        bool changesScene = false;
    };

    FrameWatch(Venue& venue, const Arrival& arrival)
        : before(venue, [this] { Begin(); })
        , player(venue, arrival)
        , after(venue, [this] { End(); }) {
        filler = ClockOfThread("llvmpipe-0");
        Renderer::Current().mayBeCaptured = true; // what is shown of models counts, also between drawn frames
        Scenes::Changed().Subscribe(this, [this] { isSceneNew = true; });
        Draw(true);
    }
    static void Explain() {
        std::puts("a_frame_is: processor time of the step and of its drawing by a software OpenGL, 1280x720");
    }

    Player& GetPlayer() { return player; }
    void Draw(bool draws) { Renderer::Current().drawsEveryFrame = draws; }
    // They are most of the work; a graphics card would do it.
    static void FillPixels(bool fills) { (fills ? glDisable : glEnable)(GL_RASTERIZER_DISCARD); }

    std::vector<Frame> During(const std::function<void()>& action) {
        frames.clear();
        action();
        return frames;
    }

    template <class T> static double Most(const std::vector<Frame>& frames, T Frame::*figure) {
        return static_cast<double>(std::invoke(figure, std::ranges::max(frames, {}, figure)));
    }
    template <class T> static double Usual(std::vector<Frame> frames, T Frame::*figure) {
        std::ranges::sort(frames, {}, figure);
        return static_cast<double>(std::invoke(figure, frames[frames.size() / 2]));
    }

private:
    // Guests get their frames in the order of their coming.
    struct Mark : Venue::Guest {
        Mark(Venue& venue, std::function<void()> action)
            : venue(venue)
            , action(std::move(action)) {
            setenv("LP_NUM_THREADS", "1", true);
            setenv("KIVO_QUIET", "1", false);
            venue.Enter(*this);
        }
        ~Mark() override { venue.Leave(*this); }
        void Frame(std::int64_t) override { action(); }
        Venue& venue;
        std::function<void()> action;
    };

    static double Now() { return ProcessorTime(CLOCK_THREAD_CPUTIME_ID); }
    double Filling() const { return filler ? ProcessorTime(*filler) : 0; }
    void Begin() {
        filled = Filling();
        began = Now();
        allocated = AllocationsOfThisThread();
    }
    void End() {
        Frame frame{0, Now() - began, AllocationsOfThisThread() - allocated, Renderer::Current().LastFrame().drawCalls};
        glFinish();
        frame.whole = Now() - began + Filling() - filled;
        frame.changesScene = std::exchange(isSceneNew, false);
        frames.push_back(frame);
    }

    std::vector<Frame> frames;
    std::optional<clockid_t> filler;
    double began = 0, filled = 0;
    std::int64_t allocated = 0;
    bool isSceneNew = false;
    Mark before;
    Player player;
    Mark after;
};

}
