#pragma once
#include "engine/draw/Texture.h"

namespace kivo {

unsigned AtlasTexture(); // for the Renderer; another one after growth
void EndAtlasFrame();    // empties an atlas that holds too much

}
