#pragma once
#include "engine/draw/Texture.h"

#include <functional>

namespace kivo {

// Gives a picture that code draws a name, by which Sprite::Load finds it as it finds those of files. It is drawn on
// other threads, in each size in which it appears.
void NamePicture(const std::string& resource, Vec2 size, std::function<PixelImage(int width, int height)> draw);

}
