#pragma once
#include "engine/draw/Pictures.h"

namespace kivo {

class ResizeTool {
public:
    // The same picture in another size.
    static std::shared_ptr<Texture> Resize(const Texture& texture, int targetX, int targetY) {
        return Texture::FromImage(kivo::Resize(texture.ReadBack(), targetX, targetY));
    }
};

}
