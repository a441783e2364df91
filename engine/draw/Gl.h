#pragma once
#include <epoxy/gl.h>

#include <cstdint>

namespace kivo {

struct PixelImage;

// The drawing context that names of textures and buffers belong to: another number for each window, 0 without one.
// Names of an earlier context mean nothing any more.
int GraphicsContext();
void BeginGraphicsContext();
void EndGraphicsContext();
bool DrawsOnProcessor(); // for want of a graphics card: what costs time and is hardly seen is left out

// A picture's bytes as textures take them: the lowest row first, colours multiplied by alpha. The buffer is reused by
// the next call.
const std::uint8_t* UploadOrder(const PixelImage& image);

}
