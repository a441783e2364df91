#pragma once
#include "engine/draw/Camera.h"

namespace kivo {

// Draws the frame: cameras in the order of their depth, then the overlay canvases. Made and ended by the Window.
class Renderer : public Mortal {
public:
    explicit Renderer(bool intoMemory);
    ~Renderer() override;
    static Renderer& Current(); // throws without a window
    static bool Exists();

    bool drawsEveryFrame = true; // else only for Capture: where nobody looks, drawing is most of a frame's time
    bool mayBeCaptured = true;   // without both, not even the pictures that screens show of models are taken
    bool IsLookedAt() const { return drawsEveryFrame || mayBeCaptured; }
    void DrawFrame(); // in the World's drawing phase
    void DrawCamera(const Camera& camera);
    void MakePictures(const Camera& camera); // and draws nothing
    // A material over a whole render target, or over the window where there is none.
    void Fill(Texture* target, const Material& material, const Texture* source);
    PixelImage Capture();
    // Smooth edges: so many looks at each pixel, 0 for none. Where the processor draws, frames do without.
    void SetSamples(int perPixel);

    struct Statistics {
        int drawCalls = 0, vertices = 0, views = 0;
    };
    const Statistics& LastFrame() const { return last; }

private:
    void DrawThings(const Camera* camera, const View& view);
    struct Impl;
    std::unique_ptr<Impl> impl;
    Statistics counting, last;
};

}
