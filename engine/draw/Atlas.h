#pragma once
#include "engine/draw/Texture.h"

namespace kivo {

unsigned AtlasTexture();                         // for the Renderer; another one after growth
void EndAtlasFrame();                            // empties an atlas that holds too much
const AtlasPiece& EmptyAtlasPiece();             // nothing is seen of it
void ReleaseAtlasPiece(const AtlasPiece& piece); // of this generation, and drawn no more: its place is free
bool IsAtlasCrowded();                           // it will have to grow soon

}
