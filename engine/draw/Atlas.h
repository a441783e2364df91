#pragma once
#include "engine/draw/Texture.h"

namespace kivo {

// Where a picture lies on the atlas. What is too large for a page has a texture of its own.
struct AtlasPiece {
    std::shared_ptr<Texture> texture; // only for pictures of their own
    float page = -1;                  // of the atlas; -1 with a texture of one's own
    Rect uv{{0, 0}, {1, 1}};          // lower left corner and size
    int width = 0, height = 0;
};

// Small pictures share the pages of one array texture, so that a whole screen of sprites, glyphs and emoji is drawn in
// few calls.
class Atlas {
public:
    static AtlasPiece Add(const PixelImage& image); // with a border of its own edge colours
    static AtlasPiece White();                      // for plain colours: drawing them needs no other texture
    static const AtlasPiece& Empty();               // nothing is seen of it
    static void Release(const AtlasPiece& piece);   // of this generation, and drawn no more: its place is free

    // Grows when the atlas was emptied, which happens between frames after too many sizes of too many pictures. Pieces
    // of an earlier generation show something else now: add the pictures again and build the corners anew.
    static std::uint32_t Generation();
    static bool IsCrowded(); // it will have to grow soon

    // --- for the Renderer
    static unsigned Handle(); // of the texture; another one after growth
    static void EndFrame();   // empties an atlas that holds too much
};

}
