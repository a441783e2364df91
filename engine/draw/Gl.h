#pragma once
#include <epoxy/gl.h>

namespace kivo {

// The drawing context that names of textures and buffers belong to: another number for each window, 0 without one.
// Names of an earlier context mean nothing any more.
int GraphicsContext();
void BeginGraphicsContext();
void EndGraphicsContext();
bool DrawsOnProcessor(); // for want of a graphics card: what costs time and is hardly seen is left out

}
