#pragma once
#include "engine/draw/Texture.h"

#include <functional>

namespace kivo {

// Pixels that another thread is making. An order that nobody has asked after for a while is forgotten.
class PictureOrder {
public:
    static std::weak_ptr<PictureOrder> Place(std::function<PixelImage()> paint);
    virtual ~PictureOrder() = default;
    virtual bool IsDone() = 0;
    virtual PixelImage Take() = 0; // once; makes them here if no other thread has begun, else waits for it
};

// A screen that opens wants more pictures than a frame has time for. While one of these exists, a sprite that lacks a
// size may order it and answer with another size or with nothing to see, and so may a material's picture; who got such
// a stand-in asks again in a later frame. At all other times, as for a screenshot, every picture is there when it is
// asked for.
class LatePictures {
public:
    explicit LatePictures(bool allowed = true);
    ~LatePictures();
    LatePictures(const LatePictures&) = delete;
    bool WereMissed() const { return missedSoFar != missedBefore; } // since this was made

    // --- for those who make pictures
    static bool AreAllowed() { return areAllowed; }
    static void Miss() { ++missedSoFar; }
    static int Missed() { return missedSoFar; }
    // Does the work if the frame has time left for pictures, or if they mayn't be late.
    static bool InTime(const std::function<void()>& work);

    // --- for the Renderer
    static void EndFrame();
    static void EndThreads();

private:
    static inline bool areAllowed = false;
    static inline int missedSoFar = 0;
    bool wereAllowed;
    int missedBefore = missedSoFar;
};

}
